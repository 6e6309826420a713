/*
 * Lets the player take a crate of a special reward, with the blueprint hand put away meanwhile.
 * Initialize needs the view data already set and makes the presenter before the head and the
 * crates, which are read from it. A pick opens the crate and then tells the presenter.
 * TransitionOut stops input at once but leaves the closing itself to Leave, after the animations.
 */
#include "ui/screens/waveend/SpecialRewardView.h"

#include "framework/messaging/MessageRelay.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/BundleSettingsData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/flow/placing/BlueprintHand.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(SpecialRewardView)

void SpecialRewardView::Initialize(ViewActionComplete onInitializationComplete) {
    MessageRelay::Dispatch(GameplayMobileEvent::InteractedWithSomething);  // what is open in the HUD closes
    BoardPeek::ClosePanels();
    // Asked before the hand is switched off: TransitionOut brings it back only if it took input
    // until now.
    interruptsBuilding = !BlueprintHand::Instance()->InputFrozen();
    BlueprintHand::Instance()->SetActive(false);
    presenter = std::make_unique<SpecialRewardPresenter>(data->RewardData, data->OnCardSelected);
    ShowHead();
    bundleContainer->Fill(presenter->Kit(), Database::Settings<BundleSettingsData>().cardTemplate, true,
                          [this](size_t card) { OnCardPick(card); });
    bundleContainer->Arrive(SpecialRewardPresenter::MostCardsShown);
    bundleContainer->InitTooltipAnchors();
    BasicView::Initialize(std::move(onInitializationComplete));
    // An empty pack has no crate that Take could open, so the presenter alone is told.
    if (presenter->Kit().Cards.empty()) presenter->OnCardPick(0);
}

void SpecialRewardView::ShowHead() {
    const SpecialRewardData& reward = presenter->RewardData;
    titleField->SetText(reward.title);
    descriptionField->SetText(reward.staticData->data.bundleSubtitle.Text());
    code->SetActive(!reward.code.empty());
    codeField->SetText(reward.code);
    // Null if the icon names no doctrine; the medal is hidden then and its picture left alone.
    const SkillData* source = Database::Find<SkillData>(reward.icon);
    medal->GetObject().SetActive(source);
    if (!source) return;
    const ContentPictures::Medal& look = ContentPictures::Of(*source);
    icon->SetSprite(look.Icon());
    medal->SetColors(look.light, look.color);
}

void SpecialRewardView::OnCardPick(size_t card) {
    peekUI->SetActive(false);
    bundleContainer->Take(card);
    presenter->OnCardPick(card);
}

void SpecialRewardView::TransitionOut(ViewActionComplete onOutComplete) {
    viewCanvasGroup->SetInteractable(false);
    viewCanvasGroup->SetBlocksRaycasts(false);
    // Back before the contents fly, since blueprints go to the hand.
    if (interruptsBuilding) BlueprintHand::Instance()->SetActive(true);
    Start(Leave(std::move(onOutComplete)));
}

Routine SpecialRewardView::Leave(ViewActionComplete onOutComplete) {
    co_await bundleContainer->Opened();
    peek->FadeTo(0);
    co_await bundleContainer->Unpack();
    // Unpack ends at once if nothing was taken; this wait still leaves the peek time to fade.
    co_await RealSeconds(peek->fadeDuration);
    BasicView::TransitionOut(std::move(onOutComplete));
}

}  // namespace keepfront
