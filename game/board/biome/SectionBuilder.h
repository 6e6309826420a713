#pragma once

#include "game/board/biome/Biome.h"
#include "game/board/biome/TileSystem.h"

namespace keepfront {

// Builds the ground of a zone from its pattern, in the manner of a biome, as one mesh on its own object.
class SectionBuilder : public Component {
public:
    std::vector<std::string> tileSystemsIds;  // what it takes of the biome's tile systems
    std::string previewMaterialId;            // the biome's material for a zone in the player's hand
    FIELDS(tileSystemsIds, previewMaterialId)

    SectionPattern* GetSectionPattern() const { return sectionPattern; }
    Biome* GetBiome() const { return biome; }
    Material& GetMaterial() const { return renderer->OwnMaterial(); }

    void SetSectionPattern(SectionPattern* pattern) { sectionPattern = pattern; }
    void SetBiome(Biome* value) { biome = value; }

    // Builds once, until it is cleared. A preview shows only ground that is made as a whole.
    void Rebuild(bool isPreview);
    void Clear();

    // Shows the ground as the player holds it, or as it lies on the board.
    void SetPreviewMaterial(bool enabled);

protected:
    void OnWake() override;

private:
    Ref<MeshRenderer> renderer;
    Ref<SectionPattern> sectionPattern;
    Ref<Biome> biome;
    std::unique_ptr<Section> section;  // its own copy of the pattern's
    std::vector<const TileSystem*> tileSystems;
    std::vector<Ref<SectionObject>> sectionObjects;  // waiting to become a part of the mesh
    Ref<Mesh> wholeGround;
    std::string regularGroundMaterialId;
    bool isPreview = false, isInHand = false;

    bool IsBuilt() const;
    void FindTileSystems();
    bool PlaceWholeGround(bool shouldCombine);
    void PlaceEntryPoint(const SectionNode& node);
    void PlaceTiles(const SectionNode& node);
    void Merge();
    MeshData MergedPieces() const;
    void DestroyPieces();
};

}  // namespace keepfront
