/*
 * Checks what a player is offered after a wave and what he gets when he takes it. The fixture
 * opens a board, fixes the seed and the round, and acts as owner of the effects that tests write
 * as short texts. From there tests ask the skill, blueprint and currency services directly, or
 * create a WaveEndPresenter, read the cards of its kit and pick from them. Offering a doctrine
 * uses up one of its copies, so loops that build many packs call Withdraw on each card to return
 * them.
 */
#include "engine/core/Files.h"
#include "game/Services.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/RewardPresenter.h"
#include "game/rewards/SkillService.h"
#include "game/rewards/SpecialRewardService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffect.h"
#include "game/rules/RandomService.h"
#include "tests/game/BoardStage.h"

namespace keepfront {
namespace {

constexpr auto Live = CurrencySpace::Live;

// The stage is declared first, so it exists before the services are fetched and goes away after
// them.
struct Rewards : testing::Test, IGameEffectOwner {
    BoardStage stage;
    SkillService& skills = Services::SkillService();
    BlueprintsService& hand = Services::BlueprintsService();
    CurrenciesService& currencies = Services::CurrenciesService();

    Rewards() {
        RandomService::SetEncodedSeed("GREENS");
        RunningGame::Get().roundIndex = [] { return 1; };
        RunningGame::Get().faction = [] { return std::string("Faction1"); };
        // With both multipliers at 1, amounts are paid as the settings give them until a test
        // changes one.
        currencies.Set(CurrencyType::SupplyMultiplier, 1);
        currencies.Set(CurrencyType::ReconMultiplier, 1);
    }

    std::string GetGameEffectOwnerId() const override { return "Test"; }
    std::shared_ptr<GameEffect> AddEffect(const std::string& text) {
        auto data = std::make_shared<GameEffectData>();
        // The text is turned into a JSON string and read back as effect data, which takes the same
        // short notation as the content files.
        ReadText(WriteText(text), *data);
        auto effect = std::make_shared<GameEffect>(this, nullptr, data);
        AddEffectToTheService(effect);
        return effect;
    }

    static BundleCard CardOf(std::initializer_list<BundleCardItem> items) { return {items}; }
};

TEST_F(Rewards, ARarityThatWeighsNothingIsNeverDrawnAndTheLastOneFillsTheEnd) {
    RaritySettings settings{.maximumRarityWeight = 10, .rarities = {{10, 0}, {0, 0}, {5, 0}}};
    std::map<std::string, int> drawn;
    RarityDraw draw(settings, "BlueprintBonusWeightTier");
    draw.Add("A", 1);
    draw.Add("B", 2);
    draw.Add("C", 3);
    for (int i = 0; i < 1600; i++) drawn[draw.Draw()]++;
    EXPECT_EQ(drawn.size(), 2u);
    // The weights 10, 0 and 5 add up to 15, and the range 0 to 15 has 16 outcomes because both
    // ends count. A gets ten of them and C the last six, so C is expected in 1600 x 6 / 16 = 600
    // draws.
    EXPECT_NEAR(drawn["C"], 600, 90);

    RarityDraw none(settings, "BlueprintBonusWeightTier");
    none.Add("B", 2);
    // When nothing has any weight, the draw gives an empty name.
    EXPECT_EQ(none.Draw(), "");
    // The text given to the draw and the rarity together name the currency that adds weight:
    // rarity 2 reads Tier2. It lifts B from 0, so B can now be drawn.
    currencies.Set(CurrencyType::BlueprintBonusWeightTier2, 2.7f);
    none.Add("B", 2);
    EXPECT_EQ(none.Draw(), "B");
}

TEST_F(Rewards, OnlyTheLessonsOfferNothingAgainstAircraftAndNoTech) {
    for (int32_t level : {0, 1}) {
        GlobalSettingsData::Instance().difficultyLevel = level;
        // At level 0 this blueprint must not turn up once in 300 draws, while at level 1 a single
        // one is enough.
        int skyrockets = 0;
        for (int i = 0; i < 300; i++)
            skyrockets += BlueprintsService::GetRandomBlueprintData()->name == "BPCB07";
        EXPECT_EQ(skyrockets > 0, level > 0);
        for (const char* id : {"D1_07", "ND14"}) {
            const SkillData& tech = SkillData::ResourceLoad(id);
            EXPECT_EQ(skills.IsAvailableInBundle(tech, tech.skillType), level > 0) << id;
        }
    }
}

TEST_F(Rewards, ADoctrineIsOfferedNoMoreThanItsCopies) {
    const SkillData& rare = SkillData::ResourceLoad("D3_01");
    ASSERT_EQ(rare.copyAllowed, 1);
    EXPECT_TRUE(skills.IsDoctrineLeft(rare));
    // An offer already counts as a copy. With one copy allowed nothing is left, until the offer is
    // taken back.
    skills.AddProposedDoctrine(&rare);
    EXPECT_FALSE(skills.IsDoctrineLeft(rare));
    skills.RemoveProposedDoctrine(&rare);
    EXPECT_TRUE(skills.IsDoctrineLeft(rare));

    skills.AddProposedDoctrine(&rare);
    // Gaining the offered doctrine turns the offer into possession, so the copy remains used. Its
    // name also goes into the saved progress.
    skills.GainDoctrine(rare);
    EXPECT_TRUE(RunningGame::Get().ownsDoctrine("D3_01"));
    EXPECT_FALSE(skills.IsDoctrineLeft(rare));
    EXPECT_EQ(Services::ProgressDataService().ProgressSaveData().Skills, std::vector<std::string>{"D3_01"});

    skills.OwnedExpertSkillDatas = {&SkillData::ResourceLoad("FM01")};
    // With true the copy becomes available again while the expert skills stay; with false those
    // are dropped too.
    skills.CleanUp(true);
    EXPECT_TRUE(skills.IsDoctrineLeft(rare));
    EXPECT_EQ(skills.ExpeditionDoctrines().size(), 1u);
    EXPECT_EQ(skills.OwnedExpertSkillDatas.size(), 1u);
    skills.CleanUp(false);
    EXPECT_TRUE(skills.OwnedExpertSkillDatas.empty());
}

// Whoever writes one compiles nothing.
TEST(Doctrines, AreOfferedAsSoonAsTheyAreWritten) {
    BoardStage stage;
    const std::filesystem::path content = stage.folder / "content";
    // The new doctrines are written into a copy of the content, which leaves the real folder as it
    // was.
    std::filesystem::copy(Folders::Content(), content, std::filesystem::copy_options::recursive);
    WriteFile(content / "skills/new.json", R"({
        "D1_44": {"rarityIndex": 1, "effects": ["all: dmg+5%"]},
        "TBCB22D1": {"rarityIndex": 1, "effects": ["CB01: dmg+5%"], "buildingDoctrineDatas": [{"towersType": "CB01"}]}})");
    stage.Reopen(content);
    RunningGame::Get().roundIndex = [] { return 10; };  // each rarity has some weight by then
    RunningGame::Get().isSkillUnlocked = [](auto&) { return true; };
    std::set<std::string> drawn;
    // Fetched after the reopening, so that it works with the new content.
    SkillService& skills = Services::SkillService();
    // Each draw uses up a copy, which is what ends this loop. Drawing until nothing is left makes
    // the result independent of luck.
    while (skills.IsDoctrinesAvailableInBundle(SkillType::Regular))
        drawn.insert(skills.GetRandomDoctrineData(SkillType::Regular)->name);
    EXPECT_TRUE(drawn.contains("D1_44") && drawn.contains("TBCB22D1"));
}

TEST_F(Rewards, ForcedDoctrinesComeFirstAndWithoutADraw) {
    DoctrineSettingsData& settings = GlobalSettingsData::Instance().doctrineSettings;
    settings.forcedOrder = {"ND01", "D1_02", "D1_01"};
    // The list was changed in place, so the settings are told about it by hand.
    settings.onForcedOrderChange();
    int32_t before = RandomService::CurrentSeeds().At(RandomType::Bundle);
    // Each type takes the next forced name of its own kind: ND01 stands first but is passed over
    // here and waits for the negative draw.
    EXPECT_EQ(skills.GetRandomDoctrineData(SkillType::Regular)->name, "D1_02");
    EXPECT_EQ(skills.GetRandomDoctrineData(SkillType::Regular)->name, "D1_01");
    EXPECT_EQ(skills.GetRandomDoctrineData(SkillType::Negative)->name, "ND01");
    // The state of the stream is unchanged, so no random number was used for the three forced
    // doctrines.
    EXPECT_EQ(RandomService::CurrentSeeds().At(RandomType::Bundle), before);

    auto forced = std::make_shared<GameEffectData>();
    forced->gameEffectType = GameEffectType::SetForcedDoctrines;
    forced->gameEffectTarget = GameEffectTarget::Player;
    forced->doctrineEffects = {{.doctrines = {"D2_01", "D2_02"}}};
    AddEffectToTheService(std::make_shared<GameEffect>(this, nullptr, forced));
    for (const char* wanted : {"D2_01", "D2_02"}) {
        settings.ClearLocalValues();  // as before each offer
        // Clearing the local values between offers must not start the forced list again: the
        // second offer gives D2_02.
        EXPECT_EQ(skills.GetRandomDoctrineData(SkillType::Regular)->name, wanted);
    }
}

TEST_F(Rewards, CardsAreStackedAndPricedByEffects) {
    hand.AddBlueprint("BPCB01");
    hand.AddBlueprint("BPCB02");
    hand.AddBlueprint("BPCB01");
    // Three cards of two kinds make two entries, and the first entry counts two copies.
    ASSERT_EQ(hand.Blueprints().size(), 2u);
    EXPECT_EQ(hand.GetOwnedBlueprintCount({"BPCB01"}), 2);
    BlueprintCard& card = *hand.Blueprints().begin()->second;
    BlueprintCard& other = *std::prev(hand.Blueprints().end())->second;
    auto price = static_cast<int32_t>(card.data.cost), otherPrice = other.Cost();
    EXPECT_EQ(card.Cost(), price);

    auto cheaper = AddEffect("CB01: price-50%");
    // Half a unit is rounded up: a price of 75 becomes 38. The effect names CB01, so the other
    // card keeps its price.
    EXPECT_EQ(card.Cost(), (price + 1) / 2);
    EXPECT_EQ(other.Cost(), otherPrice);
    // Being short by 0.1 is enough to refuse, as the fraction is not rounded in the player's
    // favour.
    currencies.Set(CurrencyType::Supply, static_cast<float>(card.Cost()) - 0.1f);
    EXPECT_FALSE(card.IsAffordable());
    currencies.Set(CurrencyType::Supply, static_cast<float>(card.Cost()));
    EXPECT_TRUE(card.IsAffordable());
    RemoveEffectToTheService(*cheaper);
    EXPECT_EQ(card.Cost(), price);

    // The result tells whether copies remain. The first use leaves one of two and gives true; the
    // second uses the last, gives false and takes the card out of the hand.
    EXPECT_TRUE(hand.UseBlueprint(card));
    EXPECT_FALSE(hand.UseBlueprint(card));
    EXPECT_EQ(hand.Blueprints().size(), 1u);

    AddEffect("give(CB03)");
    EXPECT_EQ(hand.GetOwnedBlueprintCount({"BPCB03"}), 1);
    RunningGame::Get().isLoading = [] { return true; };
    AddEffect("give(CB03)");
    EXPECT_EQ(hand.GetOwnedBlueprintCount({"BPCB03"}), 1) << "a saved run has its gains already";
}

TEST_F(Rewards, TwoCardsOfAPackNeverHoldTheSame) {
    BundleCardItem supply{.quantity = 60},
        recon{.rewardType = BundleRewardType::Reconnaissance, .quantity = 6};
    // Order does not matter: each item of the first card is looked up in the second, and the hits
    // are divided by the larger number of items. One hit out of two gives 0.5. The comparison has
    // a direction, since two supplies both find the single supply of the other card.
    EXPECT_EQ(CardOf({supply, recon}).CompareItems(CardOf({recon, supply})), 1);
    EXPECT_EQ(CardOf({supply}).CompareItems(CardOf({supply, recon})), 0.5f);
    EXPECT_EQ(CardOf({supply, supply}).CompareItems(CardOf({supply, recon})), 1);

    for (int i = 0; i < 50; i++) {
        WaveEndPresenter reward(nullptr);
        ASSERT_EQ(reward.Kit().Cards.size(), 3u);
        for (size_t a = 0; a < 3; a++) {
            EXPECT_EQ(reward.Kit().Cards[a].items.size(), 2u);
            // Compares each pair of cards once.
            for (size_t b = 0; b < a; b++)
                EXPECT_LT(reward.Kit().Cards[a].CompareItems(reward.Kit().Cards[b]), 1);
        }
        for (const BundleCard& card : reward.Kit().Cards) card.Withdraw();
    }
    // After fifty packs each doctrine must be as available as at the start, which fails if a pack
    // kept a copy. Those that allow no copies are never left.
    for (const SkillData* skill : Database::All<SkillData>())
        EXPECT_EQ(skills.IsDoctrineLeft(*skill), skill->copyAllowed > 0)
            << skill->name << " was lost in a pack";
}

// A newcomer has one tower for each of them.
TEST_F(Rewards, WhoIsWarnedFindsWhatHeIsToldToKeepUnlessHeHoldsIt) {
    GlobalSettingsData::Instance().difficultyLevel = 1;
    RunningGame::Get().isBuildingUnlocked = [](auto& id) {
        return std::set<std::string>{"CB01", "CB03", "CB04", "CB06", "CB07", "CB10"}.contains(id);
    };
    // True if the card turns up in each of 30 packs. Withdraw returns the reserved copies but
    // leaves the items on the card, so they can still be read after it.
    auto isOfferedEachTime = [](const std::string& card) {
        auto isMeant = [&](auto& item) { return item.blueprintData && item.blueprintData->name == card; };
        int packs = 0;
        for (int i = 0; i < 30; i++) {
            WaveEndPresenter reward(nullptr);
            bool isOffered = false;
            for (const BundleCard& crate : reward.Kit().Cards) {
                crate.Withdraw();
                isOffered |= std::ranges::any_of(crate.items, isMeant);
            }
            packs += isOffered;
        }
        return packs == 30;
    };
    for (auto [foe, card] :
         {std::pair("F04", "BPCB03"), {"F05", "BPCB06"}, {"F06", "BPCB07"}, {"F08", "BPCB10"}}) {
        // Without a warning the card is left to chance and misses at least one pack.
        EXPECT_FALSE(isOfferedEachTime(card)) << card;
        RunningGame::Get().announcedFoes = [foe = foe] {
            OrderedSet<const CharacterData*> foes;
            foes.Add(&CharacterData::ResourceLoadEnemy(foe));
            return foes;
        };
        EXPECT_TRUE(isOfferedEachTime(card)) << card;
        hand.AddBlueprint(card);
        // Once the card is in the hand the promise ends. Hand and warning are then cleared, so the
        // next foe starts from the same state.
        EXPECT_FALSE(isOfferedEachTime(card)) << card;
        hand.Clear();
        RunningGame::Get().announcedFoes = [] { return OrderedSet<const CharacterData*>(); };
    }
}

TEST_F(Rewards, EffectsEnlargeTheNextPack) {
    ReinforcementData& pack = ReinforcementData::Instance();
    auto more = AddEffect("cards+1");
    EXPECT_EQ(pack.NbCardDisplay(), 4);
    RemoveEffectToTheService(*more);
    EXPECT_EQ(pack.NbCardDisplay(), 3);
    auto copies = AddEffect("copies+1");
    RemoveEffectToTheService(*copies);
    // Unlike the number of cards, the number of copies keeps its value after the effect has gone,
    // until the local values are cleared.
    EXPECT_EQ(pack.NbBlueprintRewardPerItemPerItem(), 2) << "the cards of this pack are still to be given";
    pack.ClearLocalValues();
    EXPECT_EQ(pack.NbBlueprintRewardPerItemPerItem(), 1);
    AddEffect("cards-9");
    // Three cards less nine would be -6, but at least one card is shown.
    EXPECT_EQ(pack.NbCardDisplay(), 1);
    AddEffect("rewards(Doctrine)-9999");
    EXPECT_EQ(pack.GetAKit().Cards.size(), 1u);
}

TEST_F(Rewards, TheWaveEndPaysWhatIsTakenAndOffersTheRestAgain) {
    std::vector<BundleCard> taken;
    RunningGame::Get().isWaveAThreat = [](int32_t wave) { return wave == 3; };
    {
        WaveEndPresenter reward([&](auto& card) { taken.push_back(card); });
        EXPECT_TRUE(reward.IsBoostedBundle());
        EXPECT_EQ(reward.Kit().Cards.size(), 4u);
        EXPECT_EQ(reward.Kit().GetCardItems(), 3u);
        // The first pick counts and the second is ignored. The callback comes after a delay, so
        // the stage runs on before the result is read.
        reward.OnCardPick(1);
        reward.OnCardPick(0);
        stage.Run(1.2f);
        ASSERT_EQ(taken.size(), 1u);
    }
    EXPECT_EQ(ReinforcementData::Instance().NbCardDisplay(), 3) << "the larger pack is for once";

    // With the round at 1, a threat in wave 3 made the pack larger, while one in wave 1 means that
    // the whole pack is taken together.
    RunningGame::Get().isWaveAThreat = [](int32_t wave) { return wave == 1; };
    currencies.Set(CurrencyType::SupplyMultiplier, 1.33f);
    currencies.Set(CurrencyType::ReconMultiplier, 1.25f);
    currencies.Set(CurrencyType::Supply, 0);
    currencies.Set(CurrencyType::Reconnaissance, 0);
    WaveEndPresenter reward([&](auto& card) { taken.push_back(card); });
    reward.OnCardPick(0);
    EXPECT_FALSE(reward.IsTaken()) << "the whole pack is taken or nothing";
    reward.OnGrabAllBundlesPressed();
    stage.Run(1.2f);
    ASSERT_EQ(taken.size(), 2u);
    // Three cards with two items each arrive as one card of six.
    EXPECT_EQ(taken.back().items.size(), 6u);
    int32_t supply = 0, recon = 0;
    for (auto& item : taken.back().items) {
        if (item.rewardType == BundleRewardType::Supply) supply += item.quantity;
        if (item.rewardType == BundleRewardType::Reconnaissance) recon += item.quantity;
    }
    // The purse started at 0, so it must equal the sum of the quantities. They already include the
    // multipliers, and multiplying again when paying would break this.
    EXPECT_EQ(currencies.Get(Live, CurrencyType::Supply), supply) << "what a crate tells, it pays";
    EXPECT_EQ(currencies.Get(Live, CurrencyType::Reconnaissance), recon);
}

// 7.5 are 8, on the card and in the purse.
TEST_F(Rewards, DoctrinesFillTheCratesWithWholeAmounts) {
    currencies.Set(CurrencyType::ReconMultiplier, 1.25f);
    // The large bonus makes this reward all but certain, so the check below has something to look
    // at.
    AddEffect("rewards(Reconnaissance)+9999");
    WaveEndPresenter reward(nullptr);
    for (const BundleCard& card : reward.Kit().Cards) {
        for (const BundleCardItem& item : card.items) {
            if (item.rewardType != BundleRewardType::Reconnaissance) continue;
            // A single share of 7.5 is rounded to 8, but two shares make 15 and not 16: the
            // rounding comes after they are put together.
            EXPECT_TRUE(item.quantity == 8 || item.quantity == 15) << item.quantity;
        }
    }
}

TEST_F(Rewards, WhatOneCannotRefuseOnlyHelps) {
    AddEffect("rewards(NegativeSkill)+20");
    for (bool takesAll : {false, true}) {
        // Runs the same packs twice: first with a free choice, where harmful skills may appear,
        // then with a threat in the current wave, where the whole pack has to be taken and none
        // may appear.
        RunningGame::Get().isWaveAThreat = [=](int32_t wave) { return takesAll && wave == 1; };
        int32_t costly = 0;
        for (int i = 0; i < 60; i++) {
            WaveEndPresenter reward(nullptr);
            EXPECT_EQ(reward.DisplayGrabAllBundles(), takesAll);
            EXPECT_EQ(reward.Kit().Cards.size(), 3u);
            for (const BundleCard& card : reward.Kit().Cards) {
                for (const BundleCardItem& item : card.items)
                    costly += item.rewardType == BundleRewardType::NegativeSkill;
                // Without this the doctrines would run out over the 60 packs and change what can
                // be offered.
                card.Withdraw();
            }
        }
        EXPECT_EQ(costly == 0, takesAll);
    }
}

TEST_F(Rewards, ACardGivesItsBlueprintsAndThenItsDoctrines) {
    BundleCard card = CardOf(
        {{.rewardType = BundleRewardType::HelpSkill, .skillData = &SkillData::ResourceLoad("FH01")},
         {.rewardType = BundleRewardType::Blueprint, .blueprintData = BlueprintData::ResourceLoad("BPCB04")},
         {.rewardType = BundleRewardType::Doctrine, .skillData = &SkillData::ResourceLoad("D1_01")}});
    stage.Wait(RewardPresenter::ShowBlueprintAndDoctrineReward(card, 2));
    // The 2 is the number of copies given for a blueprint, so one item on the card adds two to the
    // hand.
    EXPECT_EQ(hand.GetOwnedBlueprintCount({"BPCB04"}), 2);
    ASSERT_EQ(skills.OwnedDoctrines().size(), 2u);
    // The regular doctrine is gained ahead of the help skill, although the card lists it last.
    EXPECT_EQ(skills.OwnedDoctrines()[0]->data.name, "D1_01");
}

TEST_F(Rewards, SpecialRewardsWaitInLineAndAreDroppedWithTheRun) {
    SpecialRewardService& rewards = Services::SpecialRewardService();
    std::vector<std::string> shown;
    // Replaces the display with one that notes the name and stays for a second, so the test can
    // see when the next reward gets its turn.
    rewards.ShowReward = [&](const SpecialRewardData& reward) -> Routine {
        shown.push_back(reward.staticData->data.name);
        co_await Seconds(1);
    };
    AddEffect("pick(Help)");
    AddEffect("pick(Doctrines)");
    AddEffect("pick(Help)");
    stage.Run(1.1f);
    // Three rewards are queued, and after 1.1 seconds the second has not begun, so a short pause
    // follows the first. It appears within the next half second.
    EXPECT_EQ(shown, std::vector<std::string>{"Help"});
    stage.Run(0.5f);
    EXPECT_EQ(shown.size(), 2u);
    // Cancelled while the second is on display, so the third, "Help", is never shown. The queue
    // still works afterwards: the reward added next appears as the third name.
    rewards.CancelProcessRewards();
    AddEffect("pick(Doctrines)");
    stage.Run(3);
    EXPECT_EQ(shown, (std::vector<std::string>{"Help", "Doctrines", "Doctrines"}));
}

}  // namespace
}  // namespace keepfront
