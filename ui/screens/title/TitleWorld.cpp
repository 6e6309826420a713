/*
 * Lays the lighthouse island on the game's own board and points the main camera at it. Board,
 * camera and the _Horizon global are shared with the run, so Look stores the camera's values
 * before changing them, and Clear puts them back and empties the board. Clear must therefore run
 * before a run lays its zones. Whether there is anything to undo is told by building.
 */
#include "ui/screens/title/TitleWorld.h"

#include "engine/models/ModelObject.h"
#include "engine/render/Camera.h"
#include "engine/render/OrbitRig.h"
#include "engine/scene/World.h"
#include "game/board/FogOfWar.h"
#include "game/board/ZoneFactory.h"
#include "game/board/ZoneManager.h"
#include "game/data/zones/ZoneRootData.h"

namespace keepfront {

COMPONENT(TitleWorld)

void TitleWorld::OnStart() {
    // With a zone already at the origin nothing is laid and building stays null, so Clear later
    // leaves that board alone.
    if (ZoneManager::Instance()->IsZoneHere(GlobalizedTilePos(0, 0))) return;
    LayLand();
    Look();
}

void TitleWorld::LayLand() {
    ZoneManager& board = *ZoneManager::Instance();
    const ZoneFactory& factory = ZoneFactory::Instance();
    auto lay = [&](Zone& zone, const Land& land) {
        zone.SetRotation(land.angle);
        board.GetZoneBasementByNormalizedPos({land.cell.x, land.cell.y}).RegisterZone(zone, false, false);
    };
    // The headquarters gets a default Land, which means cell 0, 0 and angle 0.
    lay(*factory.InstantiateHeadQuarterZone(nullptr, ZoneRootData::Load().GetHqSectionPattern(HQId(ground))),
        {});
    for (const Land& land : lands) lay(*factory.InstantiateZone(ZoneId(land.zone)), land);
    board.ApplyMargin();

    building = lighthouse->Instantiate(nullptr);
    PlaceModel(headquarters, {.palette = palette,
                              .stands = true,
                              .material = Assets::Load<Material>("materials/Props"),
                              .parent = &building->transform});
}

void TitleWorld::Look() {
    camera = Camera::Main();
    OrbitRig* rig = camera ? camera->Get<OrbitRig>() : nullptr;
    if (!rig) return;
    // Must be taken before the changes below. The values are matched to the fields of before by
    // position, so both orders have to change together.
    before = {rig->heading,        rig->pitch,      rig->distance,
              camera->fieldOfView, camera->nearest, rig->target->transform.Position(),
              camera->background};
    rig->heading = heading;
    rig->pitch = pitch;
    rig->distance = distance;
    rig->target->transform.SetPosition(lookAt);
    camera->fieldOfView = fieldOfView;
    camera->nearest = 1;
    camera->background = night;
    Globals().SetVector("_Horizon", {night.r, night.g, night.b, horizon});
}

void TitleWorld::Clear() {
    // Without a building the zones on the board aren't the title's. A second call ends here too,
    // and doesn't wipe a run that has begun.
    if (!building) return;
    Destroy(&*building);
    building = nullptr;
    ZoneManager::Instance()->Clear();
    if (auto* fog = World::Find<FogOfWar>()) fog->ResetFogOfWar();
    if (!camera) return;
    auto* rig = camera->Get<OrbitRig>();
    rig->heading = before.heading;
    rig->pitch = before.pitch;
    rig->distance = before.distance;
    rig->target->transform.SetPosition(before.lookAt);
    camera->fieldOfView = before.fieldOfView;
    camera->nearest = before.nearest;
    camera->background = before.background;
    Globals().SetVector("_Horizon", Vector4(0));
}

}  // namespace keepfront
