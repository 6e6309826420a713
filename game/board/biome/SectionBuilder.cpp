/*
 * Builds a zone's ground from pieces, which are child objects for a while, and melts them into one
 * mesh. Rebuild first asks the biome for ground made as a whole, then places entry points and the
 * tiles of the remaining systems. What is to be combined waits in `sectionObjects` until Merge
 * turns it into the renderer's mesh and destroys it. Pattern and biome must be set before Rebuild.
 */
#include "game/board/biome/SectionBuilder.h"

#include "engine/core/Log.h"
#include "engine/scene/World.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

COMPONENT(SectionBuilder)

void SectionBuilder::OnWake() {
    renderer = Get<MeshRenderer>();
    if (!renderer) renderer = GetObject().Add<MeshRenderer>();
}

bool SectionBuilder::IsBuilt() const {
    // Pieces that are not combined stay as children, so a zone can be built while its own mesh is
    // empty.
    bool hasPieces = section && section->Initialized() && GetTransform().ChildCount() > 0;
    return hasPieces || (renderer->mesh && !renderer->mesh->IsEmpty());
}

void SectionBuilder::Rebuild(bool isPreview) {
    if (IsBuilt()) return;
    // Kept for SetPreviewMaterial, which rebuilds in the same manner.
    this->isPreview = isPreview;
    if (!sectionPattern) return Log::Error("section pattern is null");
    if (!section) {
        section = std::make_unique<Section>(sectionPattern->section);
    } else if (!section->Initialized()) {
        section->Initialize();
    }
    if (!biome) return Log::Error("biome is null");
    FindTileSystems();
    // Both ends count: a resolution of 5 visits 6 by 6 nodes.
    for (int z = 0; z <= section->resolution; z++) {
        for (int x = 0; x <= section->resolution; x++) {
            const SectionNode* node = (*section)[{x, 0, z}];
            if (!node || !node->isVisible) continue;
            if (node->isEntryPoint) PlaceEntryPoint(*node);
            PlaceTiles(*node);
        }
    }
    Merge();
}

// What the biome has as a whole needs no tiles.
void SectionBuilder::FindTileSystems() {
    tileSystems.clear();
    wholeGround = nullptr;
    for (const std::string& id : tileSystemsIds) {
        const TileSystem* system = biome->Descriptor<TileSystem>(id);
        if (!system) continue;
        // PlaceWholeGround creates an object, so it is asked only when the biome lists the layer.
        // A system served this way gets no tiles.
        bool isWhole = biome->HasPregeneratedLayer(id) && PlaceWholeGround(system->shouldCombine);
        if (!isWhole && !isPreview) tileSystems.push_back(system);
    }
}

bool SectionBuilder::PlaceWholeGround(bool shouldCombine) {
    GroundLook look = isInHand ? GroundLook::Held : GroundLook::Placed;
    SectionObject* ground =
        biome->TryGetPregeneratedLayerObjectInstance(*sectionPattern, look, GetTransform());
    if (!ground) return false;
    // Remembered so that SetPreviewMaterial can return to it when the zone leaves the hand.
    regularGroundMaterialId = ground->materialId;
    renderer->SetSharedMaterial(biome->Descriptor<Material>(ground->materialId));
    // The ground then stays a child with its own renderer, and `wholeGround` stays empty.
    if (!shouldCombine) return true;
    wholeGround = ground->Renderer()->mesh;
    sectionObjects.push_back(ground);
    return true;
}

// Looks along its road.
void SectionBuilder::PlaceEntryPoint(const SectionNode& node) {
    Vector3 direction = Forward;
    // The first neighbor that is a path decides, in this order; with none, the prop keeps looking
    // forward.
    for (const glm::ivec3& way :
         {glm::ivec3(0, 0, 1), glm::ivec3(1, 0, 0), glm::ivec3(0, 0, -1), glm::ivec3(-1, 0, 0)}) {
        const SectionNode* next = (*section)[node.position + way];
        if (!next || !next->isPath) continue;
        direction = way;
        break;
    }
    float middle = static_cast<float>(section->TileResolution()) / 2;
    // Nodes count from a corner, the zone from its middle: with a tile resolution of 5, node 0
    // stands at -2.5. The height is replaced below.
    Vector3 place = Vector3(node.position) - Vector3(middle, 0, middle);
    place.y = TileSystem::ConvertHeightToWorldHeight(node.height + 1);
    Transform& made = biome->GetEntryPointObject(GetTransform(), place, direction);
    sectionObjects.push_back(made.object.Get<SectionObject>());
}

void SectionBuilder::PlaceTiles(const SectionNode& node) {
    CornerNodes corners = section->GetCornerNodes(node.position);
    // A tile needs all its corners, so none is placed where one is missing or hidden.
    if (std::ranges::any_of(corners, [](const SectionNode* one) { return !one || !one->isVisible; })) return;
    for (const TileSystem* system : tileSystems) {
        for (SectionObject* piece :
             system->TryGetTileObjectInstance(node.position, corners, GetTransform())) {
            if (system->shouldCombine) sectionObjects.push_back(piece);
        }
    }
}

// A zone that rises is flat at first, so that its place in the world cannot be taken back.
static Matrix PlaceIn(const Transform& builder, const Transform& piece) {
    // Scales first, then turns, then moves: a point at 1 with scale 2 and offset 3 lands at 5. The
    // parents' places are multiplied in from the left up to the builder, so the piece has to lie
    // somewhere below it.
    Matrix place = glm::translate(Matrix(1), piece.LocalPosition()) * glm::mat4_cast(piece.LocalRotation()) *
                   glm::scale(Matrix(1), piece.LocalScale());
    return piece.Parent() == &builder ? place : PlaceIn(builder, *piece.Parent()) * place;
}

void SectionBuilder::Merge() {
    // What was made as a whole, with nothing added, serves all zones of the pattern.
    if (wholeGround && sectionObjects.size() == 1) {
        // Borrowed from the biome, so it outlasts the piece that is destroyed below. An entry
        // point adds a second piece, and the zone then gets a mesh of its own.
        renderer->mesh = wholeGround;
    } else {
        renderer->SetOwnMesh(MergedPieces());
    }
    renderer->shadow = isInHand ? Shadow::Moving : Shadow::Still;
    // Must come last, since MergedPieces reads the meshes and places of the pieces.
    DestroyPieces();
}

MeshData SectionBuilder::MergedPieces() const {
    std::vector<PlacedMesh> parts;
    for (SectionObject* piece : sectionObjects) {
        const MeshRenderer* shown = piece->Renderer();
        if (!shown || !shown->mesh) continue;
        parts.push_back({&shown->mesh->Data(), PlaceIn(GetTransform(), shown->GetTransform())});
    }
    // Qualified, because the method of the same name hides the free function.
    return keepfront::Merge(parts);
}

void SectionBuilder::DestroyPieces() {
    for (SectionObject* piece : sectionObjects) {
        if (piece) DestroyNow(&piece->GetObject());
    }
    sectionObjects.clear();
}

void SectionBuilder::Clear() {
    DestroyPieces();
    // Gives the renderer an empty mesh of its own, so that ground shared with other zones is left
    // alone.
    renderer->SetOwnMesh({});
}

void SectionBuilder::SetPreviewMaterial(bool enabled) {
    if (!biome) return;
    if (isInHand != enabled) {
        // Set before Rebuild, which picks the look of whole ground by it. If nothing is built yet,
        // the flag waits for the next Rebuild.
        isInHand = enabled;
        if (IsBuilt()) {
            Clear();
            Rebuild(isPreview);
        }
    }
    // Comes after Rebuild, which sets the regular material and may change its id. If the biome
    // lacks the material, the present one stays.
    auto* material = biome->Descriptor<Material>(enabled ? previewMaterialId : regularGroundMaterialId);
    if (material) renderer->SetSharedMaterial(material);
}

}  // namespace keepfront
