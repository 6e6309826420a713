/*
 * Opens the wave end view for a prepared run and submits two of its three crates in one go. One
 * card must come back, and it must be the card of the crate that was pressed first.
 */
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "ui/screens/waveend/WaveEndView.h"
#include "ui/toolkit/views/ViewId.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {
namespace {

TEST(WaveEndView, GivesTheCrateThatIsPressed) {
    Stage stage;
    RunPlayer player("GREENS");
    player.Prepare();
    std::vector<BundleCard> taken;
    ViewManager& views = ViewManager::Instance();
    views.AddView(ViewId::WaveEndView,
                  WaveEndViewData{.OnCardSelected = [&](const BundleCard& card) { taken.push_back(card); }});
    stage.Frames(2);
    auto* view = views.GetView<WaveEndView>(ViewId::WaveEndView);
    ASSERT_TRUE(view);
    auto crates = view->bundleContainer->GetObject().GetAllInChildren<BundleCardUI>(true);
    ASSERT_EQ(crates.size(), 3u);
    EXPECT_FALSE(view->grabAllBundlesBtn->GetObject().IsActive());

    crates[1]->button->OnSubmit();
    // No frame has run since the first press, so this one has to be ignored.
    crates[0]->button->OnSubmit();
    // The callback may come some frames after the press, so up to 90 frames are given to it.
    for (int i = 0; i < 90 && taken.empty(); i++) stage.Frames(1);
    ASSERT_EQ(taken.size(), 1u);
    EXPECT_EQ(crates[1]->container->GetTransform().ChildCount(), taken[0].items.size());
    EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

}  // namespace
}  // namespace keepfront
