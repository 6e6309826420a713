/*
 * Makes zones, uncharted ground, colliders and props spawners from the templates in the zone data.
 * Init chooses the biome and must have run before zones, uncharted ground or spawners are made,
 * since they are all given it. A random zone is found by shuffling the ids, narrowing the shapes
 * to those the board can take, and using the first id whose shape is left. Both random deals and
 * the lookup by id end in the private InstantiateZone, which sets id, pattern and biome.
 */
#include "game/board/ZoneFactory.h"

#include "framework/logging/LoggingExtensions.h"
#include "framework/util/ComponentUtils.h"
#include "game/board/UnchartedZone.h"
#include "game/board/Zone.h"
#include "game/board/ZoneManager.h"
#include "game/board/biome/PropsSpawner.h"
#include "game/board/inhand/ZonePreviewScreen.h"
#include "game/board/pointer/TileBasementCollider.h"
#include "game/board/pointer/ZoneBasementCollider.h"
#include "game/data/ids/FactionsType.h"
#include "game/data/signals/RunningGame.h"
#include "game/data/zones/ZoneRootData.h"
#include "game/rules/RandomService.h"

namespace keepfront {

// The template must carry a component of type T on its object, as that component is what the
// caller gets.
template <class T>
static T* Make(const Ref<Template>& from, Transform* parent) {
    return from->Instantiate(parent)->Get<T>();
}

void ZoneFactory::OnInitialize() {
    zoneData = &ZoneRootData::Load();
    Init();
}

void ZoneFactory::Init() {
    // Init runs again for each run, so the scenery of the last biome has to go before the new one
    // is built.
    ComponentUtils::DestroySceneObject(biomeParent);
    std::string faction = RunningGame::Get().faction();
    // With no faction chosen, the first of the known keys supplies the biome.
    if (faction.empty()) faction = FactionsType::Keys.front();
    biome = Assets::Load<Biome>(faction);
    // Stopping here keeps `biome` from being null later, when CurrentBiome and the makers use it.
    if (!biome) throw std::out_of_range(fmt::format("There is no land of '{}' in biomes.", faction));
    biomeParent = SceneObject::Create("Biome");
    for (const auto& prop : biome->baseProps) prop->Instantiate(&biomeParent->transform);
}

Zone* ZoneFactory::InstantiateZone(Transform* parent, const ZoneId& id, SectionPattern* pattern) const {
    Zone* zone = Make<Zone>(zoneData->zoneTemplate, parent);
    zone->id = id;
    zone->SetSectionPattern(pattern);
    zone->SetBiome(biome);
    return zone;
}

// The pattern's name serves as the id, which is also what gets saved for this zone.
Zone* ZoneFactory::InstantiateHeadQuarterZone(Transform* parent, SectionPattern* pattern) const {
    return InstantiateZone(parent, ZoneId(pattern->name), pattern);
}

Zone* ZoneFactory::InstantiateZone(const ZoneId& id) const {
    return InstantiateZone(&ZonePreviewScreen::Instance()->GetTransform(), id,
                           zoneData->GetZoneSectionPattern(id));
}

static std::string ListOf(const OrderedSet<ZoneShape>& shapes) {
    std::string list;
    for (ZoneShape shape : shapes) list += fmt::format("{} / ", NameOf(shape));
    return list;
}

// Changes the caller's `excludeShapes`: the shape of `excludeZone` is added and stays there for
// the next deal. The result is not null even when nothing matches.
Zone* ZoneFactory::InstantiateRandomZone(Transform& parent, OrderedSet<ZoneShape>& excludeShapes,
                                         const Zone* excludeZone) const {
    OrderedSet<ZoneId> candidates;
    for (const ZoneId& id : zoneData->GetZoneKeys()) candidates.Add(id);
    if (excludeZone) {
        // The id is removed as well as the shape, because the shape may be allowed again below
        // when it is the last one left. The same zone still cannot come twice in a row.
        candidates.Remove(excludeZone->id);
        excludeShapes.Add(excludeZone->Shape());
    }
    std::vector<ZoneId> shuffled = RandomService::Shuffle(RandomType::Zone, candidates);

    OrderedSet<ZoneShape> shapes = ZoneManager::Instance()->GetAllPlaceableShape();
    for (ZoneShape shape : excludeShapes) {
        // The last shape is never removed. If shapes A and B can be placed and both are excluded
        // in that order, A goes and B stays, so B is dealt.
        if (shapes.size() > 1) shapes.Remove(shape);
    }
    for (const ZoneId& id : shuffled) {
        if (shapes.Contains(zoneData->GetZoneShape(id))) {
            return InstantiateZone(&parent, id, zoneData->GetZoneSectionPattern(id));
        }
    }
    LogError(*this, "Not able to found Zone with one of those shapes : {}", ListOf(shapes));
    // A bare zone from the template, without a pattern or biome, so that the caller has an object
    // to work with.
    return Make<Zone>(zoneData->zoneTemplate, &parent);
}

// Stricter than InstantiateRandomZone: an excluded shape is removed even if it is the last, so
// this may return null. `excludeShapes` is only read, and `excludeZone` rules out its id but not
// its shape.
Zone* ZoneFactory::InstantiateRandomNestZone(Transform& parent, const OrderedSet<ZoneShape>& excludeShapes,
                                             const Zone* excludeZone) const {
    const std::vector<std::string>& next = RunningGame::Get().nextNestZones();
    const std::string kind = next.empty() ? "" : next.front();
    OrderedSet<ZoneId> candidates;
    for (const ZoneId& id : zoneData->GetNestZoneKeys()) {
        // Only ids that begin with the first of the kinds due next stay in the draw.
        if (id.ToString().starts_with(kind)) candidates.Add(id);
    }
    if (candidates.empty()) LogError(*this, "No nest zone found with this kind of name => {}", kind);
    if (excludeZone) candidates.Remove(excludeZone->id);
    std::vector<ZoneId> shuffled = RandomService::Shuffle(RandomType::Zone, candidates);

    OrderedSet<ZoneShape> shapes = ZoneManager::Instance()->GetAllPlaceableShape();
    for (ZoneShape shape : excludeShapes) shapes.Remove(shape);
    for (const ZoneId& id : shuffled) {
        if (shapes.Contains(zoneData->GetNestZoneShape(id))) {
            return InstantiateZone(&parent, id, zoneData->GetZoneSectionPattern(id));
        }
    }
    LogWarning(*this, "Not able to found Zone with one of those shapes : {0}", ListOf(shapes));
    return nullptr;
}

// A draw at the very end of the range falls to the first.
static UnchartedId DrawUncharted(const ZoneRootData& data) {
    std::vector<UnchartedId> ids = data.GetUnchartedKeys();
    int32_t total = 0, sum = 0;
    for (const UnchartedId& id : ids) total += data.GetUnchartedWeight(id);
    int32_t drawn = RandomService::Range(RandomType::Generic, 0, total);
    // Each id owns a stretch of the range as long as its weight. With weights 2, 3 and 5 the total
    // is 10; a draw of 4 passes the first sum, 2, and stops at the second, 5. There has to be at
    // least one id.
    for (const UnchartedId& id : ids) {
        sum += data.GetUnchartedWeight(id);
        if (sum > drawn) return id;
    }
    return ids.front();
}

UnchartedZone* ZoneFactory::InstantiateUnchartedZone(Transform& parent) const {
    UnchartedZone* zone = Make<UnchartedZone>(zoneData->unchartedZoneTemplate, &parent);
    zone->UnchartedId = DrawUncharted(*zoneData);
    SectionPattern* pattern = zoneData->GetUnchartedSectionPattern(zone->UnchartedId);
    zone->GetObject().name = "Ground_" + pattern->name;
    zone->sectionBuilder->SetSectionPattern(pattern);
    zone->SetBiome(*biome);
    auto quarters = static_cast<float>(RandomService::Range(RandomType::Generic, 0, 3));
    // Uncharted ground is turned in whole quarters, so its tiles stay in line with the grid.
    zone->GetTransform().SetLocalRotation(Yaw(90 * quarters));
    return zone;
}

ZoneBasementCollider* ZoneFactory::InstantiateZoneCollider(Transform& parent) const {
    return Make<ZoneBasementCollider>(zoneData->zoneBasementCollider, &parent);
}

TileBasementCollider* ZoneFactory::InstantiateTileCollider(Transform& parent) const {
    return Make<TileBasementCollider>(zoneData->tileBasementCollider, &parent);
}

PropsSpawner* ZoneFactory::InstantiatePropsSpawner(Transform& parent) const {
    PropsSpawner* spawner = Make<PropsSpawner>(zoneData->propsSpawner, &parent);
    spawner->SetBiome(biome);
    return spawner;
}

}  // namespace keepfront
