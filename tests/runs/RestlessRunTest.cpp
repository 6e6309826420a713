#include "tools/RestlessPlayer.h"

#include <gtest/gtest.h>

namespace keepfront {
namespace {

// A few of those who press anything at any frame: a newcomer, one who has had his lessons, and one whose runs
// are short. The tool play-restlessly sends thousands, and shows what each of them does.
struct RestlessRun : testing::TestWithParam<int32_t> {};

TEST_P(RestlessRun, BreaksNothing) {
    RestlessPlayer player(GetParam());
    player.Play(400);
    for (auto& fault : player.Faults())
        ADD_FAILURE() << fault.rule << ", in frame " << fault.frame << "\n    " << fault.what << "\n    "
                      << fault.presses;
}
INSTANTIATE_TEST_SUITE_P(Players, RestlessRun, testing::Range(1, 7));

}  // namespace
}  // namespace keepfront
