/*
 * Checks how log lines are formatted, which of them are written and what reaches the console.
 * Warnings and errors that get through are read from the errors of a Stage, which start empty with
 * each new one; the stored level mask decides what gets through.
 */
#include "engine/core/Preferences.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/logging/StaticLogger.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

// The virtual destructor makes the type polymorphic, so that the class of the object at run time
// can be named: Complain stands here, yet the line reads PoolManagerOfShips.
struct Sailor {
    virtual ~Sailor() = default;
    void Complain() { LogError(*this, "{0} of {1} biscuits", 3, 10); }
};
struct PoolManagerOfShips : Sailor {};

TEST(Logging, ErrorsNameTheirClassInItsColour) {
    Stage stage;
    EXPECT_EQ(StaticLogger::FormatMessage("SaveSystem", "x"),
              "T 01/01/2026 12:00:00 : <color=#6A03AF>[SaveSystem]</color> - x");
    EXPECT_NE(StaticLogger::FormatMessage("PoolManager", "").find("#3FFBA8>"), std::string::npos);
    EXPECT_NE(StaticLogger::FormatMessage("", "").find("#162A16>"), std::string::npos);

    PoolManagerOfShips().Complain();
    LogWarning(stage, "{} left", 7);
    LogNormal(stage, "not written");
    ASSERT_EQ(stage.errors.size(), 2u);
    EXPECT_TRUE(stage.errors[0].ends_with("[PoolManagerOfShips]</color> - 3 of 10 biscuits"));
    EXPECT_TRUE(stage.errors[1].ends_with("[Stage]</color> - 7 left"));
}

TEST(Logging, PrintsWordsWithoutTheTagsOfTheirColour) {
    testing::internal::CaptureStderr();
    Log::ShowFrom(LogKind::Info);
    // Only whole colour tags go; a plain "<" and a tag without its end stay.
    Log::Info("<color=#6A03AF>[Saves]</color> 3 < 4 <color=blue");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "[Saves] 3 < 4 <color=blue\n");
}

TEST(Logging, WritesOnlyLevelsOfTheStoredMask) {
    struct Case {
        LogLevel stored;
        size_t lines;
    };
    for (const Case& one : {Case{LogLevel::Warning, 0}, {LogLevel::Unknown, 0}, {LogLevel::Error, 1}}) {
        Stage stage;
        Preferences::SetInt("LogLevel", static_cast<int32_t>(one.stored));
        Sailor().Complain();
        EXPECT_EQ(stage.errors.size(), one.lines) << static_cast<int>(one.stored);
    }
    Stage stage;
    // Each level asked for must be in the mask: Error is active here but LowPriority is not, so
    // the pair is refused.
    EXPECT_TRUE(StaticLogger::IsLogLevelActive(LogLevel::Normal | LogLevel::Error));
    EXPECT_FALSE(StaticLogger::IsLogLevelActive(LogLevel::LowPriority | LogLevel::Error));
}

}  // namespace
}  // namespace keepfront
