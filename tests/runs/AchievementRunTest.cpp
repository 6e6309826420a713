/*
 * Plays scripted runs to prove that each achievement can be reached, and names those that stay
 * open. ExpectAllReached collects the ids in a set and passes it to the stories, each of which
 * plays one or more LuckyRuns. When a LuckyRun ends, its destructor strikes out what is complete
 * by then. If ids are left, the same stories are played again under the next game id, so it is
 * enough that one run reaches an achievement.
 */
#include "framework/services/ServiceHub.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/ids/NeutralsType.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/HeroData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/InVain.h"
#include "game/entities/PlayerEntity.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/meta/SettingsDataService.h"
#include "game/meta/achievements/AchievementsService.h"
#include "game/meta/unlockables/UnlockablesSaveComponent.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/BundleCard.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"
#include "game/saved/ProgressSaveComponent.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "tools/ScriptedHands.h"

namespace keepfront {
namespace {

using Tell = GameplayUnlockMessages;
using Open = std::set<std::string>;  // what nobody has reached yet

static EntityManager& Entities() { return *EntityManager::Instance(); }
static GameRoundService& Round() { return Services::GameRoundService(); }

// What one GAME ID doesn't deal, another may.
static const char* gameId = nullptr;

// A player to whom the rules give all they can, and whom no foe hurts: what he can't reach, nobody can.
struct LuckyRun {
    Open& open;
    // Declared before the player, so that it is built first and destroyed last.
    Stage stage;
    RunPlayer player;

    // Reads gameId, which ExpectAllReached must have set before. The hero has to be chosen before
    // WaitForTurn lets the game go on.
    LuckyRun(Open& open, const std::string& hero, int32_t level) : open(open), player(gameId, level) {
        player.Game().heroType = hero;
        player.WaitForTurn();
        RunningGame::Get().hasAdvancedUpgrades = [](auto&) { return true; };
    }
    // The body runs while the player and the stage still exist, which the achievement service
    // needs. A story that wants to look at the set itself must therefore let its run go out of
    // scope first.
    ~LuckyRun() {
        Services::UnlockablesService().DisplayUnlockedFeatures(true);  // as the end of a run does
        stage.Frames(2);
        std::erase_if(open, [](const std::string& achievement) {
            return ServiceHub::GetService<AchievementsService>()
                .GetAchievementFromId(achievement)
                ->IsComplete();
        });
    }

    // Enough for anything, and less than there is an achievement for.
    static void HaveMoney() {
        // Sets the amounts and doesn't add to them, so calling this before each purchase never
        // piles up more than 2000.
        for (CurrencyType type : {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech})
            Services::CurrenciesService().Set(type, 2000);
    }
    // Ends with the wave prepared but not yet fought. roundIndex counts from 0: for wave 3 at the
    // start of a run it plays the waves at index 0 and 1 and prepares the one at index 2. If the
    // run is already there or further, it only prepares.
    void GoOnTo(int32_t wave) {
        while (Round().roundIndex + 1 < wave) {
            player.Prepare();
            player.SkipWave();
        }
        player.Prepare();
    }
    void Win() {
        // The last regular wave has to be skipped as well, since GoOnTo stops in front of it.
        GoOnTo(Round().RunData().regularWaveCount);
        player.SkipWave();
    }

    // Every doctrine that is offered to him, as often as it may be taken. Those that take something stay.
    void LearnEverything() {
        for (const SkillData* skill : Database::All<SkillData>()) {
            // Settled once for each skill, before its first copy. With copyAllowed at 3 it is
            // gained three times, even if the first copy changes what IsAvailable says.
            bool isOffered =
                skill->skillType == SkillType::Regular && skill->availableInBundles && skill->IsAvailable();
            for (int32_t copy = 0; isOffered && copy < skill->copyAllowed; copy++)
                Services::SkillService().GainDoctrine(*skill);
        }
        stage.Frames(2);
    }
    void Improve(BuildingEntity& building) {
        // Goes up level by level and tries both options of each, 1 before 0. What a purchase gives
        // back isn't looked at, so the loop goes on in either case.
        for (int32_t level = 0; level < static_cast<int32_t>(building.upgrades.size()); level++) {
            for (int32_t item : {1, 0}) {
                HaveMoney();
                building.BuyUpgrade(level, item);
            }
        }
        stage.Frames(2);
    }

    // On the first free tiles that fit. Whether there were enough.
    using Test = std::function<bool(const TileBasement&)>;
    bool Build(const std::string& blueprint, int32_t count, const Test& fits) {
        // The id must exist, as the result is dereferenced at once.
        const BlueprintData& card = *Database::Find<BlueprintData>(blueprint);
        // The places are gathered before anything is built, so the walk over the tiles isn't
        // disturbed by new buildings. A tile that was free then may have been covered since, which
        // is why only a successful build lowers the count.
        std::vector<GlobalizedTilePos> places;
        for (const Zone* zone : ZoneManager::Instance()->GetAllZones()) {
            zone->basement->GetAllTileBasement([&](TileBasement& tile) {
                if (tile.IsFree() && fits(tile)) places.push_back(tile.globalizedTilePos);
            });
        }
        for (const GlobalizedTilePos& place : places) {
            if (count == 0) break;
            HaveMoney();
            if (player.Build(card, place)) count--;
        }
        return count == 0;
    }
    // The height is captured by value because the returned function outlives this call.
    static Test AtHeight(int32_t height) {
        return [=](const TileBasement& tile) { return tile.TileHeight() == height; };
    }
};

// The headquarters of each faction can grow so strong.
static void GrowStrong(Open& open) {
    for (const char* hero : {"F1H02", "F2H02", "F3H04"}) {
        // Put back for each hero, or the success of one faction would hide that another one fails.
        // The inner block ends the run before the check, because the id is struck out in the
        // destructor.
        open.insert("BuiltLikeALighthouse");
        {
            LuckyRun run(open, hero, 1);
            run.player.Prepare();
            run.Build("BPCB02", 1, LuckyRun::AtHeight(1));
            run.LearnEverything();
            for (BuildingEntity* building : Entities().Buildings()) run.Improve(*building);
            run.player.SkipWave();
        }
        // Unlike the other stories, this one fails the test on the spot. A later game id can't
        // make up for it.
        EXPECT_FALSE(open.contains("BuiltLikeALighthouse")) << hero;
    }
}

static void FillALargeBoard(Open& open) {
    LuckyRun run(open, "F2H06", 6);
    SkillService& skills = Services::SkillService();
    // Only the score is raised, by the sum of all their costs. The challenges themselves aren't
    // taken on.
    for (const SkillData* challenge : skills.ExpertSkillDatas()) skills.ExpertScore += challenge->expertCost;
    run.GoOnTo(46);  // without end
    // These three sets come before the rows below, which accept any tile above height 0 and could
    // use up the places needed here.
    run.Build("BPF2H06F201", 5, LuckyRun::AtHeight(1));
    run.Build("BPCB04", 6, LuckyRun::AtHeight(4));
    run.Build("BPCB08", 12, LuckyRun::AtHeight(0));
    // Looks for one row that takes five. In a row with room for only three, those three stay
    // standing and the search goes on with the next.
    for (int32_t row = -20; row < 20; row++) {
        if (run.Build("BPCB01", 5,
                      [=](auto& tile) { return tile.TileHeight() > 0 && tile.globalizedTilePos.Y == row; }))
            break;
    }
    run.player.SkipWave();
}

static void LightOldWindows(Open& open) {
    LuckyRun run(open, "F3H05", 6);
    run.LearnEverything();
    run.GoOnTo(35);
    // Listed first, because the building below adds to the very collection that is walked here.
    std::vector<BuildingEntity*> neutrals;
    for (BuildingEntity* one : Entities().Buildings()) {
        if (one->Kind() == BuildingType::Neutral) neutrals.push_back(one);
    }
    for (BuildingEntity* neutral : neutrals) {
        GlobalizedTilePos place = neutral->GetRootGlobalizedTilePos();
        run.Build("BPCB01", 1, [=](const TileBasement& tile) {
            GlobalizedTilePos pos = tile.globalizedTilePos;
            // A distance of 1 means the four direct neighbours of the root tile: from (3, 2), the
            // tile (4, 2) counts 1 and fits, while (4, 3) counts 2 and doesn't.
            return tile.TileHeight() > 0 && std::abs(pos.X - place.X) + std::abs(pos.Y - place.Y) == 1;
        });
    }
}

// Another test proves that each opens.
static void OpenLocks() {
    for (auto& [key, entity] :
         SaveSystem::GetComponent<UnlockablesSaveComponent>()->SaveData().LockedEntities) {
        // Only the progress is raised here. The call after the loops makes the service take notice
        // of it.
        for (auto& [id, condition] : entity.UnlockableConditionsSD)
            condition->Progression = condition->TargetValue;
    }
    Services::UnlockablesService().DisplayUnlockedFeatures(true);
}

// With four guns on the lowest ground. His friends win too.
static void WinWithLittle(Open& open) {
    LuckyRun run(open, "F2H01", 1);
    run.player.Prepare();
    run.Build("BPCB01", 4, LuckyRun::AtHeight(1));
    run.Win();
    for (const std::string& hero : GlobalSettingsData::Instance().heroesSettings.heroesOrder) {
        // The level is noted before the message goes out, so whoever hears of the victory finds it
        // already recorded.
        Services::SettingsDataService().UpdateHeroMaxLevelAchieved(hero, 1);
        Tell::ExpeditionWon(hero, 1);
    }
    OpenLocks();
}

// He pays for each new zone from what the rounds bring.
static void RerollZones(Open& open) {
    LuckyRun run(open, "F3H10", 1);
    // Stops in front of the last regular wave, which Win prepares and skips.
    while (Round().roundIndex + 1 < Round().RunData().regularWaveCount) {
        run.player.WaitForTurn();
        // There is something to reroll only while a zone is in hand. Prepare comes after this, as
        // it goes on to the state in which the wave can be skipped.
        if (run.player.Game().IsPlacingZone()) run.player.Game().Reroll();
        run.player.Prepare();
        run.player.SkipWave();
    }
    run.Win();
}

// As many Poppers as the waves of one expedition bring. Then he has had enough.
static void MeetPoppers(Open& open) {
    LuckyRun run(open, "F1H01", 6);
    int32_t poppers = 0;
    for (int32_t wave = 1; wave <= 35; wave++) {
        // The swarms are asked for wave by wave, with the score that belongs to each, and only the
        // Poppers among them are added up.
        run.GoOnTo(wave);
        int32_t score = GlobalSettingsData::Instance().generalSettings.GetInvasionScore(wave);
        for (auto& swarm : Services::EnemySwarmService().GetEnemySwarmsInAdvance(score))
            if (swarm.data->characterId == "F11") poppers += swarm.data->population;
    }
    // All of them come at once, on the first path, instead of being fought one wave after another.
    for (int32_t i = 0; i < poppers; i++)
        Entities().SpawnCharacter(
            {.characterId = "F11", .path = PathsManager::Instance()->Paths.front(), .dotIndex = 9});
    run.stage.Frames(2);
    // Walks over a copy, because a foe that dies may be taken out of the collection while the loop
    // is still running.
    for (CharacterEntity* foe :
         std::vector(Entities().EnemyCharacters().begin(), Entities().EnemyCharacters().end()))
        foe->ApplyDamage(1e6f, nullptr, 1, false);
    Services::GamePlayContextService().GiveUp();
}

// -- the codex: each of its entries comes into some run --------------------------------------------------

static void Meet(std::vector<std::string> ProgressSaveData::*list, const std::string& id) {
    // The pointer to a member chooses the list, so one function serves foes, weapons, towers and
    // neutral buildings.
    ProgressSaveComponent::See(list, id);
}

// Those on the cards of this hero, and what they and the headquarters set down in a wave.
static std::vector<std::string> TowersOf(Open& open, const std::string& hero) {
    LuckyRun run(open, hero, 1);
    run.player.Prepare();
    std::vector<std::string> towers;
    for (auto& [card, _] : Services::BlueprintsService().Blueprints()) towers.push_back(card->towersType);
    // Many draws, to catch the rare cards too. The same tower may be listed many times.
    for (int i = 0; i < 500; i++) towers.push_back(BlueprintsService::GetRandomBlueprintData()->towersType);
    for (const char* launcher : {"F301", "F3H07CB01"}) {
        // A launcher is built only if this hero can get its card. What it sets down during the
        // fight is then found in SeenBuildings.
        if (std::ranges::count(towers, launcher))
            run.Build(std::string("BP") + launcher, 1, LuckyRun::AtHeight(1));
    }
    run.player.Fight();
    auto& standing = ProgressSaveComponent::Run().SeenBuildings;
    // The names are copied out because the run they belong to ends with this function.
    towers.insert(towers.end(), standing.begin(), standing.end());
    return towers;
}

static void MeetFoes() {
    for (int draws = 0; draws < 200; draws++) {
        // Sending the service its start message again makes it draw new swarms, which spares the
        // test two hundred real runs.
        Services::EnemySwarmService().HandleMessage(GameplayEvent::GameBegin, {});
        for (const EnemySwarmData* swarm : Services::EnemySwarmService().GetPredeterminedEnemySwarmsData())
            Meet(&ProgressSaveData::SeenFoes, swarm->characterId);
    }
}

// On the crates of a wave in the middle, whatever stands on the board, whoever comes, and however it went.
static void MeetDoctrines() {
    RunningGame& game = RunningGame::Get();
    // These answers replace the ones of the real run, so that no condition on towers, unlocks or
    // round keeps a doctrine back.
    game.placedTowers = [](auto&) { return 1; };
    game.isSkillUnlocked = [](auto&) { return true; };
    game.roundIndex = [] { return 10; };
    WillCome() = [](auto&) { return true; };
    Services::GameRoundService().hq->hp = 1;
    for (const FactionData* faction : Database::All<FactionData>()) {
        // Captures the pointer by value, since the function is kept in game and is called after
        // this line is done.
        game.faction = [=] { return faction->name; };
        for (auto reward :
             {BundleRewardType::Doctrine, BundleRewardType::NegativeSkill, BundleRewardType::HelpSkill}) {
            for (int times = 0; times < 5; times++) {  // beside some, others aren't offered
                // The loop ends only when each doctrine on offer has been proposed. Cancelling the
                // proposals afterwards makes them available again for the next of the five times.
                while (Services::SkillService().IsDoctrinesAvailableInBundle(*SkillTypeOf(reward)))
                    BundleCardItem::Draw({.rewardType = reward});
                Services::SkillService().CancelProposedDoctrines();
            }
        }
    }
}

// Weapons are found in three places: in the slots of characters, in the slots of buildings, and in
// upgrades that exchange one weapon for another.
static void MeetWeapons() {
    auto meet = [](const std::vector<WeaponSlotData>& slots) {
        for (const WeaponSlotData& slot : slots) Meet(&ProgressSaveData::SeenWeapons, slot.weaponData);
    };
    for (const CharacterData* character : Database::All<CharacterData>()) meet(character->weaponSlots);
    for (const BuildingData* building : Database::All<BuildingData>()) {
        meet(building->weaponSlots);
        for (const BuildingUpgradeLevelData& level : building->upgrades) {
            for (auto* option : {level.upgradeA.get(), level.upgradeB.get()}) {
                // A level may lack an option. The empty list then takes its place, and nothing is
                // met.
                for (auto& effect : option ? option->effects : GameEffectList())
                    for (auto& change : effect->weaponEffects) meet({{.weaponData = change.weaponType}});
            }
        }
    }
}

static void FillTheCodex(Open& open) {
    // The towers of six heroes are gathered as plain names first, since each run has a stage of
    // its own. The last run then meets them all, together with the foes, doctrines and weapons, so
    // that one save holds the whole codex when its destructor looks.
    std::vector<std::string> towers;
    for (const char* hero : {"F1H07", "F1H10", "F2H09", "F2H10", "F3H07", "F3H10"}) {
        for (const std::string& tower : TowersOf(open, hero)) towers.push_back(tower);
    }
    LuckyRun run(open, "F1H01", 6);
    OpenLocks();
    for (const std::string& tower : towers) Meet(&ProgressSaveData::SeenBuildings, tower);
    for (const std::string& neutral : NeutralsType::Keys)
        Meet(&ProgressSaveData::SeenNeutralBuildings, neutral);
    MeetFoes();
    MeetDoctrines();
    MeetWeapons();
}

static void ExpectAllReached(bool isOfCodex, std::initializer_list<void (*)(Open&)> stories) {
    Open open;
    for (const AchievementData* achievement : Database::All<AchievementData>()) {
        // Splits the achievements in two, so the two tests below cover them all without sharing
        // any.
        if ((achievement->category == AchievementCategory::Codex) == isOfCodex)
            open.insert(achievement->uniqueID);
    }
    for (const char* id : {"GREENS", "NORTHS", "ZK3PA9"}) {
        gameId = id;
        for (auto* story : stories) story(open);
        // The further ids are played only if something is still open, which saves the time of
        // whole runs.
        if (open.empty()) return;
    }
    EXPECT_THAT(open, testing::IsEmpty());
}

TEST(EachAchievement, IsWithinReach) {
    ExpectAllReached(false,
                     {GrowStrong, FillALargeBoard, LightOldWindows, WinWithLittle, RerollZones, MeetPoppers});
}
TEST(EachAchievement, OfTheCodexIsWithinReach) { ExpectAllReached(true, {FillTheCodex}); }

}  // namespace
}  // namespace keepfront
