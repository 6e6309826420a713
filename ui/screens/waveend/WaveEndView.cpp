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
    const std::vector<BundleCard>& cards = presenter->Kit().Cards;
    for (size_t i = 0; i < cards.size(); i++) {
        auto* card = Template::Load("waveend/Crate")
                         ->Instantiate(&bundleContainer->GetTransform())
                         ->Get<BundleCardUI>();
        card->Initialize(cards[i], [this, i] { OnCardPick(i); });
        cardsUI.emplace_back(card);
    }
    FitCards();
}

// Crates are as high as what lies in them. A large pack is shown smaller, so that all of it is seen.
void WaveEndView::FitCards() {
    constexpr Vector2 Room{2400, 900}, Card{717, 401}, Rim{-40, 46};  // a crate's width, an item's height
    const BundleKit& kit = presenter->Kit();
    Vector2 size = Card * Vector2(kit.Cards.size(), std::max<size_t>(kit.GetCardItems(), 1)) + Rim;
    bundleContainer->SetSizeDelta(size);
    for (const Ref<BundleCardUI>& card : cardsUI) {
        auto* rect = card->Get<RectTransform>();
        rect->SetSizeDelta({rect->SizeDelta().x, size.y});
    }
    float scale = std::min({1.0f, Room.x / size.x, Room.y / size.y});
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
