#pragma once

#include "engine/core/Routine.h"
#include "game/data/ids/CurrencyType.h"
#include "game/rewards/BundleCard.h"
#include "game/rewards/SpecialRewardData.h"

#include <functional>

namespace keepfront {

// A pack from which the player takes a card. All that counts happens here, so a run without a display pays
// the same. A screen shows `Kit` and tells what the player takes; a script does the same without a screen.
class RewardPresenter {
public:
    // Gets the card that was taken, with all currencies paid. Its blueprints and doctrines are still to be
    // given.
    using OnCardSelected = std::function<void(const BundleCard&)>;

    explicit RewardPresenter(OnCardSelected onCardSelected) : onCardSelected(std::move(onCardSelected)) {}
    virtual ~RewardPresenter() { completing.Stop(); }
    RewardPresenter(const RewardPresenter&) = delete;
    RewardPresenter& operator=(const RewardPresenter&) = delete;

    const BundleKit& Kit() const { return kit; }
    bool IsTaken() const { return isTaken; }

    // By its place in the pack. The doctrines of the others may come again.
    virtual void OnCardPick(size_t card);

    // Gives the blueprints of a card, so many copies of each, and then its doctrines, at a pace that can be
    // followed.
    static Routine ShowBlueprintAndDoctrineReward(BundleCard card, int32_t copies);

protected:
    BundleKit kit;

    void Take(const BundleCard& card);

private:
    OnCardSelected onCardSelected;
    bool isTaken = false;
    RoutineHandle completing;

    Routine Complete(BundleCard card, bool hasCurrency);
};

// The reinforcement after a wave.
class WaveEndPresenter final : public RewardPresenter {
public:
    explicit WaveEndPresenter(OnCardSelected onCardSelected);

    static bool IsBoosted(int32_t round);  // a threat is near: the pack after this round is larger
    bool IsBoostedBundle() const { return isBoostedBundle; }
    bool DisplayGrabAllBundles() const { return displayGrabAllBundles; }  // the player takes every card

    // The player sees how the wave went. Without a screen it happens by itself, before a card is taken.
    void ShowRecap();
    void OnCardPick(size_t card) override;
    void OnGrabAllBundlesPressed();

private:
    bool isBoostedBundle = false, displayGrabAllBundles = false, isRecapShown = false;

    void FillStores();
};

// A pack that a game effect offers.
class SpecialRewardPresenter final : public RewardPresenter {
public:
    static constexpr size_t MostCardsShown = 3;

    SpecialRewardPresenter(SpecialRewardData reward, OnCardSelected onCardSelected);

    const SpecialRewardData RewardData;
};

}  // namespace keepfront
