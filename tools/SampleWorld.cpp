/*
 * Sets up still scenes of the board from models, without playing a run. A SampleWorld starts the
 * services, its methods put down zones, towers, foes and shots, and the scene functions at the end
 * call them with fixed places. Zones come first, since a tower takes its height from the tile
 * below, and a tower has to stand before it can fire. Places are in tiles, with the y of a Vector2
 * as the world's z; zones are counted in steps of five tiles, with the middle of zone (0, 0) at
 * the origin.
 */
#include "tools/SampleWorld.h"

#include "engine/Program.h"
#include "engine/core/Random.h"
#include "engine/models/ModelObject.h"
#include "engine/render/Decal.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/OrbitRig.h"
#include "engine/render/Renderer.h"
#include "game/board/FogOfWar.h"
#include "game/board/ZoneFactory.h"
#include "game/board/places/GroundPlan.h"
#include "game/boot/SaveComponents.h"
#include "game/data/signals/RunningGame.h"
#include "game/flow/RunParts.h"
#include "game/rules/RandomService.h"
#include "presentation/world/FogSea.h"

#include <fmt/ranges.h>

namespace keepfront {

static Material* MaterialNamed(const char* path) { return Assets::Load<Material>(path); }

SampleWorld::SampleWorld(const std::string& faction, std::string palette) : palette(std::move(palette)) {
    SaveSystem::Initialize(CreateSaveComponents());
    for (auto create : Services::InOrder()) {
        // Each service runs its start to the end before the next is even created, so a later one
        // can rely on those before it. Frames of length zero let the routines go on while no game
        // time passes.
        RoutineHandle running = Routines::Start(create());
        while (running.IsRunning()) Program::Frame(0);
    }
    RunningGame::Get().faction = [faction] { return faction; };
    // The seed is fixed before the zone factory starts, so that what is drawn from this service is
    // the same each time.
    RandomService::SetEncodedSeed("GREENS");
    ZoneFactory::Instance().Init();
    SceneObject* fog = SceneObject::Create("Fog");
    fog->Add<FogSea>();
    fog->Add<FogOfWar>([](FogOfWar& one) { one.revealDuration = 0; });
}

Zone& SampleWorld::MakeZone(const Rows& rows) {
    // The world owns the pattern through a pointer of its own, so the address given to the factory
    // stays valid when the list grows.
    SectionPattern& pattern = *patterns.emplace_back(std::make_unique<SectionPattern>());
    pattern.name = fmt::format("Sample{}", patterns.size());
    // Turns the rows round, so that a zone in the code reads like a map: the first string is the
    // far row, with the highest z. The rows "a" and "b" become ["b","a"].
    ReadText(fmt::format("[\"{}\"]", fmt::join(rows.rbegin(), rows.rend(), "\",\"")), pattern.section);
    return *ZoneFactory::Instance().InstantiateHeadQuarterZone(nullptr, &pattern);
}

void SampleWorld::AddZone(int x, int z, const Rows& rows) {
    Zones().GetZoneBasementByNormalizedPos({x, z}).RegisterZone(MakeZone(rows), false, false);
    Zones().ApplyMargin();
}

void SampleWorld::Hold(int x, int z, const Rows& rows) {
    // Only a preview: the zone isn't registered with its cell, and no margin is applied after it.
    Zones().GetZoneBasementByNormalizedPos({x, z}).AddZonePreview(MakeZone(rows));
}

void SampleWorld::Mark(int x, int z) { Zones().GetZoneBasementByNormalizedPos({x, z}).EnableCollider(true); }

static GlobalizedTilePos TileAt(Vector2 place) {
    return GlobalizedTilePos::ConvertFromWorldPos({place.x, 0, place.y});
}

// Clears the props at four points around the place. For a tower in the middle of a tile they all
// fall on that tile; at a corner such as (2.5, 2.5) they fall on the four tiles that meet there.
// Each of these needs a zone beneath it, as the tile is used without a check.
SceneObject& SampleWorld::AddTower(std::string_view name, Vector2 place, std::optional<Vector2> aim) {
    for (float x : {-0.3f, 0.3f}) {
        for (float z : {-0.3f, 0.3f})
            Zones().GetTileBasementByGlobalizedTilePos(TileAt(place + Vector2(x, z)))->ClearProps();
    }
    SceneObject& tower =
        PlaceModel(name, {.palette = palette, .stands = true, .material = MaterialNamed("materials/Props")});
    tower.transform.SetPosition(
        {place.x, GroundPlan::Surface(Zones().GetTileHeight(TileAt(place))), place.y});
    // Only a model with a head can aim, and the head turns level, without a tilt. The aim has to
    // differ from the place, or there is no direction to look in.
    if (Transform* head = aim ? tower.transform.Find("head") : nullptr) {
        Vector2 way = *aim - place;
        head->SetRotation(LookRotation({way.x, 0, way.y}));
    }
    return tower;
}

SceneObject& SampleWorld::AddFoe(std::string_view name, Vector2 place, float yaw, float scale) {
    SceneObject& foe = PlaceModel(name, {.palette = "swarm", .material = MaterialNamed("materials/Models")});
    // The name decides the height: F18 hovers well above the land, and the others stand just over
    // the ground. The palette is the same for all foes, whatever the world's own is.
    foe.transform.SetPositionAndRotation({place.x, name == "F18" ? 1.55f : 0.255f, place.y}, Yaw(yaw));
    foe.transform.SetLocalScale(Vector3(scale));
    return foe;
}

void SampleWorld::March(std::string_view name, const std::vector<Vector2>& road, float first, float step,
                        int count, float scale, float lane) {
    // One generator for all calls, with a fixed seed: the crowd is the same in each run of the
    // program, but one more call, or another order, changes all that come after it.
    static Random random(5);
    for (int i = 0; i < count; i++) {
        // The distance along the road, shifted by up to 0.3 of a step either way, so two
        // neighbours stay at least 0.4 of a step apart.
        float way = first + step * (static_cast<float>(i) + random.Range(-0.3f, 0.3f));
        for (size_t leg = 0; leg + 1 < road.size(); leg++) {
            Vector2 ahead = road[leg + 1] - road[leg];
            float length = glm::length(ahead);
            // Uses up whole legs until the rest lies within one. On legs of 6.4 and 1, a distance
            // of 7 ends 0.6 into the second. Who would stand beyond the end of the road is left
            // out.
            if (way > length) {
                way -= length;
                continue;
            }
            ahead /= length;
            // The direction turned by a right angle leads sideways, and the lane is the farthest a
            // foe may stray to either side.
            Vector2 place = road[leg] + ahead * way + Vector2(-ahead.y, ahead.x) * random.Range(-lane, lane);
            // The angle is measured from the z axis, hence x before y: along z it is 0, along x it
            // is 90. Up to 12 degrees either way keep the crowd from marching in step.
            float yaw = std::atan2(ahead.x, ahead.y) * RadiansToDegrees + random.Range(-12.0f, 12.0f);
            AddFoe(name, place, yaw, scale * random.Range(0.9f, 1.1f));
            break;
        }
    }
}

SceneObject& SampleWorld::AddShot(std::string_view name, const Vector3& place, const Quaternion& turn,
                                  float size) {
    SceneObject& shot = PlaceModel(name, {.palette = palette, .material = MaterialNamed("materials/Models")});
    shot.transform.SetPositionAndRotation(place, turn);
    shot.transform.SetLocalScale(Vector3(size));
    // Otherwise flashes and streaks would throw shadows on the land.
    for (MeshRenderer* one : shot.GetAllInChildren<MeshRenderer>()) one->shadow = Shadow::None;
    return shot;
}

// Needs a model with a barrel inside its head. Each child named "muzzle" gets a flash and its own
// streaks, but the sparks at the target come once. A streak is a part of the way: 0.5 is halfway
// between muzzle and target.
void SampleWorld::Fire(SceneObject& tower, const Vector3& target, const std::vector<float>& streaks) {
    Transform* barrel = tower.transform.Find("head/barrel");
    // Before the muzzles are read, because they move with the barrel.
    barrel->LookAt(target);
    for (Transform* muzzle : barrel->Children()) {
        if (muzzle->object.name != "muzzle") continue;
        Vector3 from = muzzle->Position();
        Quaternion turn = LookRotation(target - from);
        AddShot("flash", from, turn, tower.name == "CB15" ? 2.2f : 1);
        for (float part : streaks) AddShot("tracer", glm::mix(from, target, part), turn, 1);
    }
    AddShot("sparks", target, NoTurn, 0.35f);
}

void SampleWorld::Burst(Vector2 place, float size) {
    AddShot("burst", {place.x, 0.3f, place.y}, NoTurn, size);
    // The smoke rises with the size of the burst: at 0.46 it hangs 0.51 above it and is half as
    // large.
    AddShot("puff", {place.x - 0.15f, 0.3f + size * 1.1f, place.y + 0.25f}, NoTurn, size * 0.5f);
}

void SampleWorld::Launch(const Vector3& from, const Vector3& to, float rise) {
    // The added height is nothing at both ends and the full rise in the middle, where 4 * 0.5 *
    // 0.5 is 1. A flight from height 1.5 to 1.3 with a rise of 0.55 is at 1.95 halfway.
    auto at = [&](float part) { return glm::mix(from, to, part) + Up * (rise * 4 * part * (1 - part)); };
    LineRenderer* smoke = SceneObject::Create("Smoke")->Add<LineRenderer>();
    for (int i = 0; i <= 10; i++) smoke->points.push_back(at(static_cast<float>(i) / 10));
    smoke->startWidth = 0.01f;
    smoke->endWidth = 0.11f;
    smoke->startColor = smoke->endColor = {1, 0.79f, 0.64f, 0.45f};
    smoke->SetSharedMaterial(MaterialNamed("materials/Models"));
    // Looks along the last twentieth of the curve, not along the straight line, so the nose
    // follows the bend of the smoke.
    AddShot("rocket", to, LookRotation(to - at(0.95f)), 1);
}

void SampleWorld::ShowRange(Vector2 place, float radius) {
    Decal* circle = SceneObject::Create("Range")->Add<Decal>();
    circle->GetTransform().SetPositionAndRotation({place.x, 0, place.y}, Euler(90, 0, 0));
    // Half a tile wider than the circle on each side: a radius of 4 gives a square of 9. The
    // circle itself is drawn by the material, from the centre and radius below, which are set on
    // this decal's own material because they differ from one range to the next.
    circle->size = {2 * radius + 1, 2 * radius + 1, 10};
    circle->renderingLayers = 128;  // only on the land
    circle->SetSharedMaterial(MaterialNamed("materials/RangeCircle"));
    circle->OwnMaterial().SetVector("_Circle", {place.x, place.y, radius, 0});
}

SceneObject& SampleWorld::Look(const Vector3& target, float distance, float pitch, float heading,
                               float fieldOfView) {
    SceneObject* seen = SceneObject::Create("Target");
    seen->transform.SetPosition(target);
    SceneObject* eye = SceneObject::Create("Camera");
    eye->Add<OrbitRig>([&](OrbitRig& rig) {
        rig.target = seen;
        rig.distance = distance;
        rig.pitch = pitch;
        rig.heading = heading;
    });
    eye->Add<Camera>([&](Camera& camera) {
        camera.fieldOfView = fieldOfView;
        // Both limits grow with the distance, so that near and far views keep the same
        // proportions: 62 gives 6.2 to 248, and 12.2 gives 1.22 to 48.8.
        camera.nearest = distance * 0.1f;
        camera.farthest = distance * 4;
    });
    return *eye;
}

void SampleWorld::SetSun(float turn) {
    constexpr float Height = 40 * DegreesToRadians;
    float round = turn * DegreesToRadians;
    // A direction of length 1, always 40 degrees above the horizon; only its bearing follows the
    // turn. At 0 it leans towards negative z, and at -40 towards negative x as well. It belongs to
    // the current sun, not to one world.
    Sun::Current().direction = {std::sin(round) * std::cos(Height), std::sin(Height),
                                -std::cos(round) * std::cos(Height)};
}

using Road = std::vector<Vector2>;

// The dots are the tiles on which the roads of MakeBoard run. In zone (0, 2) the first row lies at
// z 12 and the last at z 8, so the road from (1, 11) to (-1, 11) follows the dots of the second
// row. Whoever changes a zone here has to change the roads with it, and both scenes that share
// this board.
static void AddLineBoard(SampleWorld& world) {
    world.AddZone(0, 0, {"22.22", "21.12", ".....", "21.12", "22.22"});
    world.AddZone(0, 1, {"22.22", "23.32", "...42", "12.32", "12.22"});
    world.AddZone(0, 2, {"11122", "1...2", "1.3..", "2..31", "22.11"});
    world.AddZone(1, 2, {"11111", "12431", ".....", "13321", "12211"});
    world.AddZone(-1, 1, {"11.12", "12.32", "13...", "24321", "12211"});
    world.AddZone(1, 1, {"12222", "13342", "23442", "23331", "22211"});
    world.AddZone(1, 0, {"22211", "23321", "..4..", "1...1", "11111"});
    world.AddZone(2, 0, {"12.11", "13.21", "...42", "12.31", "11.11"});
    world.AddZone(0, -1, {"22.12", "23.32", "24...", "23321", "12221"});
    world.AddZone(1, -1, {"21111", "12431", "...31", "12.21", "11.11"});
    world.AddZone(-1, 0, {"12222", "13431", ".....", "22.32", "12.22"});
    world.AddZone(-1, -1, {"11.12", "14.31", "...21", "13321", "11111"});
}

static void TurnSign(SceneObject& headquarters, float yaw) {
    // The scenes give the camera's heading with the opposite sign, so a new view needs a new angle
    // here. A model without a sign is left as it is.
    if (Transform* sign = headquarters.transform.Find("sign")) sign->SetLocalRotation(Yaw(yaw));
}

static void MakeBoard() {
    SampleWorld world("Faction1");
    AddLineBoard(world);
    TurnSign(world.AddTower("HQ01", {0, 0}), -32);
    Road north = {{7.4f, 10}, {1, 10}, {1, 11}, {-1, 11}, {-1, 9}, {0, 9}, {0, 1.6f}};
    Road east = {{10, -2.4f}, {10, 0}, {6, 0}, {6, -1}, {4, -1}, {4, 0}, {1.6f, 0}};
    Road south = {{5, -7.4f}, {5, -5}, {0, -5}, {0, -1.6f}};
    world.March("F01", north, 0.1f, 0.26f, 58, 1, 0.33f);
    world.March("F02", north, 1.5f, 1.3f, 11, 1, 0.2f);
    world.March("F07", north, 3.4f, 4, 3, 1, 0.05f);
    world.March("F01", east, 0.1f, 0.32f, 30, 1, 0.33f);
    world.March("F02", east, 0.6f, 1.1f, 8, 1, 0.22f);
    world.March("F07", east, 2.3f, 6, 1, 1, 0.02f);
    world.March("F01", south, 0, 0.3f, 20, 1, 0.33f);
    world.March("F02", south, 1.5f, 1.6f, 3, 1, 0.2f);
    // A straight road of its own, across land where no dots are: these are the foes that hover.
    world.March("F18", {{11, 8}, {4, 3}}, 0.6f, 1.5f, 4, 1, 0.9f);

    // The aim is given twice, flat for the head and with a height for the barrel, and both have to
    // name the same point. Targets on the ground are at 0.38; the shot at 1.7 further down goes to
    // the hovering foes.
    world.Fire(world.AddTower("CB15", {2.5f, 2.5f}, Vector2(0.9f, 9.9f)), {0.9f, 0.38f, 9.9f}, {0.5f});
    world.Fire(world.AddTower("CB01", {1, 4}, Vector2(0.1f, 7.4f)), {0.1f, 0.38f, 7.4f});
    world.Fire(world.AddTower("CB17", {5, 0}, Vector2(8.6f, 0.1f)), {8.6f, 0.38f, 0.1f}, {0.25f, 0.6f});
    world.Fire(world.AddTower("CB01", {3, -1}, Vector2(5.2f, -0.9f)), {5.2f, 0.38f, -0.9f}, {0.3f, 0.65f});
    world.Fire(world.AddTower("CB01", {1, -4}, Vector2(2.6f, -5.1f)), {2.6f, 0.38f, -5.1f}, {0.4f});
    world.Fire(world.AddTower("CB02", {5, 4}, Vector2(8.2f, 6.2f)), {8.2f, 1.7f, 6.2f});
    struct {
        const char* name;
        Vector2 place, aim;
    } idle[] = {
        {"CB01", {-1, 7}, {0.1f, 8.6f}},   {"CB20", {1, 5}, {-0.6f, 10.4f}}, {"CB04", {6, 5}, {4.2f, 10}},
        {"CB07", {1, 7}, {2.4f, 10}},      {"CB07", {8, -1}, {10, -1.6f}},   {"CB07", {11, 0}, {10, -2}},
        {"CB01", {1, -2}, {0, -4.6f}},     {"CB02", {-1, -5}, {3, 0}},       {"CB04", {5, -4}, {3, -5}},
        {"CB03", {-3.5f, -1}, {-3.5f, 8}}, {"CB01", {-5, 1}, {-8, 0}},       {"SB07A", {-2, -2}, {0, 0}}};
    for (const auto& [name, place, aim] : idle) world.AddTower(name, place, aim);
    world.Launch({1.2f, 1.5f, 7.4f}, {2.2f, 1.3f, 9.4f}, 0.55f);
    world.Launch({8.4f, 1.25f, -1.1f}, {9.5f, 0.8f, -1.45f}, 0.35f);
    world.ShowRange({5, 0}, 4);
    world.Burst({4.2f, 10}, 0.46f);
    world.Burst({0.9f, 10.2f}, 0.62f);
    world.Burst({9.9f, -1.5f}, 0.42f);
    SampleWorld::SetSun(-40);
    world.Look({2.15f, 0.3f, 1.45f}, 62, 46, 32, 17);
}

static void MakeClose() {
    SampleWorld world("Faction1");
    AddLineBoard(world);
    TurnSign(world.AddTower("HQ01", {0, 0}), -52);
    world.AddTower("F1H07CB01", {5, 0}, Vector2(9, 0.4f));
    world.Fire(world.AddTower("CB01", {3, -1}, Vector2(5.2f, -1.2f)), {5.2f, 0.4f, -1.2f}, {0.45f});
    world.AddTower("CB04", {7, 1}, Vector2(10, 6));
    world.AddTower("SB07A", {1, 4});
    world.AddFoe("F07", {5.85f, -0.95f}, -96);
    // Three numbers for a foe: x, z and its yaw with the opposite sign. Thus 100 becomes -100,
    // which faces roughly towards negative x, where the headquarters is.
    for (Vector3 foe : {Vector3(4.75f, -1.22f, 100), {4.2f, -0.62f, 75}, {6.1f, -0.1f, 150}}) {
        world.AddFoe("F02", {foe.x, foe.y}, -foe.z);
    }
    for (Vector3 foe : {Vector3(4.45f, -1.2f, 80),
                        {4, -1.1f, 60},
                        {4.95f, -0.72f, 110},
                        {3.95f, -0.15f, 70},
                        {6.3f, 0.25f, 120},
                        {6.75f, 0.05f, 95},
                        {7.1f, -0.3f, 80},
                        {5.2f, -1.35f, 95},
                        {7.5f, 0.2f, 90},
                        {6.45f, -0.95f, 110}}) {
        world.AddFoe("F01", {foe.x, foe.y}, -foe.z);
    }
    SampleWorld::SetSun(-30);
    world.Look({3.1f, 1.58f, 0.1f}, 12.2f, 27, 52, 33);
}

static void MakePlacing() {
    SampleWorld world("Faction2", "forge");
    world.AddZone(0, 0, {"22.22", "21.12", ".....", "21.12", "22.22"});
    world.AddZone(0, 1, {"22.22", "23.32", "...42", "12.32", "12.22"});
    world.AddZone(1, 0, {"22211", "23321", "..4..", "1...1", "11111"});
    world.AddZone(0, -1, {"22.12", "23.32", "24...", "23321", "12221"});
    world.AddZone(-1, 0, {"12222", "13431", ".....", "22.32", "12.22"});
    world.AddZone(1, 1, {"12222", "13342", "23442", "23331", "22211"});
    world.AddZone(-1, -1, {"11.12", "14.31", "...21", "13321", "11111"});
    TurnSign(world.AddTower("HQ02", {0, 0}), -32);
    struct {
        const char* name;
        Vector2 place, aim;
    } towers[] = {{"F202", {1, 4}, {0, 8}},     {"F202", {3, -1}, {6, -1}},  {"F202", {-1, -3}, {0, -5}},
                  {"F202", {-6, -4}, {-7, -6}}, {"CB06", {5, 0}, {8, 0}},    {"CB06", {-4, 1}, {-8, 0}},
                  {"F207", {6, 5}, {9, 8}},     {"F207", {-1, -5}, {2, -5}}, {"F207", {1, 6}, {0, 9}}};
    for (const auto& [name, place, aim] : towers) world.AddTower(name, place, aim);
    // These cells have no zone yet, and each borders on one that has. The zone in hand is held
    // over another empty cell, (2, 0).
    for (auto [x, z] : {std::pair(1, -1), {0, 2}, {-1, 1}, {-2, 0}, {-2, -1}}) world.Mark(x, z);
    world.Hold(2, 0, {"12221", "13431", ".....", "23.31", "12.21"});
    SampleWorld::SetSun(-40);
    world.Look({2.3f, 0.4f, -0.2f}, 62, 44, 32, 16.2f);
}

bool MakeSample(std::string_view name) {
    if (name == "placing") MakePlacing();
    if (name == "board") MakeBoard();
    if (name == "close") MakeClose();
    // For an unknown name nothing has been built, and the answer is false. A new scene needs its
    // name in this line as well as above.
    return name == "board" || name == "close" || name == "placing";
}

void MakeLargeSample() {
    SampleWorld world("Faction1");
    constexpr SampleWorld::Rows crossing = {"22.22", "23.32", ".....", "12.31", "12.21"};
    constexpr const char* guns[] = {"CB01", "CB03", "CB04", "CB02", "CB07"};
    // Eight zones in x, from -4 to 3, and five in z, from -2 to 2: the first is (-4, -2) and the
    // last (3, 2).
    for (int i = 0; i < 40; i++) world.AddZone(i % 8 - 4, i / 8 - 2, crossing);
    TurnSign(world.AddTower("HQ01", {0, 0}), -32);
    for (int i = 0, x = -21; x <= 16 && i < 60; x++) {
        for (int z : {-11, -6, 4, 9}) {
            // Takes the columns one tile to either side of each zone's middle, where the row has
            // raised tiles and not the way. Adding 100 keeps the remainder positive: -21 gives 79
            // and so 4. The limit of 60 is tested once for each column, and fifteen columns of
            // four reach it exactly, so the last, at 16, stays empty.
            if ((x + 100) % 5 == 1 || (x + 100) % 5 == 4)
                world.AddTower(guns[i++ % 5], {x, z}, Vector2(0, 0));
        }
    }
    // Five roads with 50 foes each, one through the middle of every row of zones. With the two
    // marches below it makes 300, and all of them fit on the 38 tiles of road.
    for (int z = -10; z <= 10; z += 5) world.March("F01", {{17, z}, {-21, z}}, 0, 0.75f, 50, 1, 0.3f);
    world.March("F02", {{17, 0}, {-21, 0}}, 0, 0.8f, 40, 1, 0.3f);
    world.March("F07", {{17, 5}, {-21, 5}}, 0, 3.5f, 10, 1, 0.1f);
    world.Look({-2, 0.3f, 0}, 62, 46, 32, 30);
}

}  // namespace keepfront
