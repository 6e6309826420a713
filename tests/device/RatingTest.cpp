/*
 * Tests when the game asks for a rating and what follows the player's answer. The first test
 * reports runs directly through the signals and services, and the second plays the last wave and
 * walks through the views to the title.
 */
#include "device/rating/RateThisAppService.h"
#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunReports.h"
#include "game/flow/GameRoundService.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"

#include <gmock/gmock.h>

namespace keepfront {
namespace {

using Player = FingerPlayer;

struct ClosedStore final : ReviewManager {
    Routine RequestReviewFlow(std::string& error) override {
        // A text in error is how a failed request is told, and it must turn up in the log.
        error = "Closed";
        return {};
    }
    Routine LaunchReviewFlow(std::string&) override { return {}; }
};

TEST(Rating, IsAskedForAtTheTitleAfterEachSecondVictory) {
    Stage stage;
    StartAfterLessons();
    Player::WaitFor("TitleView");
    Player::Wait(1);
    Services::UnlockablesService().UpdateVictoryCount(1);  // the lessons
    RateThisAppService& service = Services::RateThisAppService();
    auto isAskedAfter = [&](int32_t victories) {
        // Follows the end of a run: it is reported as left, the victories are counted, and only
        // then is the service asked whether a popup is pending.
        RunReports::Instance().onRunLeft(victories > 0);
        Services::UnlockablesService().UpdateVictoryCount(victories);
        if (service.PopupIsPending()) GameplayUnlockMessages::RatingIsDue();
        Player::Wait(1);
        return Player::Find("RateThisAppView") != nullptr;
    };
    EXPECT_FALSE(isAskedAfter(1));
    EXPECT_TRUE(service.PopupIsPending());
    EXPECT_FALSE(isAskedAfter(0));
    EXPECT_FALSE(service.PopupIsPending()) << "a loss came between";

    // Closing the popup doesn't count as shown: PopupShownTimes stays 0 and rises only with Yes.
    EXPECT_TRUE(isAskedAfter(1));
    Player::Press("RateThisAppView/Window/Keys/Close");
    Player::Wait(0.5f);
    EXPECT_FALSE(Player::Find("RateThisAppView"));
    EXPECT_EQ(service.PopupShownTimes(), 0);
    EXPECT_TRUE(stage.errors.empty());

    // The failing store is set at the end of the first round. So times = 1 expects 0 errors, and
    // times = 2 expects 1, while the popup counts as shown in both.
    for (int32_t times : {1, 2}) {  // without a store, and with one that fails
        EXPECT_TRUE(isAskedAfter(2));
        Player::Press("RateThisAppView/Window/Keys/Yes");
        Player::Wait(0.5f);
        EXPECT_FALSE(Player::Find("RateThisAppView"));
        EXPECT_EQ(service.PopupShownTimes(), times);
        EXPECT_EQ(stage.errors.size(), times - 1u);
        service.Handler().reviewManager = std::make_shared<ClosedStore>();
    }
    EXPECT_THAT(stage.errors, testing::ElementsAre(testing::HasSubstr("didn't complete due to Closed")));
}

TEST(Rating, FollowsTheWayFromAWonRunToTheTitle) {
    Stage stage;
    StartAfterLessons();
    Player::BeginRun();
    GameRoundService& round = Services::GameRoundService();
    const int32_t last = round.RunData().regularWaveCount;
    // Skipping the regular waves and setting the round to the last of them leaves a single zone to
    // place before the run is over.
    GlobalSettingsData::Instance().generalSettings.nbOfWaveToSkip = last;
    round.SetRound(last);
    Player::PlaceZone();
    Player::WaitFor("GameOverView", 60);
    // Any number of unlock popups may follow the run, one after another. Each is closed, with a
    // second for the next to appear, before the key to the main menu is pressed.
    for (Player::Wait(4); Player::Find("FeatureUnlockPopupView"); Player::Wait(1))
        Player::Press("Stage/Close");
    Player::Press("GameOverView/Content/Keys/MainMenu");
    Player::WaitFor("TitleView");
    Player::Wait(1);
    EXPECT_TRUE(Player::Find("RateThisAppView"));
}

}  // namespace
}  // namespace keepfront
