#pragma once

#include "engine/core/Repeat.h"
#include "engine/core/TextHash.h"

namespace keepfront {

// The ids of the game's views: each is the hash of its own name. content/views.json says more about them.
class ViewId {
public:
#define VIEW_ID(name) static constexpr int32_t name = TextHash(u"" #name);
    REPEAT(VIEW_ID, GameHUD, ZoneExpansionView, SendWaveView, BuildingView, CharacterSelectionView,
           ContinueSavedGameView, GameOverView, TitleView, WaveEndSummaryView, WaveEndView, SpecialRewardView,
           PersistentGameHUDView, CodexView, PauseMenuView, AchievementsView, CreditsView, DebugView,
           RateThisAppView, SettingsView, OnBoardingView, TooltipView, ExpertModeView, ThreatReportView,
           FTUEPopupView, FtueWave1StepHQView, LoadingView, AchievementUnlockPopup, FeatureUnlockMessageView,
           FeatureUnlockPopupView, ForfeitConfirmView, SellConfirmView, CheatsView, HighscoreView,
           SupportView, QuitConfirmView, ReplaceRunView)
#undef VIEW_ID
};

}  // namespace keepfront
