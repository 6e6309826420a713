#include <gtest/gtest.h>

#ifdef __SANITIZE_ADDRESS__
#include <dlfcn.h>
#include <filesystem>

// The graphics driver leaves a little behind, which the sanitizer forgives as long as the driver is loaded.
static void KeepDriver() {
    for (const auto& folder : std::filesystem::directory_iterator("/usr/lib")) {
        dlopen((folder.path() / "dri/swrast_dri.so").c_str(), RTLD_LAZY);
    }
}
#else
static void KeepDriver() {}
#endif

int main(int count, char** words) {
    KeepDriver();
    testing::InitGoogleTest(&count, words);
    int result = RUN_ALL_TESTS();
    auto& all = *testing::UnitTest::GetInstance();
    fmt::print("{} passed, {} failed\n", all.successful_test_count(), all.failed_test_count());
    return result;
}
