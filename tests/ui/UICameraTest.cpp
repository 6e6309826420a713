/*
 * Checks that a point in the world, led through each of three UICamera conversions, ends on the
 * pixel where the world camera itself sees it, give or take half a pixel.
 */
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "tests/Stage.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

// An element that is placed over something in the world lies on the same pixel.
TEST(UICamera, LeadsFromTheWorldToTheInterface) {
    Stage stage;
    const RectTransform& canvas = ViewManager::Instance().MainUICanvas().GetRectTransform();
    Camera& world = *stage.Add<Camera>();
    world.GetTransform().SetPositionAndRotation({3, 8, -10}, Euler(35, 0, 0));
    stage.Frames(1);
    const Vector3 place{1, 0.5f, 2};
    const Vector2 seen(world.WorldToScreen(place));
    auto expectSeen = [&](const Vector2& pixel) { EXPECT_LT(glm::distance(pixel, seen), 0.5f); };
    expectSeen(UICamera::ToScreen(UICamera::WorldToScreenPoint(world, place)));
    expectSeen(UICamera::ToScreen(UICamera::ScreenToUICameraScreenPoint(seen)));
    // This result is local to the canvas, so it has to go through the canvas transform before it
    // can be compared on the screen.
    Vector2 onCanvas = UICamera::WorldToRectTransformLocal(canvas, place);
    expectSeen(UICamera::ToScreen(canvas.GetTransform().TransformPoint(Vector3(onCanvas, 0))));
}

}  // namespace keepfront
