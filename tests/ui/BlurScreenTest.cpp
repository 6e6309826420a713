/*
 * Checks the still that BlurScreen keeps of the screen and the limit on how wide a stretched view
 * may get. The blur tests trigger a still with or without the interface, then look at the sizes of
 * its textures or read single pixels back. The last test lays out the same small template on two
 * screens and compares the widths.
 */
#include "dormant/ui/WideScreen.h"
#include "engine/Application.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "tests/Stage.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/effects/BlurScreen.h"

namespace keepfront {

TEST(BlurScreen, KeepsAStillOfAFifthOfTheScreen) {
    Stage stage;
    stage.Add<Camera>();
    Camera* over = stage.Add<Camera>([](Camera& one) { one.isOverlay = true; });
    over->GetObject().Add<UICamera>();
    // The stills go from 384 by 216 to 480 by 216 and then to 480 by 200: one side changes at a
    // time, so a texture renewed only for the other side is caught.
    for (glm::ivec2 size : {glm::ivec2(1920, 1080), glm::ivec2(2400, 1080), glm::ivec2(2400, 1000)}) {
        Window::Current().Resize(size);
        BlurScreen::Trigger(6, 3, true);
        const RenderTexture &from = BlurScreen::Instance()->SourceTexture(),
                            &to = BlurScreen::Instance()->ResultTexture();
        EXPECT_EQ(glm::ivec2(from.width, from.height), size / 5);
        EXPECT_EQ(glm::ivec2(to.width, to.height), size / 5);
    }
    // Taking the interface into the still may not leave the overlay camera changed or drawing into
    // a texture.
    EXPECT_TRUE(over->isOverlay);
    EXPECT_FALSE(over->target);
}

TEST(BlurScreen, ShowsTheGameWithoutItsEdges) {
    Stage stage;
    Window::Open(WindowKind::Offscreen, {320, 180});
    stage.Add<Camera>([](Camera& one) { one.background = {0, 0, 0, 1}; });
    Camera* over = stage.Add<Camera>([](Camera& one) { one.isOverlay = true; });
    over->GetObject().Add<UICamera>();
    auto* canvas = stage.Add<Canvas>([&](Canvas& one) { one.worldCamera = over; });
    // White on the left half of the screen.
    SceneObject* half = SceneObject::Create("half", &canvas->GetTransform());
    half->Add<Picture>()->GetRectTransform().SetAnchors({0, 0}, {0.5f, 1});
    half->Get<RectTransform>()->SetSizeDelta({0, 0});
    stage.Frames(2);
    auto still = [](bool captureUI) {
        BlurScreen::Trigger(6, 3, captureUI);
        return Window::Current().GetRenderer().Read(&BlurScreen::Instance()->ResultTexture());
    };
    EXPECT_EQ(still(false).At(5, 18).g, 0) << "without the interface";
    Image picture = still(true);
    EXPECT_EQ(picture.At(5, 18).g, 1);
    EXPECT_EQ(picture.At(60, 18).g, 0);
    // The still is 64 by 36 and the white ends at x 32, so x 31 lies just inside it and is mixed
    // with black by the blur.
    float edge = picture.At(31, 18).g;
    EXPECT_GT(edge, 0.4f);
    EXPECT_LT(edge, 0.95f);
}

TEST(BlurScreen, TakesItsStillAnewWhenThePlayerIsBack) {
    Stage stage;
    Window::Open(WindowKind::Offscreen, {320, 180});
    Camera* camera = stage.Add<Camera>([](Camera& one) { one.background = {0, 0, 0, 1}; });
    stage.Add<Camera>([](Camera& one) { one.isOverlay = true; })->GetObject().Add<UICamera>();
    BlurScreen::Trigger(6, 3, false);
    // Changed after the still was taken: green can show up only if a new one is made once the
    // focus returns.
    camera->background = {0, 1, 0, 1};
    for (bool isThere : {false, true}) Application::Focus(isThere);
    stage.Frames(1);
    EXPECT_EQ(Window::Current().GetRenderer().Read(&BlurScreen::Instance()->ResultTexture()).At(5, 5).g, 1);
}

TEST(WideScreen, NarrowsWhatIsStretched) {
    struct Case {
        glm::ivec2 screen;
        float width;
        bool hasFade;
    };
    // 2520 is 1080 times 21/9. The first screen is wider and is cut to it, with the fade shown;
    // the second is narrower and keeps its width.
    for (const Case& one : {Case{{2560, 1080}, 2520, true}, Case{{2340, 1080}, 2340, false}}) {
        Stage stage;
        Window::Current().Resize(one.screen);
        stage.Add<Camera>();
        auto* canvas = stage.Add<Canvas>();
        auto made = Template::FromText(R"({"name": "View", "anchor": "stretch", "LimitCanvasRect":
            {"rectTransform": ".", "fadeGO": "Fade"}, "children": [{"name": "Fade"}]})",
                                       "view");
        SceneObject* view = made->Instantiate(&canvas->GetTransform());
        stage.Frames(1);
        EXPECT_NEAR(view->Get<RectTransform>()->Size().x, one.width, 0.1f);
        EXPECT_EQ(view->transform.Child(0)->object.IsActive(), one.hasFade);
    }
}

}  // namespace keepfront
