/*
 * Drives the blur controller through its static Trigger and checks the values it fades, then the
 * picture a camera draws. Trigger takes a duration, a profile and whether to fade out; with
 * duration 0 it acts at once, otherwise the values move with each frame. The controller is active
 * from the start of a fade in to the end of a fade out.
 */
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "presentation/rendering/BlurController.h"
#include "tests/Stage.h"

namespace keepfront {

TEST(Blur, FadesFromProfileToProfile) {
    Stage stage;
    BlurController::Trigger(0, nullptr, false);  // nobody is there
    auto* controller = stage.Add<BlurController>();
    const BlurSettings& settings = controller->Settings();
    BlurProfile grey;
    grey.saturation.Override(0);

    BlurController::Trigger(0, &grey, false);
    EXPECT_TRUE(controller->IsActive());
    EXPECT_EQ(settings.Saturation(), 0);
    EXPECT_EQ(settings.BlurWeight(), 1) << "what a profile doesn't say";
    BlurController::Trigger(0, &grey, true);
    EXPECT_FALSE(controller->IsActive());

    BlurController::Trigger(0.5f, &grey, false);
    // Half of the 0.5 seconds, so the values must lie strictly between start and goal.
    Program::Frame(0.25f);
    EXPECT_GT(settings.Saturation(), 0);
    EXPECT_LT(settings.Saturation(), 1);
    EXPECT_LT(settings.BlurWeight(), 1) << "begun from nothing, all values fade";
    for (int i = 0; i < 3; i++) Program::Frame(0.25f);
    EXPECT_EQ(settings.Saturation(), 0);
    EXPECT_EQ(settings.BlurWeight(), 1);

    BlurController::Trigger(0.5f, BlurProfile::DefaultProfile(), true);
    // Still active, as it has to draw until the fade out has ended.
    EXPECT_TRUE(controller->IsActive());
    for (int i = 0; i < 4; i++) Program::Frame(0.25f);
    EXPECT_FALSE(controller->IsActive());
    EXPECT_EQ(settings.Saturation(), 1);
}

TEST(Blur, TouchesOnlyCamerasWithItsTag) {
    Stage stage;
    Window::Open(WindowKind::Offscreen, {64, 36});
    // One plain colour looks the same blurred, so only the saturation can change the pixel.
    Camera* camera = stage.Add<Camera>([](Camera& one) { one.background = {1, 0, 0, 1}; });
    auto made = Template::FromText(R"({"name": "Blur", "BlurController":
        {"settings": {"pushToCamera": true, "saturation": 0, "blurPasses": 4, "downSample": 2}}})",
                                   "blur");
    auto* controller = made->Instantiate()->Get<BlurController>();
    auto color = [&] {
        stage.Frames(1);
        return Window::Current().GetRenderer().Read().At(32, 18);
    };
    EXPECT_EQ(color().g, 0) << "off until somebody asks";
    controller->Activate();
    // Full red without saturation becomes a grey of about 0.3, which shows in the green channel.
    EXPECT_NEAR(color().g, 0.3f, 0.02f) << "grey";
    camera->tag = "Other";
    EXPECT_EQ(color().g, 0);
}

}  // namespace keepfront
