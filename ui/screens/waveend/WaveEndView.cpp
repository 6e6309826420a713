#include "ui/screens/waveend/WaveEndView.h"

#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"

namespace keepfront {

COMPONENT(WaveEndView)

void WaveEndView::Initialize(ViewActionComplete onInitializationComplete) {
    presenter = std::make_unique<WaveEndPresenter>(data.OnCardSelected);
    presenter->ShowRecap();
    ShowCards();
    bool isAll = presenter->DisplayGrabAllBundles();
    grabAllBundlesBtn->GetObject().SetActive(isAll);
    reinforcementDescription->SetActive(!isAll);
    reinforcementTitle->SetKey(isAll                          ? "UI.ReinforcementAll"
                               : presenter->IsBoostedBundle() ? "UI.ReinforcementBoosted"
                                                              : "UI.Reinforcement");
    if (isAll) BlockCards();
    if (auto& tell = data.WaveEndSummaryData.OnWaveEndConfirmed) tell();
    BasicView::Initialize(std::move(onInitializationComplete));
}

void WaveEndView::ShowCards() {
    constexpr size_t MOST_AT_FULL_SIZE = 3;
    const std::vector<BundleCard>& cards = presenter->Kit().Cards;
    for (size_t i = 0; i < cards.size(); i++) {
        auto* card = Template::Load("waveend/Crate")
                         ->Instantiate(&bundleContainer->GetTransform())
                         ->Get<BundleCardUI>();
        card->Initialize(cards[i], [this, i] { OnCardPick(i); });
        cardsUI.emplace_back(card);
    }
    if (cards.size() <= MOST_AT_FULL_SIZE) return;
    float scale = static_cast<float>(MOST_AT_FULL_SIZE) / static_cast<float>(cards.size());
    bundleContainer->GetTransform().SetLocalScale({scale, scale, 1});
}

void WaveEndView::OnCardPick(size_t card) {
    BlockCards();
    for (size_t i = 0; i < cardsUI.size(); i++) {
        if (i != card) cardsUI[i]->Get<CanvasGroup>()->SetAlpha(0);
    }
    presenter->OnCardPick(card);
}

void WaveEndView::OnGrabAllBundlesPressed() {
    grabAllBundlesBtn->SetInteractable(false);
    presenter->OnGrabAllBundlesPressed();
}

void WaveEndView::BlockCards() {
    for (const Ref<BundleCardUI>& card : cardsUI) card->BlockButtonInteraction();
}

}  // namespace keepfront
