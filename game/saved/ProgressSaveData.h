#pragma once

#include "engine/core/Json.h"
#include "engine/core/Ordered.h"
#include "framework/save/BaseSaveData.h"
#include "game/data/effects/GameEffectValue.h"
#include "game/data/ids/CurrencyType.h"
#include "game/data/ids/RandomType.h"
#include "game/data/zones/NormalizedZonePos.h"
#include "game/saved/BuildingSavedData.h"

#include <optional>
#include <string>
#include <vector>

namespace keepfront {

// Statistics stand within "stats". Older saves have them without.
void ReadJson(const JsonReader& from, LiveStats& value);
void WriteJson(const LiveStats& value, Json& to);

struct ZoneSavedData {
    std::string ZoneId;  // empty: no zone
    float RotationAngle = 0;
    Vector2 NormalizedZonePos{0};  // its cell on the board
    keepfront::NormalizedZonePos Cell() const {
        return {static_cast<int32_t>(NormalizedZonePos.x), static_cast<int32_t>(NormalizedZonePos.y)};
    }
    FIELDS(ZoneId, RotationAngle, NormalizedZonePos)

    bool operator==(const ZoneSavedData&) const = default;
};

// How far a new player has come with his lessons.
ENUM(FtueProgressType, NotStarted, Started, InProgress, Completed)

// The run in progress, and what the player has met in any.
struct ProgressSaveData : BaseSaveData {
    bool MarkAsExpired = false;  // the run is over, but the player may still go on with it
    bool IsRoundBeginSent = false;
    bool ZonePlaced = false;      // in this round
    int32_t DifficultyLevel = 1;  // of the run
    int32_t RoundIndex = 0;
    int32_t FoughtRound = -1;          // the last whose wave has come
    bool IsVictoryDue = false;         // the last wave is held off, but the player hasn't seen the end
    std::string HeroType;              // empty: there is no run to continue
    std::vector<ZoneSavedData> Zones;  // in the order of their placement; the headquarters' comes first
    ZoneSavedData
        ZoneToPlace;  // dealt, but not placed yet; without an id it tells where the last one was placed
    std::vector<std::string> NextNestZoneTypes;        // still to be placed
    OrderedMap<int64_t, BuildingSavedData> Buildings;  // by their saved ids
    float HqHp = 0;
    float HqMaxHp = 0;  // of older saves
    GameEffectValue HqMaxHpData;
    std::string EncodedSeed;
    std::vector<std::string> Skills;              // the doctrines gained, one entry for each copy
    std::vector<std::string> ExpiredGameEffects;  // by their unique ids: they don't come back in this run
    OrderedMap<std::string, std::vector<int32_t>> CountedEvents;  // towards effects that apply on every n-th
    std::vector<std::string> SentSwarms;        // the foes of those whose effects hold on, one entry for each
    OrderedMap<std::string, float> Blueprints;  // the cards in hand, and how many of each
    OrderedMap<CurrencyType, float> Currencies;
    OrderedMap<RandomType, int32_t> RandomSeeds;
    float CurrentNeutralOdds = 0;
    int32_t HqTension = 0;
    std::vector<std::string> ExpiredSkills;      // they don't come back in this run
    std::vector<std::string> OwnedExpertSkills;  // the challenges of this run
    int32_t CurrentHelpLevel = 0, CurrentExpertScore = 0;
    std::optional<float> ViewHeading;  // from where the game shows this board, if it has turned the view

    // -- in any run --
    int32_t OnBoardingProgress = 0;  // messages shown: see OnBoardingMessagetype
    bool OnBoardingUpgrade = false;
    FtueProgressType FTUEProgress = FtueProgressType::NotStarted;
    int32_t FTUEVersion = 0;
    bool NotificationGranted = false;
    OrderedMap<std::string, int32_t> MaximumExpertScore;  // nobody fills it
    std::vector<std::string> SeenFoes, SeenBuildings, SeenNeutralBuildings, SeenWeapons, SeenSkills;
    FIELDS_OF(BaseSaveData, MarkAsExpired, IsRoundBeginSent, ZonePlaced, DifficultyLevel, RoundIndex,
              FoughtRound, IsVictoryDue, HeroType, Zones, ZoneToPlace, NextNestZoneTypes, Buildings, HqHp,
              HqMaxHp, HqMaxHpData, EncodedSeed, Skills, ExpiredGameEffects, CountedEvents, SentSwarms,
              Blueprints, Currencies, RandomSeeds, CurrentNeutralOdds, HqTension, ExpiredSkills,
              OwnedExpertSkills, CurrentHelpLevel, CurrentExpertScore, ViewHeading, OnBoardingProgress,
              OnBoardingUpgrade, FTUEProgress, FTUEVersion, NotificationGranted, MaximumExpertScore, SeenFoes,
              SeenBuildings, SeenNeutralBuildings, SeenWeapons, SeenSkills)

    bool IsSaveAllowed = true;  // lives in memory only

    // Its last wave is held off, or its headquarters has fallen. Only the end is still to come.
    bool IsDecided() const {
        return !HeroType.empty() && (IsVictoryDue || (HqHp == 0 && HqMaxHpData.Value() > 0));
    }

    void AfterDecode() override;

    // Ends the run. What belongs to the player stays.
    void Clean();
};

}  // namespace keepfront
