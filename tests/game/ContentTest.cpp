#include "game/data/ContentCheck.h"
#include "tests/Stage.h"

#include <gmock/gmock.h>

namespace keepfront {

TEST(Content, HasNoMistakes) {
    Stage stage;
    EXPECT_THAT(CheckContent(), testing::IsEmpty());
}

}  // namespace keepfront
