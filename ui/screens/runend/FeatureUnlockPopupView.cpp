/*
 * Goes through a list of unlocked features one card at a time and marks each as read when the
 * player presses on. SetViewData adds to the list, also while the view is open, and must have
 * brought at least one feature before Initialize shows the first card. OnCloseButtonPress moves
 * current on and calls DisplayCard, or closes the view after the last.
 */
#include "ui/screens/runend/FeatureUnlockPopupView.h"

#include "engine/ui/EventSystem.h"
#include "framework/audio/AudioManager.h"
#include "game/Services.h"
#include "game/meta/SettingsDataService.h"
#include "game/meta/unlockables/UnlockablesService.h"

namespace keepfront {

COMPONENT(FeatureUnlockPopupView)

void FeatureUnlockPopupView::SetViewData(const ViewData<FeatureUnlockViewDataIn>& viewData) {
    for (const FeatureUnlockViewData& feature : viewData.TypedData.SavedUnlockedDataList) {
        // Compares whole entries, so a feature delivered twice gets one card. New ones go to the
        // end, which keeps current pointing at the card on the screen.
        if (!std::ranges::count(features, feature)) features.push_back(feature);
    }
}

void FeatureUnlockPopupView::Initialize(ViewActionComplete onInitializationComplete) {
    closeButton->onClick.Add(this, [this] { OnCloseButtonPress(); });
    BasicView::Initialize(std::move(onInitializationComplete));
    DisplayCard();
}

UnlockCardUI& FeatureUnlockPopupView::CardFor(UnlockType type) const {
    switch (type) {
        case UnlockType::Hero:
            return *heroCard;
        case UnlockType::Doctrine:
            return *doctrineCard;
        case UnlockType::Difficulty:
            return *difficultyCard;
        case UnlockType::NeutralBuilding:
            return *neutralBuildingCard;
        case UnlockType::EndlessMode:
            return *featureCard;
        // A type without a case of its own is shown on the building card.
        default:
            return *buildingCard;
    }
}

void FeatureUnlockPopupView::DisplayCard() {
    const FeatureUnlockViewData& feature = features.at(current);
    // All of them, so that the next card comes in also where the last one was of the same kind.
    for (auto& card :
         {heroCard, doctrineCard, buildingCard, neutralBuildingCard, difficultyCard, featureCard})
        card->GetObject().SetActive(false);
    UnlockCardUI& card = CardFor(feature.type);
    card.GetObject().SetActive(true);
    card.Initialize(feature.type, feature.key);

    titleLabel->SetKey(UnlockCardUI::TextKey("Title", feature.type));
    std::string reason = UnlockCardUI::ReasonOf(feature);
    condition->SetActive(!reason.empty());
    conditionLabel->SetText(reason);
    bool isHero = feature.type == UnlockType::Hero;
    closeLabel->SetKey(isHero ? "UI.Welcome" : "UI.Continue");
    if (isHero) {
        // Recorded as soon as the card is shown, whereas MarkAsRead waits for the press.
        Services::SettingsDataService().AddUnlockedHero(feature.key);
        Services::UnlockablesService().KeepHero(feature.key);
    }
    PlaySound(AudioID::UI_FeatureUnlock);
}

// Nobody goes back past what he hasn't seen yet.
bool FeatureUnlockPopupView::Back() {
    // While the button isn't ready for keys the press has no effect, but the answer is true all
    // the same.
    if (EventSystem::IsReadyForKeys(closeButton->GetObject())) OnCloseButtonPress();
    return true;
}

void FeatureUnlockPopupView::OnCloseButtonPress() {
    // Has to come before current moves on, or the next card would be marked unseen.
    Services::UnlockablesService().MarkAsRead(features.at(current).key);
    // The size is read anew at each press, so late arrivals get their turn: with 3 features, 0 and
    // 1 go on and 2 closes.
    if (current + 1 < features.size()) {
        current++;
        EventSystem::Renew(closeButton->GetObject());
        return DisplayCard();
    }
    Close();
}

}  // namespace keepfront
