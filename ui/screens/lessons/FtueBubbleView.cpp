/*
 * Fills one of several prepared bubble layouts with the texts and pictures of a lesson step and
 * shows it alone. The data picks the layout by index, and closing works on the layout picked last:
 * first its text is completed, then the bubble hides, and the window goes after it.
 */
#include "ui/screens/lessons/FtueBubbleView.h"

#include "framework/logging/LoggingExtensions.h"

namespace keepfront {

COMPONENT(FtueBubbleView)

static Sprite* Load(const std::string& name) { return name.empty() ? nullptr : Assets::Load<Sprite>(name); }

void FtueBubbleView::SetViewData(const ViewData<const FtueBubbleData*>& viewData) {
    const FtueBubbleData& data = *viewData.TypedData;
    for (DialogUI* one : bubbles) one->SetActive(false);
    raycastBlocker->SetActive(data.canBeDismiss && data.isBlocking);
    // Cleared before the index is checked, so that after a bad index CloseWindowCoroutine finds no
    // old bubble to act on and closes the window directly.
    currentBubble = nullptr;
    // A negative index would turn into a huge number here, so the one comparison below catches
    // both ends: with three layouts -1 fails just as 3 does.
    auto index = static_cast<size_t>(data.bubbleIndex);
    if (index >= bubbles.size())
        return LogError(*this, "bubbleIndex {} out of scope. Count is {}", data.bubbleIndex, bubbles.size());

    currentBubble = bubbles[index];
    DialogUI& bubble = *currentBubble;
    closeButton = bubble.CloseButton;
    bubble.CloseButton->GetObject().SetActive(data.canBeDismiss);
    bubble.SetIsHero(data.isHero);
    bubble.SetActive(true);
    bubble.SetShouldHideSprite(data.shouldHideSprite);
    bubble.SetPortraitSprite(Load(data.portraitSprite));
    bubble.SetBlueprintSprite(Load(data.blueprintSprite));
    bubble.SetNameLoc(data.nameLocString);
    bubble.SetTitleLoc(data.titleLocString);
    bubble.SetMessageLoc(data.messageLocString);
    bubble.SetContentWidth(data.backgroundContentReduced);
    bubble.SetGradientVisibility(data.gradientVisibility);
}

// The first press completes the text.
Routine FtueBubbleView::CloseWindowCoroutine(BasicWindowCloseType closeType) {
    if (currentBubble && !currentBubble->HasTextAnimationDone()) {
        currentBubble->FinishTextAnimation();
        // The window stays open; the next call finds the text done and goes on to close.
        co_return;
    }
    if (currentBubble) {
        currentBubble->OnClickCloseButton(nullptr);
        while (currentBubble->GetObject().IsSelfActive()) co_await NextFrame{};
    }
    co_await BasicWindow::CloseWindowCoroutine(closeType);
}

}  // namespace keepfront
