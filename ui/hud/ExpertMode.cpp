/*
 * Runs the challenge display from the key down to the detail. The key is seen only while the run
 * owns challenges, and opens or closes the view; the view builds one sign per challenge and
 * listens for the messages that close it. A tap on a sign comes back to the view as tooltip data,
 * which fills the text below and, by its address, finds the sign to frame and the cost to show.
 */
#include "ui/hud/ExpertMode.h"

#include "game/Services.h"
#include "game/data/player/SkillData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/rewards/SkillService.h"
#include "ui/toolkit/ContentPictures.h"
#include "ui/toolkit/GameViewEvent.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(ExpertModeUI)
COMPONENT(ChallengeCompactUI)
COMPONENT(ExpertModeView)

// -- the key ------------------------------------------------------------------------------------

void ExpertModeUI::OnWake() {
    button->onClick.Add(this, [] { OpenExpertModeView(); });
}

void ExpertModeUI::OnEnable() {
    MessageRelay::Register<GameplayEvent>(this);
    // GameBegin may have passed while this was disabled and unregistered, so the state is read
    // again here.
    Refresh();
}

void ExpertModeUI::OnDisable() { MessageRelay::UnregisterFromAll(this); }

void ExpertModeUI::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameplayEvent::GameBegin) Refresh();
}

void ExpertModeUI::Refresh() {
    ExpertModeGO->SetActive(!Services::SkillService().OwnedExpertSkillDatas.empty());
}

void ExpertModeUI::OpenExpertModeView() {
    ViewManager& views = ViewManager::Instance();
    if (views.IsViewActive(ViewId::ExpertModeView)) {
        views.RemoveView(ViewId::ExpertModeView);
    } else {
        views.AddView(ViewId::ExpertModeView);
    }
}

// -- a challenge --------------------------------------------------------------------------------

void ChallengeCompactUI::Initialize(const SkillData& challenge) {
    cost = challenge.expertCost;
    iconImage->SetSprite(ContentPictures::Of(challenge).Icon());
    // Holds the challenge by reference, so its data must outlive the sign. The texts are looked up
    // whenever the tooltip asks, not stored here.
    tooltipTrigger->getTooltipData = [&challenge] {
        return TooltipData{.title = challenge.skillTitleLocString.Text(),
                           .description = challenge.skillDescriptionLocString.Text()};
    };
    ShowBorder(false);
}

void ChallengeCompactUI::SetTooltipAlternateCallback(std::function<void(const TooltipData&)> callback) {
    tooltipTrigger->tooltipAlternateCallback = std::move(callback);
}

void ChallengeCompactUI::ShowBorder(bool isShown) {
    // A sign may come without a border; then there is nothing to switch.
    if (border) border->SetActive(isShown);
}

// -- all of them --------------------------------------------------------------------------------

// The other panels close before this one listens, or it would close, too.
void ExpertModeView::Initialize(ViewActionComplete onInitializationComplete) {
    MessageRelay::Dispatch(GameViewEvent::HideSpecialViews);
    MessageRelay::Register<GameplayMobileEvent, GameViewEvent>(this);
    const SkillService& skills = Services::SkillService();
    for (const SkillData* challenge : skills.OwnedExpertSkillDatas) {
        auto* item = challengeCompactUIPrefab->Instantiate(&root->GetTransform())->Get<ChallengeCompactUI>();
        item->Initialize(*challenge);
        // The data must travel on by reference, as a copy would have another address and match no
        // sign in SetBorderOnClick.
        item->SetTooltipAlternateCallback([this](const TooltipData& data) { OnTooltipClicked(data); });
        challenges.emplace_back(item);
    }
    expertScoreLabel->SetText(std::to_string(skills.ExpertScore));
    closeButton->onClick.Add(this, [this] { Close(); });
    // Stays hidden until the first tap, as no challenge is chosen yet.
    tooltipVisual->SetActive(false);
    BasicView::Initialize(std::move(onInitializationComplete));
}

void ExpertModeView::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameplayMobileEvent::InteractedWithSomething || message == GameViewEvent::HideSpecialViews)
        Close();
}

void ExpertModeView::OnTooltipClicked(const TooltipData& data) {
    tooltipVisual->SetActive(true);
    titleTooltip->SetText(data.title);
    descriptionTooltip->SetText(data.description);
    SetBorderOnClick(data);
}

// Each sign hands over the very data that it has made for this tap.
void ExpertModeView::SetBorderOnClick(const TooltipData& data) {
    for (auto& challenge : challenges) {
        // Compares addresses, not texts, so of two challenges that read alike only the tapped one
        // gets the border. The same pass takes it off the others.
        challenge->ShowBorder(&challenge->TooltipTrigger().TooltipData == &data);
        if (challenge->BorderShown()) cost->SetText(std::to_string(challenge->Cost()));
    }
}

}  // namespace keepfront
