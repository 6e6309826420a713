#include <gtest/gtest.h>

int main(int count, char** words) {
    testing::InitGoogleTest(&count, words);
    int result = RUN_ALL_TESTS();
    auto& all = *testing::UnitTest::GetInstance();
    fmt::print("{} passed, {} failed\n", all.successful_test_count(), all.failed_test_count());
    return result;
}
