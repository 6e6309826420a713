/*
 * Builds the lit island of the opening film: its own camera, one section of land in a biome, a
 * model on the lighthouse, and fog. The shader global _Horizon carries the night color and the
 * distance of sight. Starting sets it to dark, lighting the lamp widens it to horizon, and
 * disabling clears it, since a global would outlast the island.
 */
#include "ui/screens/title/NightIsland.h"

#include "engine/animation/Tween.h"
#include "engine/models/ModelObject.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "game/board/FogLook.h"
#include "game/board/biome/SectionBuilder.h"
#include "game/data/zones/ZoneRootData.h"

namespace keepfront {

COMPONENT(NightIsland)

void NightIsland::OnStart() {
    if (Renderer::Current().IsSilent()) return;  // what nobody sees needs no time
    Camera::Main()->SetEnabled(false);           // of the scene that waits for the film
    camera->GetObject().SetActive(true);
    camera->stack.emplace_back(titles);

    auto* material = Assets::Load<Material>("materials/Models");
    auto* look = Assets::Load<Biome>(biome);
    land->SetSectionPattern(ZoneRootData::Load().GetHqSectionPattern(HQId(ground)));
    land->SetBiome(look);
    land->Rebuild(false);
    land->Get<MeshRenderer>()->SetSharedMaterial(material);
    PlaceModel(headquarters, {.palette = palette, .material = material, .parent = &lighthouse->transform});
    FogLook().Show(look->fogNear, look->fogFar);
    // One zone at the origin, given by hand, as there is no board to supply the positions.
    Globals().SetVectors("_ZonePositions", {Vector4(0, 0, 0, 1)});
    Globals().SetInt("_ZonePositionsCount", 1);
    SeeUntil(dark);
}

void NightIsland::OnDisable() { Globals().SetVector("_Horizon", Vector4(0)); }

void NightIsland::SeeUntil(float distance) const {
    Globals().SetVector("_Horizon", {night.r, night.g, night.b, distance});
}

void NightIsland::LightLamp() {
    beam->SetActive(true);
    // With the default values the sight grows from 18 to 50 in 1.4 seconds, fast at first and
    // slowing at the end.
    Tween::Value(this, dark, horizon, dawn, [this](float distance) { SeeUntil(distance); })
        .Ease(Easing::OutCubic)
        .Play();
}

}  // namespace keepfront
