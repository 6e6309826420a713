/*
 * Looks for a free corner of the screen in each frame, and moves, hides or closes the popup by the
 * answer. FreeCorner judges by the open views and the sounds playing; OnUpdate calls MoveTo only
 * when its answer has changed. Time counts only while the popup has a corner.
 */
#include "ui/screens/runend/AchievementUnlockPopup.h"

#include "engine/core/Time.h"
#include "engine/ui/RectTransform.h"
#include "framework/audio/AudioManager.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(AchievementUnlockPopup)

// Beside the hand, and on the right of the title and of a run's end. Other screens have the player's eyes for
// themselves, and the end of a run his ears.
static std::optional<float> FreeCorner() {
    using enum LayerId;
    constexpr float Left = 0, Right = 1;
    ViewManager& views = ViewManager::Instance();
    auto isOpen = [&](LayerId layer) { return views.GetViewIdOnLayer(layer) != -1; };
    static constexpr LayerId Above[] = {SpecialReward, OverlayHUD, OnBoardMessages, ThreatReport,
                                        Ftues,         Menu,       SubMenu,         Loading};
    const bool isRunEndHeard = IsSounding(AudioID::UI_Victory) || IsSounding(AudioID::UI_Defeat);
    if (isRunEndHeard || views.TopDialog() || std::ranges::any_of(Above, isOpen)) return {};
    if (views.IsViewActive(ViewId::TitleView) || views.IsViewActive(ViewId::GameOverView)) return Right;
    if (views.IsViewActive(ViewId::GameHUD) && !isOpen(FullScreenView)) return Left;
    return {};
}

void AchievementUnlockPopup::OnUpdate() {
    const std::optional<float> free = FreeCorner();
    if (free != corner) MoveTo(free);
    if (!corner) return;
    // Time spent hidden doesn't count: with a timeOut of 5, a popup seen for 2 seconds before a
    // dialog opens has 3 left afterwards.
    seen += Time::RealDelta();
    if (seen >= timeOut) CloseView();
}

void AchievementUnlockPopup::MoveTo(std::optional<float> newCorner) {
    corner = newCorner;
    box->GetObject().SetActive(false);
    if (!corner) return;
    constexpr float Edge = 85, Above = 40, BesideTheHand = 416, BesideTheKeys = 670;
    box->SetAnchors({*corner, 0}, {*corner, 0});
    box->SetPivot({*corner, 0});
    // Anchor and pivot sit on the same edge, and the factor turns the margin inwards: corner 0
    // gives 85, corner 1 gives -85.
    box->SetAnchoredPosition({Edge * (1 - 2 * *corner), Above});
    box->SetSizeDelta({*corner > 0 ? BesideTheKeys : BesideTheHand, box->SizeDelta().y});
    box->GetObject().SetActive(true);
    // Still 0 only at the first showing, so coming back after a wait makes no sound.
    if (seen == 0) PlaySound(AudioID::UI_FeatureUnlock);
}

}  // namespace keepfront
