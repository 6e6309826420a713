/*
 * Joins a zone's pattern, its rotation and its place on the board. Questions about a tile go
 * through NodeAt, which turns the position by the zone's angle before it looks into the pattern.
 * While the zone is held, IsPlacementValid judges the cell under it by its sides and roads.
 * Loading the roads needs a basement, so it has to wait until the zone has one.
 */
#include "game/board/Zone.h"

#include "engine/scene/Layers.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/util/SceneObjectExtensions.h"
#include "game/board/ZoneAnimation.h"
#include "game/board/ZoneManager.h"
#include "game/board/biome/SectionBuilder.h"
#include "game/board/inhand/ZoneFit.h"
#include "game/board/inhand/ZonePreview.h"
#include "game/board/paths/PathsManager.h"
#include "game/board/paths/RemovedPaths.h"
#include "game/board/paths/SectionPatternPathsManager.h"
#include "game/board/places/ZoneUtils.h"
#include "game/saved/CompanionSaveComponent.h"

namespace keepfront {

COMPONENT(Zone)

std::string Zone::GetSectionPatternName() const {
    const SectionPattern* pattern = sectionBuilder->GetSectionPattern();
    return pattern ? pattern->name : "";
}

void Zone::SetSectionPattern(SectionPattern* pattern) {
    sectionBuilder->SetSectionPattern(pattern);
    DetermineZoneShape();
}

void Zone::SetBiome(Biome* biome) { sectionBuilder->SetBiome(biome); }

// By the letter in its name.
void Zone::DetermineZoneShape() {
    // The order matters, as the first letter found anywhere in the id wins: one with both C and T
    // becomes an L. Case counts, and an id with none of them has no path.
    constexpr std::pair<char, ZoneShape> letters[] = {
        {'X', ZoneShape::X}, {'C', ZoneShape::L}, {'L', ZoneShape::StraigthLine}, {'T', ZoneShape::T}};
    zoneShape = ZoneShape::NoPath;
    for (auto [letter, shape] : letters) {
        if (id.ToString().find(letter) == std::string::npos) continue;
        zoneShape = shape;
        return;
    }
}

void Zone::RebuildZone(bool isPreview) {
    sectionBuilder->Rebuild(isPreview);
    DetermineZoneShape();
}

void Zone::SetRotation(float yAngle) {
    // Keeps the angle below a full turn: 270 and another 90 give 0.
    angle = std::fmod(yAngle, 360.0f);
    GetTransform().SetLocalRotation(Yaw(angle));
}

void Zone::RotateToRight() {
    SetRotation(angle + 90);
    // Sides and roads now point elsewhere, so a zone over a cell has to be judged again.
    if (basement) basement->ValidatePreviewPlacement();
}

// The pattern itself is never turned. Null means that there is no pattern or no such tile in it,
// which callers report as no path, no entry point or a height of -1.
const SectionNode* Zone::NodeAt(int32_t x, int32_t y) const {
    const SectionPattern* pattern = sectionBuilder->GetSectionPattern();
    glm::ivec2 tile = ZoneUtils::Vecton2IntRotation(x, y, angle);
    return pattern ? pattern->section.Tile(tile.x, tile.y) : nullptr;
}

bool Zone::IsPathHere(int32_t x, int32_t y) const {
    const SectionNode* node = NodeAt(x, y);
    return node && node->isPath;
}

bool Zone::IsEntryPointHere(int32_t x, int32_t y) const {
    const SectionNode* node = NodeAt(x, y);
    return node && node->isEntryPoint;
}

int32_t Zone::GetTileHeight(int32_t x, int32_t y) const {
    const SectionNode* node = NodeAt(x, y);
    return node ? node->height : -1;
}

void Zone::LoadTilePathFromPattern() {
    if (!basement) {
        return LogWarning(*this,
                          "Basement is null, probably not initialized correctly or stopped at some point");
    }
    pathsCached = SectionPatternPathsManager::Instance()->LoadTilePathsFromPattern(*this);
    // Has to follow the loading, which replaces the cached pieces and any marks on them.
    MarkRemovedPathsInTheZone(CompanionSaveComponent::Data(), *this);
}

void Zone::RevealZone() { zoneAnimation->RevealZone(); }

void Zone::SetPreview(bool enabled) {
    sectionBuilder->SetPreviewMaterial(enabled);
    zonePreview->SetPreview(enabled);
}

void Zone::SetPreviewColor(bool isValid) { zonePreview->SetPreviewColor(isValid); }

void Zone::SetLayer(const std::string& layer) { SetLayerRecursively(GetObject(), Layers::Number(layer)); }

int32_t Zone::GetNbPath() const {
    // Each side with a road adds 1, so the sum runs from 0 to 4.
    return IsPathToNorth() + IsPathToSouth() + IsPathToWest() + IsPathToEast();
}

bool Zone::IsPlacementValid(bool& isDangerousForPathsFinding) const {
    isDangerousForPathsFinding = false;
    bool closesLoop = false;
    bool isValid = basement && MeetsNeighbours(closesLoop, isDangerousForPathsFinding);
    // Raised for valid placements too, with null, so that listeners can take back an earlier
    // warning.
    ZoneManager::Instance()->onZonePlacementInvalidNoExit(closesLoop ? basement.Get() : nullptr);
    return isValid;
}

// Cheap tests come first. Any invalid side rejects the zone, and a zone with roads must join at
// least one of them to a neighbour. Without roads, one connected side is enough.
bool Zone::MeetsNeighbours(bool& closesLoop, bool& isDangerousForPathsFinding) const {
    ZoneFit fit(*this);
    if (fit.GetNbInvalidSide() > 0) return false;
    if (int32_t roads = GetNbPath()) {
        std::vector<int32_t> connected = fit.GetConnectedPathExitKeyFromThisZone();
        if (connected.empty()) return false;
        // A loop can close only when no road is left open. With 2 of 3 roads connected the third
        // still leads out, so the search is skipped; with 3 of 3 it runs, and only then can the
        // danger flag be set.
        if (static_cast<int32_t>(connected.size()) == roads) {
            closesLoop =
                PathsManager::Instance()->IsThisCloseLoopFromTheHQ(connected, isDangerousForPathsFinding);
        }
    }
    return !closesLoop && fit.GetNbSideConnected() > 0;
}

}  // namespace keepfront
