/*
 * Runs the choice among the crates after a wave. Initialize fills the row from the presenter's kit
 * and sets the texts; Show then brings the crates in and finds out whether they need paging. A
 * pick and the button for all of them take the same path: the container opens, Finish ends the
 * paging and raises onTaken, and the presenter hears of it last. The scroll view's horizontal flag
 * is where the paging state is kept.
 */
#include "ui/screens/waveend/ReinforcementUI.h"

#include "engine/ui/Layout.h"
#include "game/Services.h"
#include "game/data/Database.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/settings/BundleSettingsData.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/FtueManager.h"
#include "game/rewards/RewardPresenter.h"

namespace keepfront {

COMPONENT(ReinforcementUI)

static const std::string& CardTemplate(const BundleKit& kit) {
    using enum BundlePackType;
    const auto& settings = Database::Settings<BundleSettingsData>();
    if (!settings.useNewSetup) return settings.cardTemplate;
    size_t items = kit.GetCardItems();
    return settings.GetBundlePack(items < 2 ? PackOfTwo : items == 3 ? PackOfThree : PackOfFour);
}

// The first level that passes decides, by its first predetermined swarm; null if there is none.
// The test for empty has to come before front().
static const CharacterData* LastFoeAhead() {
    for (const auto& level : Services::EnemySwarmService().ThreatLevels()) {
        if (level->data.IsFinalWave() && level->HasWarning() && level->IsAnnounced() &&
            !level->predeterminedSwarms.empty())
            return &*level->predeterminedSwarms.front()->characterId;
    }
    return nullptr;
}

void ReinforcementUI::Initialize(WaveEndPresenter& wavePresenter) {
    presenter = &wavePresenter;
    const BundleKit& kit = presenter->Kit();
    bundleContainer->Fill(kit, CardTemplate(kit), false, [this](size_t card) { OnCardPick(card); });
    bool isAll = presenter->DisplayGrabAllBundles(), isBoosted = presenter->IsBoostedBundle();
    // The crates are only looked at then. Arrive later switches on their groups, not their
    // buttons, so this block lasts.
    if (isAll) bundleContainer->BlockButtons();
    grabAllBundlesBtn->GetObject().SetActive(isAll);
    // The crate that answers him is chosen now.
    const CharacterData* last = isAll || FtueManager::IsActive() ? nullptr : LastFoeAhead();
    // With a foe ahead the line shows even for a boosted pack. Without one it keeps the text it
    // has, and is hidden if the pack is boosted or all of it is given.
    reinforcementDescription->GetObject().SetActive(last || (!isAll && !isBoosted));
    if (last)
        reinforcementDescription->SetKey(
            "UI.FinalFoeAhead", {last->characterNameLocString.key, last->characterHintLocString.key});
    reinforcementTitle->SetKey(isBoosted ? "UI.ReinforcementBoosted"
                               : isAll   ? "UI.ReinforcementAll"
                                         : "UI.Reinforcement");
    if (FtueManager::IsActive() && !isAll) MakeWayForTheLesson();
    nextButton->onClick.Add(this, [this] { MoveBundleContainer(true); });
    previousButton->onClick.Add(this, [this] { MoveBundleContainer(false); });
    bundleScrollRect->onValueChanged.Add(this, [this](Vector2) { UpdatePaging(); });
}

// Who speaks in it stands above the crates, on the left.
void ReinforcementUI::MakeWayForTheLesson() {
    constexpr float Speaker = 1100;
    for (const Ref<Label>& line : {reinforcementTitle, reinforcementDescription})
        line->GetRectTransform().SetOffsetMin({Speaker, line->GetRectTransform().OffsetMin().y});
}

void ReinforcementUI::Show() {
    bundleContainer->Arrive(bundleContainer->cardsUI.size());
    // The row has its true width only when the active crates are laid out, and IsPaged measures
    // it, so this has to stay between the two.
    Canvas::ForceUpdateCanvases();
    bundleScrollRect->horizontal = IsPaged();
    bundleScrollRect->SetNormalizedPosition({0, 0});
    UpdatePaging();
}

void ReinforcementUI::OnCardPick(size_t card) {
    bundleContainer->Take(card);
    Finish();
    presenter->OnCardPick(card);
}

void ReinforcementUI::OnGrabAllBundlesPressed() {
    bundleContainer->TakeAll();
    Finish();
    presenter->OnGrabAllBundlesPressed();
}

void ReinforcementUI::Finish() {
    grabAllBundlesBtn->GetObject().SetActive(false);
    // UpdatePaging goes by this flag, so clearing it first is what hides both arrows.
    bundleScrollRect->horizontal = false;
    UpdatePaging();
    onTaken();
}

// -- more crates than the screen is wide --------------------------------------------------------

bool ReinforcementUI::IsPaged() const {
    return bundleContainer->GetRectTransform().Size().x > bundleScrollRect->GetRectTransform().Size().x;
}

// By one crate.
void ReinforcementUI::MoveBundleContainer(bool toTheRight) {
    const RectTransform &content = bundleContainer->GetRectTransform(),
                        &view = bundleScrollRect->GetRectTransform();
    float crates = static_cast<float>(bundleContainer->cardsUI.size());
    // Positions 0 to 1 span only what the content is wider than the view: five crates in 3000 with
    // a view of 1800 give 600 / 1200 = 0.5. The arrows show only if the content is wider, so the
    // divisor is above 0.
    float step = content.Size().x / crates / (content.Size().x - view.Size().x);
    float from = bundleScrollRect->NormalizedPosition().x;
    float to = std::clamp(from + (toTheRight ? step : -step), 0.0f, 1.0f);
    // Two slides would both write the position. The new one starts where the row is now: pressed
    // at 0.2, a step of 0.5 leads to 0.7.
    paging.Kill();
    paging = Tween::Value(this, from, to, 0.5f,
                          [this](float x) {
                              bundleScrollRect->SetNormalizedPosition({x, 0});
                          })
                 .Ease(Easing::OutSine)
                 .InRealTime()
                 .Play();
}

void ReinforcementUI::UpdatePaging() {
    constexpr float Edge = 0.01f;
    float x = bundleScrollRect->NormalizedPosition().x;
    bool isPaged = bundleScrollRect->horizontal;
    previousButton->GetObject().SetActive(isPaged);
    nextButton->GetObject().SetActive(isPaged);
    // Within 0.01 of an end counts as the end, so 0.995 already turns off the next arrow.
    previousButton->SetInteractable(x > Edge);
    nextButton->SetInteractable(x < 1 - Edge);
    // Scrolling carries crates across the middle, which decides the side of their tooltips.
    bundleContainer->InitTooltipAnchors();
}

}  // namespace keepfront
