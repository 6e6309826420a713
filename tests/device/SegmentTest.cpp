/*
 * Tests how a device is sorted into a segment of settings and how the quality level is chosen. The
 * segment tests describe devices by the texts of their system and chip, so no real hardware is
 * needed. The quality tests first feed the choice with invented frame times, then measure in an
 * offscreen window and look at the saved index.
 */
#include "device/segments/DeviceVersions.h"
#include "device/segments/SettingsProvider.h"
#include "device/settings/QualityChoice.h"
#include "engine/platform/Window.h"
#include "game/meta/SettingsDataService.h"
#include "tests/game/BoardStage.h"

namespace keepfront {
namespace {

// Fields not set here keep the defaults of DeviceProfile.
static DeviceProfile Phone(const char* system, const char* chip, int32_t memory,
                           RuntimePlatform platform = RuntimePlatform::Android) {
    DeviceProfile phone;
    phone.OperatingSystem = system;
    phone.GraphicsDeviceName = chip;
    phone.Memory = memory;
    phone.Platform = platform;
    return phone;
}

TEST(Segments, PlaceEveryKindOfDevice) {
    Stage stage;
    SettingsProvider::Initialize();
    // The same chip falls from High to Medium with less memory, and 3500 against 3499 marks the
    // edge between Medium and Low. A memory of 70000 fits no segment and gets the default
    // settings.
    const std::tuple<DeviceProfile, const char*, int32_t> cases[] = {
        {DeviceProfile(), "High", 3},
        {Phone("Android OS 12 / API-31", "Adreno (TM) 660", 8000), "High", 3},
        {Phone("Android OS 12 / API-31", "Adreno (TM) 660", 4000), "Medium", 4},
        {Phone("Android OS 10 / API-29", "Adreno (TM) 618", 3500), "Medium", 4},
        {Phone("Android OS 10 / API-29", "Adreno (TM) 618", 3499), "Low", 5},
        {Phone("Android OS 8 / API-26", "PowerVR Rogue", 3000), "Low", 5},
        {Phone("iOS 16.1", "Apple A14 GPU", 5500, RuntimePlatform::IPhonePlayer), "High", 3},
        {Phone("Android OS 12 / API-31", "Adreno (TM) 660", 70000), "Default", 4},
    };
    for (auto& [device, segment, quality] : cases) {
        const SegmentSettings& found = SettingsProvider::GetDeviceSpecificSettings(device);
        EXPECT_EQ(found.segmentName, segment) << device.GraphicsDeviceName << ", " << device.Memory;
        EXPECT_EQ(found.GetIntProperty("Quality"), quality);
    }
    EXPECT_EQ(stage.errors, std::vector<std::string>());
    // A missing property is no failure: it reads as false and logs one error, which is compared in
    // full. The check above makes sure that nothing was logged before it.
    EXPECT_FALSE(SettingsProvider::GetDefaultSettings().GetBoolProperty("Shadows"));
    EXPECT_EQ(stage.errors, std::vector<std::string>{"[SegmentSettings] - Failed to find property with ID: "
                                                     "Shadows, returning false"});
}

TEST(Segments, CompareVersionsOfTheSystem) {
    Stage stage;
    SegmentDefinition upTo30{
        .name = "Old", .maxAndroidVersion = AndroidAPIVersion::Android_API30, .maxMemory = 9999};
    upTo30.gpuRank = GPURank::Medium;  // of a chip that no list knows
    // The empty chip name and the memory of 4000 fit the segment, so the version of the system
    // alone decides.
    auto fits = [&](const char* system) { return Phone(system, "", 4000).IsInSegment(upTo30, {}); };
    EXPECT_TRUE(fits("Android OS 11 / API-30 (RQ3A)"));
    EXPECT_FALSE(fits("Android OS 13 / API-33"));
    EXPECT_TRUE(fits("Android")) << "no version counts as 0";
    // Any lifts the limit, so version 33 now fits. Unknown does the opposite: even a system
    // without a version, which counts as 0, is refused.
    upTo30.maxAndroidVersion = AndroidAPIVersion::Any;
    EXPECT_TRUE(fits("Android OS 13 / API-33"));
    upTo30.maxAndroidVersion = AndroidAPIVersion::Unknown;
    EXPECT_FALSE(fits("Android"));
}

TEST(Segments, ReadVersionsFromTheNamesOfSystemsAndChips) {
    Stage stage;
    EXPECT_EQ(OSVersionUtils::GetiOSVersion("iOS 9.3"), iOSVersion::iOS_9);
    EXPECT_EQ(OSVersionUtils::GetiOSVersion("iOS 14.5"), iOSVersion::iOS_14);
    EXPECT_EQ(OSVersionUtils::GetiOSVersion("iOS"), iOSVersion::Unknown);
    // A chip of a known family but an unlisted model gets the family's unknown value, as Adreno
    // 725 and Mali-G9 do. Only a name of no known family is plain Unknown.
    const std::pair<const char*, AndroidGPUVersion> chips[] = {
        {"Adreno (TM) 640", AndroidGPUVersion::Adreno640},     {"Adreno 540", AndroidGPUVersion::Adreno540},
        {"Adreno (TM) 725", AndroidGPUVersion::UnknownAdreno}, {"Adreno", AndroidGPUVersion::UnknownAdreno},
        {"Mali-G78 MC14", AndroidGPUVersion::MaliG78},         {"Mali-G9", AndroidGPUVersion::UnknownMali},
        {"NVIDIA Tegra X1", AndroidGPUVersion::TegraX1},       {"Vivante", AndroidGPUVersion::Unknown},
    };
    for (auto& [name, version] : chips)
        EXPECT_EQ(GPUVersionUtils::GetAndroidGPUVersion(name), version) << name;
    EXPECT_EQ(GPUVersionUtils::GetIOSGPUVersion("Apple A14 GPU"), iOSGPUVersion::A14);
    EXPECT_EQ(GPUVersionUtils::GetIOSGPUVersion("Apple M1"), iOSGPUVersion::M1);
    EXPECT_EQ(GPUVersionUtils::GetIOSGPUVersion("PowerVR GT7600"), iOSGPUVersion::UnknownPowerVRSeries);
    // The list begins with a separator, as its first name is empty, and the higher number comes
    // first.
    EXPECT_EQ(GPUVersionUtils::AllNames().substr(0, 22), ", Adreno690, Adreno685");
}

TEST(QualityChoice, KeepsThirtyFramesInAFullWave) {
    // Stands in for the measuring: it returns the given seconds for a frame at High or at Medium.
    // Low must not be measured, as it is what remains when both are too slow.
    auto find = [](float high, float medium) {
        return QualityChoice::Find([=](QualityLevel level) {
            EXPECT_NE(level, QualityLevel::Low) << "there is nothing to choose below";
            return level == QualityLevel::High ? high : medium;
        });
    };
    EXPECT_EQ(find(0.005f, 0.004f), 0);
    // 0.030 seconds are about 33 frames a second, which leaves too little for a wave, so High
    // falls out. Medium takes half of that and is chosen, as index 1.
    EXPECT_EQ(find(0.030f, 0.015f), 1) << "30 frames of the title, but not of a wave";
    EXPECT_EQ(find(0.200f, 0.090f), 2);
}

TEST(QualityChoice, IsMadeAnewInAWindowOfAnotherSize) {
    BoardStage stage;
    Window::Open(WindowKind::Offscreen, {64, 36});
    SettingsSaveData& saved = Services::SettingsDataService().SettingsSaveData();
    auto isMade = [&](glm::ivec2 size) {
        // A mark that lies outside of the indices 0 to 2 which the choice gives. If it is still
        // there after Measure, nothing was measured.
        constexpr int32_t Earlier = 7;
        Window::Current().Resize(size);
        saved.QualityIndex = Earlier;
        stage.Wait(QualityChoice::Measure());
        return saved.QualityIndex != Earlier;
    };
    // The order matters, as each size is compared with the one measured before. After 128 by 72, a
    // difference of one or two pixels counts as the same window.
    EXPECT_TRUE(isMade({64, 36}));
    EXPECT_TRUE(isMade({128, 72}));
    for (glm::ivec2 same : {glm::ivec2(128, 72), {126, 71}, {130, 73}}) EXPECT_FALSE(isMade(same));
    EXPECT_TRUE(isMade({64, 36})) << "what a large window needs is too coarse for a small one";
    saved.IsQualityLevelChosen = true;
    EXPECT_FALSE(isMade({256, 144})) << "the player's own choice holds";
}

}  // namespace
}  // namespace keepfront
