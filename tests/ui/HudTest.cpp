#include "game/Services.h"
#include "game/data/SkillData.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "ui/hud/CurrencyBar.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {
namespace {

struct Hud : testing::Test {
    Stage stage;
    RunPlayer player{"GREENS"};

    Hud() {
        player.Prepare();
        ViewManager::Instance().AddView(ViewId::GameHUD);
        stage.Frames(1);
    }
    ~Hud() override { EXPECT_TRUE(stage.errors.empty()) << stage.errors.front(); }
};

TEST_F(Hud, TellsWhatTheNextRoundBrings) {
    for (const char* doctrine : {"D1_39", "D2_07", "D2_09"})
        Services::SkillService().GainDoctrine(SkillData::ResourceLoad(doctrine));
    stage.Frames(1);
    for (int round = 0; round < 4; round++) {
        std::map<CurrencyType, std::pair<float, std::string>> before;
        for (CurrencyType type : {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech}) {
            before[type] = {Services::CurrenciesService().Get(CurrencySpace::Live, type),
                            CurrencyBar::GetByType(type)->productionValueText->Text()};
        }
        player.SkipWave();
        for (auto& [type, was] : before) {
            float came = Services::CurrenciesService().Get(CurrencySpace::Live, type) - was.first;
            EXPECT_EQ(was.second, fmt::format("[+{:.0f}]", std::floor(came))) << NameOf(type) << round;
        }
        player.Prepare();
        stage.Frames(1);
    }
}

}  // namespace
}  // namespace keepfront
