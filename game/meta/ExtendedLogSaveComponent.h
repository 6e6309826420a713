/*
 * Lays out a log of a run as plain data, nested from the outside in: rounds, then buildings and
 * foes, then weapons and their bullet. The same list of game effect entries recurs at each of
 * these levels below the save data. The component at the end puts it all into ExtendedLog.gd. The
 * log holds values and texts but no pointers to live objects, so an entry outlasts what it tells
 * of.
 */
#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ordered.h"
#include "framework/save/SaveComponentTemplate.h"
#include "game/data/ids/CurrencyType.h"

namespace keepfront {

// What happened to a game effect.
struct LogEntryAction {
    // Texts, not an enum: they fit the string field LogEntryAction of an entry.
    static constexpr const char *GameEffectApplied = "Game Effect Applied",
                                *GameEffectAdded = "Game Effect Added",
                                *GameEffectRemoved = "Game Effect Removed",
                                *GameEffectUpdated = "Game Effect Updated",
                                *GameEffectReverted = "Game Effect Reverted";
};

// The base and its two modifiers stay apart, so the log shows how a value came about and not just
// its result.
struct GameEffectValueLogEntry {
    float baseValue = 0, rawModifier = 0, pctModifier = 0;
    FIELDS(baseValue, rawModifier, pctModifier)
};

struct GameEffectLogEntry {
    // Inside this struct LogEntryAction is the string and hides the type of the same name. The ids
    // are texts as well.
    std::string LogEntryAction, GameEffect_Name, GameEffect_Owner, GameEffect_Parent, GameEffect_InstanceId,
        GameEffect_SelfId, GameEffect_Type;
    GameEffectValueLogEntry GameEffectValue;
    float GameEffect_Modifier = 0;
    FIELDS(LogEntryAction, GameEffect_Name, GameEffect_Owner, GameEffect_Parent, GameEffect_InstanceId,
           GameEffect_SelfId, GameEffect_Type, GameEffectValue, GameEffect_Modifier)
};
using GameEffectLog = std::vector<GameEffectLogEntry>;

struct BulletLogSavedData {
    std::string BulletType;
    GameEffectLog AppliedGameEffects;
    FIELDS(BulletType, AppliedGameEffects)
};

struct WeaponLogSavedData {
    std::string WeaponType;
    GameEffectLog AppliedGameEffects;
    // Held by value, so a weapon has exactly one bullet record, even when no effect was applied to
    // it.
    BulletLogSavedData DummyBullet;
    FIELDS(WeaponType, AppliedGameEffects, DummyBullet)
};

struct BuildingLogSavedData {
    // The damage is kept as text, unlike the numbers around it.
    std::string BuildingType, DamageDone;
    std::vector<int32_t> PurchasedUpgrades;
    Vector2 GlobalizedTilePos{0};
    float RotationAngle = 0;
    GameEffectLog AppliedGameEffects;
    OrderedMap<std::string, WeaponLogSavedData> Weapons;
    // A new member has to be added to this list as well as declared, here and in the other
    // structs.
    FIELDS(BuildingType, DamageDone, PurchasedUpgrades, GlobalizedTilePos, RotationAngle, AppliedGameEffects,
           Weapons)
};

struct FoeLogSavedData {
    // Foes are counted together under one key, not one by one.
    int32_t QuantitySpawned = 0;
    GameEffectLog AppliedGameEffects;
    FIELDS(QuantitySpawned, AppliedGameEffects)
};

struct RoundLogEntry {
    OrderedMap<CurrencyType, float> CurrencyStats;
    OrderedMap<std::string, BuildingLogSavedData> Buildings;
    OrderedMap<std::string, FoeLogSavedData> Foes;
    GameEffectLog EffectLogEntries;
    FIELDS(CurrencyStats, Buildings, Foes, EffectLogEntries)
};

// Room for what happened in each round. So far nobody writes it down.
struct ExtendedLogSaveData : BaseSaveData {
    // By round index, as CurrentRound of the service looks it up.
    OrderedMap<int32_t, RoundLogEntry> RoundsLogEntry;
    FIELDS_OF(BaseSaveData, RoundsLogEntry)
};

class ExtendedLogSaveComponent : public SaveComponentTemplate<ExtendedLogSaveData> {
public:
    std::string SaveFileName() const override { return "ExtendedLog.gd"; }
    uint32_t TargetVersion() const override { return 1; }
};

}  // namespace keepfront
