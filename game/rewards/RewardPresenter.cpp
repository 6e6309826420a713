/*
 * Takes the player from a drawn pack to a paid reward. The presenters for wave ends and special
 * rewards draw their kit when constructed, after they have cleared the local values. A pick
 * withdraws the other cards, and Take pays the money at once and tells the owner through a
 * routine. Blueprints and skills are not paid by Take but handed out by
 * ShowBlueprintAndDoctrineReward.
 */
#include "game/rewards/RewardPresenter.h"

#include "game/Services.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunOrders.h"
#include "game/data/signals/RunningGame.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"

namespace keepfront {

static CurrenciesService& Currencies() { return Services::CurrenciesService(); }

static std::optional<CurrencyType> CurrencyOf(BundleRewardType reward) {
    switch (reward) {
        case BundleRewardType::Supply:
            return CurrencyType::Supply;
        case BundleRewardType::Reconnaissance:
            return CurrencyType::Reconnaissance;
        case BundleRewardType::Tech:
            return CurrencyType::Tech;
        default:
            return {};
    }
}

void RewardPresenter::OnCardPick(size_t card) {
    // A second click, perhaps during the pause in Complete, must not pay again.
    if (isTaken) return;
    // An empty card is taken here, so that the owner is still told and can go on.
    if (kit.Cards.empty()) return Take({});  // there is nothing to choose
    if (card >= kit.Cards.size()) return;
    for (size_t i = kit.Cards.size(); i-- > 0;) {
        // The doctrines on the cards left behind may turn up in later packs. Those on the chosen
        // card stay proposed.
        if (i != card) kit.Cards[i].Withdraw();
    }
    Take(kit.Cards[card]);
}

void RewardPresenter::Take(const BundleCard& card) {
    isTaken = true;
    // Sums up each currency for the display, so supplies of 30 and 20 on one card show as a single
    // gain of 50.
    OrderedMap<CurrencyType, float> shown{
        {CurrencyType::Supply, 0}, {CurrencyType::Reconnaissance, 0}, {CurrencyType::Tech, 0}};
    bool hasCurrency = false;
    for (const BundleCardItem& item : card.items) {
        auto currency = CurrencyOf(item.rewardType);
        if (!currency) continue;
        hasCurrency = true;
        auto amount = static_cast<float>(item.quantity);
        // The real balance changes at once, and only the display takes its time. Ending the
        // presenter early costs the player no money.
        Currencies().Add(CurrencySpace::Live, *currency, amount);
        shown[*currency] += amount;
    }
    for (auto& [currency, amount] : shown) {
        if (amount != 0) Currencies().VisuallyAdd(currency, amount, 0, 1);
    }
    completing = Routines::Prepare(Complete(card, hasCurrency));  // whoever is told may end this presenter
    Routines::Run(RoutineHandle(completing));
}

// The player sees his money grow before the screen goes.
Routine RewardPresenter::Complete(BundleCard card, bool hasCurrency) {
    if (hasCurrency) co_await Seconds(1);
    // The callback is moved out first, so it is called once at most and stays alive even if the
    // call ends this presenter. The card is the routine's own copy for the same reason.
    if (auto tell = std::exchange(onCardSelected, nullptr)) tell(card);
}

// -- what lies on a card beside money --------------------------------------------------------------

Routine RewardPresenter::ShowBlueprintAndDoctrineReward(BundleCard card, int32_t copies) {
    constexpr float DelayBeforeEachKind = 0.25f, DELAY_BETWEEN_EACH_BLUEPRINT = 0.05f;
    bool isFirst = true;
    for (const BundleCardItem& item : card.items) {
        if (!item.blueprintData) continue;
        // Waits only before the first item of a kind, so a kind that is not on the card costs no
        // time. Two blueprints with three copies each take 0.25 + 6 * 0.05 = 0.55 seconds.
        if (std::exchange(isFirst, false)) co_await Seconds(DelayBeforeEachKind);
        for (int32_t i = 0; i < copies; i++) {
            Services::BlueprintsService().AddBlueprint(*item.blueprintData);
            co_await Seconds(DELAY_BETWEEN_EACH_BLUEPRINT);
        }
    }
    for (auto type :
         {BundleRewardType::Doctrine, BundleRewardType::NegativeSkill, BundleRewardType::HelpSkill}) {
        // Set anew for each type, so that doctrines, negative skills and helps come as separate
        // groups.
        isFirst = true;
        for (const BundleCardItem& item : card.items) {
            if (item.rewardType != type || !item.skillData) continue;
            if (std::exchange(isFirst, false)) co_await Seconds(DelayBeforeEachKind);
            Services::SkillService().GainDoctrine(*item.skillData);
        }
    }
    co_await Seconds(DelayBeforeEachKind);
}

// -- the reinforcement -----------------------------------------------------------------------------

bool WaveEndPresenter::IsBoosted(int32_t round) {
    const auto& settings = GlobalSettingsData::Instance().generalSettings;
    // With the two settings at 1 and 2, round 7 is boosted when wave 10 is a threat.
    return RunningGame::Get().isWaveAThreat(round + settings.nbOfWaveToGetBoostedBeforeWarning +
                                            settings.nbOfWaveWarningBeforeNewThreatArrive);
}

// The order of these steps decides what is drawn.
WaveEndPresenter::WaveEndPresenter(OnCardSelected onCardSelected)
    : RewardPresenter(std::move(onCardSelected)) {
    const RunningGame& game = RunningGame::Get();
    GlobalSettingsData& settings = GlobalSettingsData::Instance();
    int32_t round = game.roundIndex();
    isBoostedBundle = IsBoosted(round);
    displayGrabAllBundles = game.isWaveAThreat(round);

    Skill boost(SkillData::ResourceLoad("WaveEndBundleBoosted"));
    // The boost must be in force before the local values are cleared, as they take up the effects
    // in force when they are next built.
    if (isBoostedBundle) boost.ApplyEffects();
    ReinforcementData& pack = ReinforcementData::Instance();
    settings.doctrineSettings.ClearLocalValues();
    pack.ClearLocalValues();
    // Has to be set before GetAKit, because ValidateCards reads it during the draw.
    pack.ExcludeDoctrinesForGrabAllFeature(displayGrabAllBundles);
    kit = pack.GetAKit();
    // Works on the finished kit, so it has to follow the draw.
    FillStores();
    RunOrders::ScoreWave();
    // Reverted only after the draw, so the boost counts for this pack and doesn't linger into the
    // next.
    boost.RevertEffects();
}

// Doctrines may put more into each crate. What lies in it is what it pays.
void WaveEndPresenter::FillStores() {
    for (auto [reward, multiplier] : {std::pair(BundleRewardType::Supply, CurrencyType::SupplyMultiplier),
                                      {BundleRewardType::Reconnaissance, CurrencyType::ReconMultiplier}}) {
        const float factor = Currencies().Get(CurrencySpace::Live, multiplier);
        for (BundleCard& card : kit.Cards) {
            for (BundleCardItem& item : card.items) {
                // The product replaces the quantity, so 30 at a factor of 1.5 becomes 45 for
                // display and payment alike. A second run on the same kit would multiply again.
                if (item.rewardType == reward)
                    item.quantity = RoundToInt(factor * static_cast<float>(item.quantity));
            }
        }
    }
}

void WaveEndPresenter::ShowRecap() {
    // Both ways of taking a reward come through here, and the recap appears only the first time.
    if (std::exchange(isRecapShown, true)) return;
    int32_t cycle = GlobalSettingsData::Instance().generalSettings.nbOfWaveToCheckUnlocks;
    // A cycle of 0 turns the check off and also avoids a division by zero. With a cycle of 5 it
    // comes in rounds 5, 10 and so on.
    if (cycle > 0 && RunningGame::Get().roundIndex() % cycle == 0) RunOrders::DisplayUnlockedFeatures();
}

void WaveEndPresenter::OnCardPick(size_t card) {
    // When everything is to be grabbed, single picks are ignored. An empty kit passes, as the base
    // class then ends the choice.
    if (displayGrabAllBundles && !kit.Cards.empty()) return;
    ShowRecap();
    RewardPresenter::OnCardPick(card);
}

void WaveEndPresenter::OnGrabAllBundlesPressed() {
    // Take has no guard of its own, so the test made in OnCardPick is needed here too.
    if (!displayGrabAllBundles || IsTaken()) return;
    ShowRecap();
    BundleCard all;
    // All cards become one, and Take adds up their money. Nothing is withdrawn, since the player
    // gets it all.
    for (size_t i = kit.Cards.size(); i-- > 0;)
        all.items.insert(all.items.end(), kit.Cards[i].items.begin(), kit.Cards[i].items.end());
    Take(all);
}

// -- other packs -------------------------------------------------------------------------------------

SpecialRewardPresenter::SpecialRewardPresenter(SpecialRewardData reward, OnCardSelected onCardSelected)
    : RewardPresenter(std::move(onCardSelected)), RewardData(std::move(reward)) {
    GlobalSettingsData::Instance().doctrineSettings.ClearLocalValues();
    // The pack object is shared between rewards of the same id, so values left from an earlier one
    // must go before the draw.
    RewardData.staticData->ClearLocalValues();
    kit = RewardData.staticData->GetAKit();
}

}  // namespace keepfront
