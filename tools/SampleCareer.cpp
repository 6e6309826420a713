/*
 * Writes a made-up career straight into the save components, while the game comes up to its title.
 * BeginCareer sets the order, as each part of the saved data has to exist before it can be filled.
 * The share, from 0 to 1, decides how much has been met and opened, while the recorded runs are
 * the same for any share. Nothing is random, so the same share gives the same career.
 */
#include "tools/SampleCareer.h"

#include "engine/Program.h"
#include "framework/save/SaveSystem.h"
#include "game/data/ids/CharactersType.h"
#include "game/data/ids/HeroesType.h"
#include "game/data/ids/NeutralsType.h"
#include "game/data/ids/SkillsType.h"
#include "game/data/ids/TowersType.h"
#include "game/data/ids/WeaponsType.h"
#include "game/data/player/AchievementData.h"
#include "game/meta/HighscoreSaveComponent.h"
#include "game/meta/achievements/AchievementsSaveComponent.h"
#include "game/meta/unlockables/UnlockablesSaveComponent.h"
#include "game/saved/ProgressSaveComponent.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"

namespace keepfront {

// Spread over the whole list.
template <class List>
static auto PartOf(const List& all, float share) {
    std::vector<typename List::value_type> part;
    // Each entry adds the share, and a full 1 takes the entry. With 0.25 these are the second, the
    // sixth, the tenth; with 1 all of them, with 0 none.
    float due = 0.5f;
    for (const auto& one : all) {
        due += share;
        if (due >= 1) part.push_back(one), due--;
    }
    return part;
}

static void MeetAll(float share) {
    auto& seen = SaveSystem::GetComponent<ProgressSaveComponent>()->SaveData();
    seen.SeenFoes = PartOf(CharactersType::Keys, share);
    seen.SeenSkills = PartOf(SkillsType::Keys, share);
    seen.SeenBuildings = PartOf(TowersType::Keys, share);
    seen.SeenNeutralBuildings = PartOf(NeutralsType::Keys, share);
    seen.SeenWeapons = PartOf(WeaponsType::Keys, share);
    // The lists above are replaced as a whole, but achievements are only added: those complete
    // before remain so.
    auto& achievements = *SaveSystem::GetComponent<AchievementsSaveComponent>();
    for (const AchievementData* one : PartOf(Database::All<AchievementData>(), share))
        achievements.SetComplete(one->name);
}

static void RecordRuns() {
    auto& scores = *SaveSystem::GetComponent<HighscoreSaveComponent>();
    for (int32_t i = 0; i < 60; i++) {
        // Run 1 has level 3 and 25 waves, reaches 18 and is lost, with a score of 18 * 18 * 31 =
        // 10044. An endless run goes beyond its waves instead: run 4 reaches 42 of 40. As 7 and 30
        // share no divisor, the heroes go through the first 30 keys before one comes again.
        int32_t level = 2 + i % 5, waves = 10 + 5 * level, reached = waves - i * 7 % 20;
        bool isEndless = i % 11 == 4, isLost = reached < waves;
        if (isEndless) reached = waves + i / 2;
        scores.RegisterHighscore(level, {.HeroId = HeroesType::Keys[static_cast<size_t>(i * 7 % 30)],
                                         .WaveId = reached,
                                         .Score = static_cast<float>(reached * reached * (30 + i % 13)),
                                         .Dead = isLost || isEndless,
                                         .Endless = isEndless,
                                         .FrontierModCount = level == 6 ? i % 22 : -1});
    }
}

static void OpenAll(float share) {
    UnlockablesSaveData& saved = SaveSystem::GetComponent<UnlockablesSaveComponent>()->SaveData();
    saved.maxDifficultyUnlocked = 5;
    float due = 0.5f;
    for (auto& [id, entity] : saved.LockedEntities) {
        // The same count as in PartOf, but in place. What isn't opened gets a part of its goal,
        // rounded down: with a share of 0.5, 2 of 5.
        due += share;
        entity.AlreadyDisplayed = due >= 1;
        if (due >= 1) due--;
        for (auto& [key, condition] : entity.UnlockableConditionsSD)
            condition->Progression =
                entity.AlreadyDisplayed ? condition->TargetValue : std::floor(condition->TargetValue * share);
    }
}

void BeginCareer(float share) {
    StartAfterLessons();
    while (!SaveSystem::GetComponent<UnlockablesSaveComponent>()) Program::Frame(1.0f / 30);
    MeetAll(share);
    RecordRuns();
    // OpenAll changes only entries that are there, so on an empty list it would open nothing. The
    // game has to fill the list first.
    while (SaveSystem::GetComponent<UnlockablesSaveComponent>()->SaveData().LockedEntities.empty())
        Program::Frame(1.0f / 30);
    OpenAll(share);
    FingerPlayer::WaitFor("TitleView");
    FingerPlayer::Wait(1);
}

}  // namespace keepfront
