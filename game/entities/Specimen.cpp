/*
 * Builds buildings, characters and weapons on a hidden object and lets effects change their
 * figures, so that these can be read without touching the game. Make and Mount set the plain
 * figures first, then apply the effects in force, then those of the thing itself. Both kinds pass
 * through LetFeel, which decides whether and how often an effect counts. ShowReach uses such a
 * weapon to work out the range for a building still in the player's hand.
 */
#include "game/entities/Specimen.h"

#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "framework/services/ServiceHub.h"
#include "game/data/effects/EffectTexts.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectsService.h"

namespace keepfront {

// On an inactive object nobody wakes.
Specimen::Specimen() : object(*SceneObject::Create("Specimen")) { object.SetActive(false); }
// Takes along everything made on it, so references from Make and Mount must not be kept longer
// than the specimen.
Specimen::~Specimen() { DestroyNow(&object); }

BuildingEntity& Specimen::Make(const BuildingData& kind, const WeaponData* weapon) {
    auto& made = *Template::Load(kind.templateAddress)->Instantiate(&object.transform)->Get<BuildingEntity>();
    made.SetFigures(kind);
    made.IsDead = true;  // so it tells nobody what becomes of its health
    Feel({&made});
    Feel({&made}, kind.defaultUpgrade.effects, made);
    // The slots of the template go, and the one weapon mounted below is all the building has.
    made.weaponSlots.clear();
    // Without a weapon asked for, the first slot decides. A kind without slots stays unarmed.
    if (!weapon && !kind.weaponSlots.empty()) weapon = &*kind.weaponSlots.front().weaponData;
    if (weapon) {
        auto& slot = *object.Add<WeaponSlot>();
        slot.weapon = &Mount(*weapon, made, kind.defaultUpgrade.effects);
        made.weaponSlots.emplace_back(&slot);
    }
    return made;
}

CharacterEntity& Specimen::Make(const CharacterData& kind) {
    auto& made = *object.Add<CharacterEntity>();
    made.SetFigures(kind);
    made.IsDead = true;  // so it tells nobody what becomes of its health
    Feel({&made});
    if (kind.isEnemy) made.ApplyTensionBonus();
    Feel({&made}, kind.defaultUpgrade.effects, made);
    return made;
}

// Makes the whole chain of weapon, bullet and area, since an effect may change any of the three.
// The carrier is only referred to and gets no effects here.
Weapon& Specimen::Mount(const WeaponData& kind, GameEntity& carrier, const GameEffectList& own) {
    auto& weapon = *object.Add<Weapon>();
    auto& bullet = *object.Add<BulletEntity>();
    auto& area = *object.Add<AreaOfEffect>();
    weapon.parent = &carrier;
    bullet.parent = &weapon;
    area.parent = &bullet;
    area.SetSourceEntity(bullet, nullptr, {});
    weapon.SetFigures(kind);
    bullet.SetFigures(kind.GetBulletData());
    area.SetFigures(kind.GetBulletData().areaOfEffectData);
    Feel({&weapon, &bullet, &area});
    Feel({&weapon, &bullet, &area}, own, carrier);
    weapon.dummyBullet = &bullet;
    bullet.dummyAoe = &area;
    return weapon;
}

// The ground tells: a platform leaves its tile to others.
static bool Reaches(const BuildingEntity& giver, const GameEffect& effect, const BuildingEntity& inHand) {
    // One tile of the footprint within the largest distance is enough.
    const auto distance = static_cast<int32_t>(effect.data->ScaleEffect()->distanceRange.Max());
    return std::ranges::any_of(inHand.GetFootprint().Tiles(), [&](const GlobalizedTilePos& tile) {
        return giver.GetFootprint().IsInRange(tile, distance);
    });
}

void Specimen::ShowReach(BuildingEntity& inHand) {
    for (const auto& slot : inHand.weaponSlots) {
        // A fresh one for each weapon, mounted from its data. Were the effects put on the real
        // weapon, they would pile up with each call: a range of 4 with 1 added would show 5, then
        // 6.
        Specimen specimen;
        Weapon& weapon = *slot->weapon;
        Weapon& there = specimen.Mount(*weapon.weaponData, inHand, inHand.data->defaultUpgrade.effects);
        AreaOfEffect& area = *there.dummyBullet->dummyAoe;
        for (BuildingEntity* giver : EntityManager::Instance()->Buildings()) {
            for (auto& effect : giver->GetAppliedGameEffects(false)) {
                if (effect->IsExternalByBuilding() && Reaches(*giver, *effect, inHand))
                    Feel({&there, &area}, effect->data->externalGameEffects, inHand);
            }
        }
        // Only the results are carried over to the real weapon.
        weapon.distanceRange = there.distanceRange;
        weapon.PlacementRefreshed();
        BulletEntity* bullet = weapon.dummyBullet;  // it may still be on its way
        if (bullet && bullet->dummyAoe) bullet->dummyAoe->size = area.size;
    }
    inHand.EnableWeaponsRangeDisplay(true, true);
}

// Only what changes a number: all else would be done to the game. What depends on a place waits for one.
static void LetFeel(GameEntity& one, GameEffect& effect) {
    const GameEffectData& data = *effect.data;
    if (!data.IsMathEffect() || !one.GetSupportedGameEffectTypes().Contains(data.gameEffectType) ||
        (IsOfPlace(data) && !one.RootTileBasement()) || !one.IsTargettedByGameEffect(effect, nullptr))
        return;
    // The two scales multiply, so 2 and 3 apply the effect six times. Zero or less applies it not
    // at all.
    for (int32_t times = effect.externalScaleValue * one.GetGameEffectScaleValue(effect, {}); times > 0;
         times--)
        one.ApplyGameEffect(effect, nullptr);
}

void Specimen::Feel(const Parts& parts) {
    auto* service = ServiceHub::FindService<GameEffectsService>();
    if (!service) return;  // the program still begins
    for (auto& effect : service->EffectsInForce()) {
        if (effect->IsExpired()) continue;
        for (GameEntity* one : parts) LetFeel(*one, *effect);
    }
}

void Specimen::Feel(const Parts& parts, const GameEffectList& own, const GameEntity& owner) {
    for (auto& definition : own) {
        GameEffect effect(nullptr, nullptr, definition);
        // The effect carries the id of the owner, as the part that feels it may be a weapon or a
        // bullet instead.
        effect.SelfId = owner.selfId;
        for (GameEntity* one : parts) LetFeel(*one, effect);
    }
}

}  // namespace keepfront
