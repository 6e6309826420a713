/*
 * Checks that a run which is left and taken up again is the same run as before.
 * AllThatTheRulesKnow writes the state of the run as text, and the tests compare such a text from
 * before leaving with one from after. Leaving goes through the main menu or through a restart of
 * the whole stage, and some tests put a copy of the save folder back to start several times from
 * one moment. Writing the account rolls for a ruin and so changes the run, which is why most tests
 * load the run again before they write the next one.
 */
#include "engine/core/Json.h"
#include "framework/save/SaveSystem.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/ids/NeutralsType.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/SkillData.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/PlayerEntity.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/flow/WaveScoreService.h"
#include "game/flow/placing/NewLand.h"
#include "game/flow/run/GameOverViewData.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/unlockables/UnlockablesSaveComponent.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/RandomService.h"
#include "game/saved/ProgressSaveComponent.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "tools/ScriptedHands.h"

#include <fmt/ranges.h>
#include <regex>

namespace keepfront {
namespace {

struct Account : std::vector<std::string> {
    template <class... Values>
    void Add(fmt::format_string<Values...> text, Values&&... values) {
        push_back(fmt::format(text, std::forward<Values>(values)...));
    }
};

// Gives the type instead of the id, since ids differ from one program to the next. An id of 0 is
// told as "all", and so is one whose entity is gone.
static std::string Whose(int32_t selfId) {
    const GameEntity* entity = selfId ? EntityManager::Instance()->GetEntityBySelfId(selfId) : nullptr;
    return entity ? entity->GetEntityType() : "all";
}

// The board rolls for a ruin, and tells the odds.
static std::string RuinOdds() {
    std::string told;
    // The odds are taken from the log lines that the roll writes. The ear holds a reference to the
    // local text, so it must be removed before returning.
    auto ear = Log::OnLine().Add([&](LogKind, const std::string& line, const Object*) {
        if (line.starts_with("[Discovery]")) told += line;
    });
    ZoneManager::Instance()->IsNeutralBuildingToPlace();
    Log::OnLine().Remove(ear);
    return told;
}

static auto& Unlockables() {
    return SaveSystem::GetComponent<UnlockablesSaveComponent>()->SaveData().LockedEntities;
}

static void AddRun(Account& all) {
    const GameRoundService& round = Services::GameRoundService();
    all.Add("round {}, tension {}, endless {}, nests {}", round.roundIndex, round.hqTension,
            round.isEndlessMode, WriteText(round.nextNestZoneTypes));
    // The seeds belong to the account, so a single roll more or less on the way back shows up even
    // if nothing else differs yet.
    all.Add("chance {}", WriteText(RandomService::CurrentSeeds()));
    all.Add("threats are told {} rounds before", ZoneManager::Instance()->roundsBeforeThreatWarning);
    all.Add("score {}, another zone costs {}", Services::WaveScoreService().TotalScore(),
            PlayerEntity::GetInstance().ZoneRerollCost().quantity);
    for (auto& type : EnumItems<CurrencyType>())
        all.Add("{} {} + {}", type.name, Services::CurrenciesService().Get(CurrencySpace::Live, type.value),
                PlayerEntity::GetInstance().GetIncome(GameplayEvent::RoundBegin, type.value, {}));
    for (auto& [data, card] : Services::BlueprintsService().Blueprints())
        all.Add("{} cards {} for {}", card->Count(), data->name, card->Cost());
    for (auto& doctrine : Services::SkillService().OwnedDoctrines()) all.Add("{}", doctrine->data.name);
    for (auto& [key, entity] : Unlockables()) {
        if (entity.AlreadyDisplayed) all.Add("{} is open", key);
    }
    for (auto& level : Services::EnemySwarmService().ThreatLevels()) {
        all.Add("threat {}", level->data.name.key);
        for (auto* swarm : level->availableSwarms) all.Add("    {}", swarm->characterId);
    }
    for (const auto& path : PathsManager::Instance()->Paths)
        all.Add("{} tiles from {}", path->Tiles.size(), path->Tiles.back().Pos.ToString());
}

// Objects are numbered anew in each program.
static std::string NameOf(const GameEffect& effect) {
    // Cuts out each underscore that is followed by digits, along with them: "aura_4711_CB01"
    // becomes "aura_CB01".
    return std::regex_replace(effect.GetUniqueId(), std::regex("_[0-9]+"), "");
}

static void AddEffects(Account& all) {
    Account effects;
    // Expired effects are left out, as they do nothing any more. The lines are sorted because
    // effects may come in another order after loading; doubled ones stay, so an effect applied
    // twice is noticed.
    for (auto& effect : Services::GameEffectsService().AllEffects()) {
        if (!effect->IsExpired())
            effects.Add("{} of {} {} times", NameOf(*effect), Whose(effect->SelfId),
                        effect->externalScaleValue);
    }
    for (auto& [counter, counts] : Services::GameEffectsService().CountedEvents())
        effects.Add("{} counts {}", counter, WriteText(counts));
    std::ranges::sort(effects);
    all.insert(all.end(), effects.begin(), effects.end());
}

static void AddBuildings(Account& all) {
    // Buildings are told in the order the manager has them, so that order must survive as well.
    // Only the effects on each one are sorted.
    for (BuildingEntity* one : EntityManager::Instance()->Buildings()) {
        all.Add("{} at {} {}: {} of {} hp, armor {}, shield {}, level {}, sells for {}", one->buildingType,
                one->rootTileBasement->globalizedTilePos.ToString(), one->rotationAngle, one->hp,
                one->MaxHp(), one->armor, one->shield, one->currentUpgradeLevel, one->GetSellPrice());
        for (auto& slot : one->weaponSlots) all.Add("    {}", WriteText(slot->weapon->GenerateSavedData()));
        Account effects;
        for (auto& effect : one->GetCompleteListOfAppliedGameEffects(true))
            effects.Add("    has {}", NameOf(*effect));
        std::ranges::sort(effects);
        all.insert(all.end(), effects.begin(), effects.end());
    }
}

static std::string AllThatTheRulesKnow() {
    Account all;
    AddRun(all);
    AddEffects(all);
    AddBuildings(all);
    // This must come last. The roll uses up chance, and told any earlier it would change the seeds
    // that AddRun writes down.
    all.push_back(RuinOdds());
    return fmt::format("{}", fmt::join(all, "\n"));
}

// A run in which as much holds as can be: ruins beside towers, and every doctrine.
struct ContinuedRun : testing::Test {
    // Declared before the player, so the player is destroyed first, while the stage still stands.
    Stage stage;
    std::optional<RunPlayer> player;

    // By the title, or by closing the game.
    void Leave(bool isClosing) {
        // After a restart the old player belongs to a game that is gone, so a new one is made; by
        // the menu the same one goes on. Neither way waits for the run to be ready again, which is
        // what Continue adds.
        if (isClosing) {
            stage.Restart();
            player.emplace("");
        } else {
            auto leaving = Routines::Start(Services::GamePlayContextService().ReturnToMainMenu(true));
            player->WaitUntil([&] { return !leaving.IsRunning(); });
        }
    }
    void Continue(bool isClosing = true) {
        Leave(isClosing);
        player->WaitForTurn();
    }

    // What lies on the disk at this moment, and the game as it is started with that.
    std::filesystem::path Copy() {
        stage.Run(2);
        const std::filesystem::path copy = stage.folder.string() + "-left";
        // Nothing is overwritten here: files left from an earlier copy would make this throw, so
        // whoever calls it removes the copy when done.
        std::filesystem::copy(stage.folder, copy, std::filesystem::copy_options::recursive);
        return copy;
    }
    void GoBackTo(const std::filesystem::path& copy) {
        // The running game ends before its folder is replaced, and the player comes only after
        // that, so he starts from the copied files.
        stage.Restart();
        std::filesystem::remove_all(stage.folder);
        std::filesystem::copy(copy, stage.folder, std::filesystem::copy_options::recursive);
        player.emplace("");
    }

    static void GiveMoney() {
        // With a half in the amount, a save that rounds would give another account.
        for (CurrencyType type : {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech})
            Services::CurrenciesService().Add(CurrencySpace::Live, type, 500.5f);
    }

    // In any zone, or in that of a place.
    BuildingEntity* Find(const std::string& ruin, std::optional<GlobalizedTilePos> beside = {}) {
        // Tries one zone after another until the number of buildings grows, and returns the
        // newest, which stands last in the list. If no zone takes the ruin, the result is null.
        const EntityManager& entities = *EntityManager::Instance();
        size_t before = entities.Buildings().size();
        for (Zone* zone : ZoneManager::Instance()->GetAllZones()) {
            if (beside && zone->basement->zonePos != *beside->ConvertToNormalizedTilePos().ZonePos) continue;
            Routines::Start(NewLand::SpawnNeutralBuilding(*zone->basement, ruin));
            stage.Frames(3);
            if (entities.Buildings().size() > before) return entities.GetListOfAllBuildings().back();
        }
        return nullptr;
    }

    // With a tower beside it.
    BuildingEntity* Wake(const std::string& ruin) {
        // Null can mean two things: no zone took the ruin, or it stands but no tower could be
        // built on any of its four sides. In the second case the ruin stays on the board.
        BuildingEntity* found = Find(ruin);
        if (!found) return nullptr;
        for (auto side :
             {PathDirection::north, PathDirection::east, PathDirection::south, PathDirection::west}) {
            const GlobalizedTilePos place = found->rootTileBasement->globalizedTilePos.Next(side);
            if (player->Build(RunPlayer::FirstBlueprint(), place)) return found;
        }
        return nullptr;
    }
};

TEST_F(ContinuedRun, TriedAgainIsLikeANewOne) {
    player.emplace("GREENS", 2);
    player->WaitForTurn();
    // Taken at the first turn, before anything is prepared. Money, ruins, towers and both options
    // of every upgrade must then be gone without a trace after losing.
    const std::string before = AllThatTheRulesKnow();
    player->Prepare();
    GiveMoney();
    for (const std::string& ruin : NeutralsType::Keys) Wake(ruin);
    for (BuildingEntity* building : EntityManager::Instance()->GetListOfAllBuildings()) {
        for (int32_t level = 0; level < std::ssize(building->upgrades); level++) {
            for (int32_t item : {0, 1}) building->BuyUpgrade(level, item);
        }
    }
    player->Lose();
    EXPECT_EQ(AllThatTheRulesKnow(), before);
}

TEST_F(ContinuedRun, KnowsWhoStandsAloneWhenLandBringsARuin) {
    player.emplace("GREENS", 2);
    player->Prepare();
    const BlueprintData& gun = RunPlayer::FirstBlueprint();
    BuildingEntity& tower = *player->Build(gun, player->BestPlaces(gun.GetBuildingData()).front());
    Services::SkillService().GainDoctrine(Database::Get<SkillData>("D1_35"));
    // The doctrine counts as active while the tower has an effect that is scaled by buildings.
    auto isAlone = [&] {
        return std::ranges::any_of(tower.GetCompleteListOfAppliedGameEffects(true), [](auto& effect) {
            return effect->IsScaledBy(ScaleType::ByBuildingEntity);
        });
    };
    EXPECT_TRUE(isAlone());
    // A ruin may land anywhere in the zone, so more are brought until one stands next to the
    // tower. After 20, or when the zone takes no more, the test gives up.
    for (int ruins = 0; tower.GetAdjacentBuildings().empty(); ruins++) {
        ASSERT_LT(ruins, 20);
        ASSERT_TRUE(Find("NB01", tower.rootTileBasement->globalizedTilePos));
    }
    EXPECT_FALSE(isAlone());
}

TEST_F(ContinuedRun, PaysAlsoWhenItsCountsWereMixedUp) {
    player.emplace("GREENS", 2);
    player->Prepare();
    GiveMoney();
    for (const char* ruin : {"NB01", "NB02", "NB10"}) ASSERT_TRUE(Wake(ruin));
    player->SkipWave();
    player->Prepare();
    // Saved first, so that the counts put in below replace those just written and are what the
    // next start finds.
    Services::ProgressDataService().Save();
    auto* file = SaveSystem::GetComponent<ProgressSaveComponent>();
    file->SaveData().CountedEvents = {{"externalGameEffects[0]", {6, 6, 6}}};
    file->SetDirtyAsItIs();
    // Tells the state of the running game, which knows nothing of the altered file. The run loaded
    // from that file must still come to the same account, counted events included.
    const std::string before = AllThatTheRulesKnow();
    Continue();
    EXPECT_EQ(AllThatTheRulesKnow(), before);
}

// Closed among its crates, or not: after any wave, and after a victory. What the wave has opened is told
// before the crate is taken, and lies in none of these.
TEST_F(ContinuedRun, GoesOnFromTheCratesAsIfNobodyHadLeft) {
    for (bool isVictory : {false, true}) {
        SCOPED_TRACE(isVictory);
        player.emplace(isVictory ? "" : "GREENS", 2);
        player->Game().takesRewards = true;
        player->Prepare();
        GiveMoney();
        const BlueprintData& tower = RunPlayer::FirstBlueprint();
        ASSERT_TRUE(player->Build(tower, player->BestPlaces(tower.GetBuildingData()).front()));
        // Doctrines that grow with each wave tell whether the wave just fought is counted once.
        // Were it counted again or forgotten on the way back, their scale in the account would
        // differ.
        for (const SkillData* one : Database::All<SkillData>()) {
            bool isPerWave = std::ranges::any_of(one->effects, [](auto& effect) {
                return effect->IsScaleEffect() && effect->ScaleEffect()->scaleType == ScaleType::ByWave;
            });
            if (isPerWave && one->availableInBundles) Services::SkillService().GainDoctrine(*one);
        }
        // Brings every unlockable to its goal, so that this wave opens them and the account can
        // show whether they stay open.
        for (auto& [key, entity] : Unlockables()) {
            for (auto& [id, condition] : entity.UnlockableConditionsSD)
                condition->Progression = condition->TargetValue;
        }
        Services::GameRoundService().PutCurrentIndexToLastIndex = isVictory;
        player->Game().SendWave();
        // Both waits are needed. Until the wave has really begun the flag is still false, and the
        // second wait alone would end at once.
        player->WaitUntil([] { return Services::GameRoundService().isWaveInProgress; });
        player->WaitUntil([] { return !Services::GameRoundService().isWaveInProgress; });
        // The hands rest from here on, so that nobody takes a crate before the copy is made.
        player->Game().SetEnabled(false);
        if (isVictory) {
            player->WaitUntil([] { return Views::IsOpen(ViewId::GameOverView); });
            // What is to be called is taken out of the view's data before the view is closed, as
            // the data may not outlast it.
            auto choose = Views::Data<GameOverViewDataIn>(ViewId::GameOverView)->OnGameOverViewClose;
            Views::Close(ViewId::GameOverView);
            choose({WindowCloseType::Continue});
        }
        player->WaitUntil([] { return Views::IsOpen(ViewId::WaveEndView); });
        // From this moment the run goes two ways: here straight on to the next turn, which gives
        // the expected account, and later from the copy, left twice while the crates are open.
        const std::filesystem::path left = Copy();
        player->Game().SetEnabled(true);
        player->WaitForTurn();
        const std::string before = AllThatTheRulesKnow();

        GoBackTo(left);
        std::filesystem::remove_all(left);
        for (bool isClosing : {false, true}) {
            // Set in each turn of the loop, because closing the game makes a new player who knows
            // nothing of it.
            player->Game().takesRewards = true;
            player->WaitUntil([] { return Views::IsOpen(ViewId::WaveEndView); });
            stage.Frames(2);
            Leave(isClosing);
        }
        player->Game().takesRewards = true;
        player->WaitForTurn();
        EXPECT_EQ(AllThatTheRulesKnow(), before);
        stage.Restart();
    }
}

// The land that was dealt is laid again, and what stands on it comes with it.
TEST_F(ContinuedRun, FindsTheSameRuinHoweverSoonHeLeavesAsHisLandIsLaid) {
    player.emplace("GREENS", 2);
    player->WaitForTurn();
    // With the odds at 100 the next land is to bring a ruin. Saved and copied now, every attempt
    // starts from the same deal.
    ProgressSaveComponent::Run().CurrentNeutralOdds = 100;
    Services::ProgressDataService().Save();
    const std::filesystem::path dealt = Copy();
    std::string before;
    // The first attempt waits 99 frames and does not leave at all; its account is the measure for
    // the rest. The others leave after 0 to 10 frames, by closing when the number is even and by
    // the menu when it is odd.
    for (int frames : {99, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10}) {
        SCOPED_TRACE(frames);
        GoBackTo(dealt);
        player->WaitForTurn();
        player->PlaceZone();
        stage.Frames(frames);
        if (!before.empty()) Leave(frames % 2 == 0);
        player->Prepare();
        EXPECT_EQ(EntityManager::Instance()->Buildings().size(), 2u);
        // Written once and kept, since a second account would roll again and differ from the
        // first.
        const std::string all = AllThatTheRulesKnow();
        if (before.empty()) before = all;
        EXPECT_EQ(all, before);
        EXPECT_EQ(stage.errors, std::vector<std::string>());
    }
    std::filesystem::remove_all(dealt);
}

TEST_F(ContinuedRun, IsExactlyTheRunThatWasLeft) {
    std::vector<std::string> names;
    player.emplace("GREENS", 2);
    for (const SkillData* one : Database::All<SkillData>()) {
        if (one->availableInBundles) names.push_back(one->name);
    }
    size_t woken = 0, gained = 0;
    for (int round = 0; round < 14; round++) {
        // In each round the run is left at two moments, as the turn begins and when all is
        // prepared, and each time in both ways.
        for (bool isPrepared : {false, true}) {
            SCOPED_TRACE(fmt::format("round {}, {}", round, isPrepared));
            isPrepared ? player->Prepare() : player->WaitForTurn();
            stage.Frames(2);
            const std::string before = AllThatTheRulesKnow();
            for (bool isClosing : {false, true}) {
                // Loading comes before each comparison, as the account written before it has
                // already rolled. What is compared is always the first account after loading.
                Continue(isClosing);
                stage.Frames(2);
                ASSERT_EQ(AllThatTheRulesKnow(), before) << isClosing;
            }
            Continue();  // the account has rolled for a ruin
        }
        GiveMoney();
        // One more kind of ruin comes with each round and up to twelve more doctrines, so 14
        // rounds have room for 168. Saves are thus tried with little on the board as well as with
        // much.
        if (woken < NeutralsType::Keys.size()) Wake(NeutralsType::Keys[woken++]);
        for (size_t i = 0; i < 12 && gained < names.size(); i++)
            Services::SkillService().GainDoctrine(Database::Get<SkillData>(names[gained++]));
        stage.Frames(2);
        // Even rounds are skipped and odd ones fought, so that both kinds of ending come before a
        // save. The cast is there because both branches must have the same type.
        round % 2 == 0 ? player->SkipWave() : void(player->Fight());
    }
}

}  // namespace
}  // namespace keepfront
