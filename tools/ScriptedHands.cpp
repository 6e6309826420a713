/*
 * Plays a run in place of a person. Each update first answers the open screens: their data is
 * taken, the view closed and its callback called with a ready answer. Then, while towers can be
 * built, key presses are turned into the same calls that a script can make itself. The zone events
 * keep `preview` up to date, and it links taking a card to moving its building: take a card, wait
 * for `preview`, show it on a tile, then place it. An offer of rewards is held by its presenter
 * until the reward views are gone.
 */
#include "tools/ScriptedHands.h"

#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "game/board/pointer/MouseCollisionManager.h"
#include "game/board/pointer/ZoneBasementCollider.h"
#include "game/data/player/HeroData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/flow/FtueManager.h"
#include "game/flow/RunParts.h"
#include "game/flow/Views.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/flow/placing/BuildingViewData.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/flow/rewards/SpecialRewardContext.h"
#include "game/flow/rewards/WaveEndContext.h"
#include "game/flow/run/GameOverViewData.h"
#include "game/flow/run/RoundPhases.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/RewardPresenter.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

COMPONENT(ScriptedHands)

void ScriptedHands::OnStart() {
    Zones().onBuildingPlacementPhaseBegin.Add(this, [this](BuildingEntity& copy) { preview = &copy; });
    Zones().onBuildingPlacementPhaseEnd.Add(this, [this](BuildingEntity&) { preview = nullptr; });
}

// No context counts as not placing. `Hand`, `Show` for a cell and `Reroll` use the context without
// this test, so ask here before calling them.
bool ScriptedHands::IsPlacingZone() {
    auto* placing = PlaceTheNewZoneContext::Instance();
    return placing && placing->IsWaiting();
}
bool ScriptedHands::IsPreparing() { return Views::IsOpen(ViewId::SendWaveView); }
bool ScriptedHands::IsBuilding() { return IsPreparing() || Round().isWaveInProgress; }

// -- in place of the screens ---------------------------------------------------------------------

// Closes a view whose data has been taken.
template <class T>
static std::optional<T> Close(int32_t view) {
    // The data is moved out before the view closes, so callers can still run its callbacks
    // afterwards, and whatever a callback opens isn't closed by this call. A view without data
    // gives an empty result, which skips its answer.
    T* data = Views::Data<T>(view);
    if (!data) return {};
    std::optional<T> taken(std::move(*data));
    Views::Close(view);
    return taken;
}

// Runs on every update, whether or not a screen is open.
void ScriptedHands::AnswerScreens() {
    if (auto title = Close<BasicWindowDataIn>(ViewId::TitleView)) {
        // A saved hero type gets the answer No, an empty one Yes.
        bool isSaved = !Services::ProgressDataService().ProgressSaveData().HeroType.empty();
        title->OnWindowClose(
            BasicWindowDataOut(isSaved ? BasicWindowCloseType::No : BasicWindowCloseType::Yes));
    }
    if (auto selection = Close<BasicWindowDataIn>(ViewId::CharacterSelectionView)) {
        // Difficulty and hero are set before the callback, so that they are in place when it runs.
        GlobalSettingsData::Instance().SetRunData(difficultyLevel);
        GlobalSettingsData::Instance().SetRunDifficulty(difficultyLevel);
        Round().SetCurrentHeroType(HeroData::ResourceLoad(heroType));
        selection->OnWindowClose(BasicWindowDataOut(BasicWindowCloseType::Yes));
    }
    if (auto message = Close<OnBoardingViewData>(ViewId::OnBoardingView); message && message->OnComplete)
        message->OnComplete();
    if (auto end = Close<GameOverViewDataIn>(ViewId::GameOverView))
        end->OnGameOverViewClose({end->Win ? WindowCloseType::Continue : WindowCloseType::Retry});
    Close<BuildingViewData>(ViewId::BuildingView);  // the rewards wait for it
    // The presenter doubles as the mark that this offer has been answered. It is dropped only when
    // both reward views are closed, and then the next offer can be taken.
    if (!reward) TakeReward();
    if (!Views::IsOpen(ViewId::WaveEndView) && !Views::IsOpen(ViewId::SpecialRewardView)) reward = nullptr;
}

void ScriptedHands::TakeReward() {
    auto* wave = Views::Data<WaveEndViewData>(ViewId::WaveEndView);
    auto* special = Views::Data<SpecialRewardViewData>(ViewId::SpecialRewardView);
    if (!wave && !special) return;
    // A copy, so the callback doesn't depend on the view's data once it is called.
    auto give = wave ? wave->OnCardSelected : special->OnCardSelected;
    if (!takesRewards) return give({});
    if (special) {
        reward = std::make_unique<SpecialRewardPresenter>(special->RewardData, give);
        // Listeners see the offer before `choose` picks from it.
        onOffer(reward->Kit());
        return reward->OnCardPick(choose(reward->Kit()));
    }
    auto presenter = std::make_unique<WaveEndPresenter>(give);
    // The presenter goes to `reward` as its base type, and this reference still reaches the wave's
    // own methods. Moving the pointer leaves the object where it is.
    WaveEndPresenter& kit = *presenter;
    reward = std::move(presenter);
    onOffer(kit.Kit());
    kit.DisplayGrabAllBundles() ? kit.OnGrabAllBundlesPressed() : kit.OnCardPick(choose(kit.Kit()));
}

// -- the player's hands ------------------------------------------------------------------

void ScriptedHands::OnUpdate() {
    AnswerScreens();
    if (IsBuilding()) Command(Get<MouseCollisionManager>()->CurrentHover());
}

void ScriptedHands::Command(const ClickableCollider* pointed) {
    auto key = static_cast<size_t>(Key::Digit1);
    for (auto& [blueprint, card] : Services::BlueprintsService().Blueprints()) {
        // Cards get the digits in the order of the hand: the third answers to 3, and those after
        // the ninth to none. The loop ends with the first hit, so one card at most is taken in an
        // update.
        if (key <= static_cast<size_t>(Key::Digit9) && Input::Pressed(static_cast<Key>(key++)))
            return Take(blueprint);
    }
    if (Input::Pressed(Key::Space)) SendWave();
    // With a building in hand the wave can still be sent, but nothing is upgraded or sold.
    if (preview) return;
    auto* building = pointed ? pointed->GetObject().GetInParents<BuildingEntity>() : nullptr;
    if (!building || !building->isInteractable) return;
    if (Input::Pressed(Key::U)) Upgrade(*building);
    if (Input::Pressed(Key::X)) Sell(*building);
}

PlaceZoneContextData ScriptedHands::Hand() { return *PlaceTheNewZoneContext::Instance()->TypedDataIn; }
void ScriptedHands::Show(ZoneBasement& cell) {
    PlaceTheNewZoneContext::Instance()->OnZoneBasementHoverIn(cell);
}

bool ScriptedHands::Reroll() { return PlaceTheNewZoneContext::Instance()->RerollZone(); }

void ScriptedHands::Take(const BlueprintData* wanted) {
    BlueprintHand& hand = *BlueprintHand::Instance();
    // The old choice is dropped first, so null, or a card that isn't in the hand, leaves nothing
    // selected.
    hand.UnselectTheBlueprint();
    const auto* card = wanted ? Services::BlueprintsService().Blueprints().Find(wanted) : nullptr;
    if (card) hand.SelectBlueprint(**card, false);
}

// As if the player had taken it at its root and dragged it there.
void ScriptedHands::Show(TileBasement& tile) {
    // Does nothing without a building in hand, on a tile that is taken, or where the preview
    // already is.
    if (!preview || tile.entity || tile.entityPreview == preview) return;
    Zones().onBuildingDownCallback(*preview);
    if (preview->rootTileBasement) Zones().onTileBasementHoverInCallback(*preview->rootTileBasement);
    Zones().onTileBasementHoverInCallback(tile);
}

void ScriptedHands::Turn() { MessageRelay::Dispatch(GameplayMobileEvent::OnZoneRotate); }

void ScriptedHands::Place() {
    // A waiting zone goes before a building.
    if (IsPlacingZone()) return MessageRelay::Dispatch(GameplayMobileEvent::OnZoneConfirm);
    Signal<GameplayMobileEvent::OnBuildingConfirm>::Send(Vector3(0));
}

void ScriptedHands::SendWave() {
    if (auto* view = Views::Data<SendWaveViewData>(ViewId::SendWaveView)) view->OnSendWave();
}

void ScriptedHands::Upgrade(BuildingEntity& building) {
    building.UpdateUpgradeData();
    // Goes from the lowest level up, item 0 before item 1, and buys one upgrade a call. If only
    // item 1 of level 1 is unlocked, the call is `BuyUpgrade(1, 1)`; if none is, nothing happens.
    for (int32_t level = 0; level < static_cast<int32_t>(building.upgrades.size()); level++) {
        for (int32_t item : {0, 1}) {
            const BuildingUpgradeItemData* option = building.Option(level, item);
            if (option && option->upgradeState == UpgradeItemState::Unlocked)
                return building.BuyUpgrade(level, item);
        }
    }
}

void ScriptedHands::Sell(BuildingEntity& building) {
    if (building.IsSellable()) building.Sell();
}

}  // namespace keepfront
