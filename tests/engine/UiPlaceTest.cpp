/*
 * Checks the arithmetic of anchored rectangles and the way between canvas units and screen pixels.
 * The first two tests set anchors, pivots, offsets or the plain transform, and read the same
 * rectangle back through its other properties, which have to agree at once, without a frame in
 * between. The last one scales a canvas to several screens and follows a point to the screen and
 * back, with and without a camera of the canvas's own.
 */
#include "engine/render/SilentRenderer.h"
#include "tests/engine/UiStage.h"

namespace keepfront {

// The pivot's place, measured from the pivot of the parent and not from its corner; z is dropped.
static Vector2 Place(const RectTransform& rect) { return rect.GetTransform().LocalPosition(); }

TEST(UiPlaces, ARectangleFollowsItsAnchors) {
    UiStage stage;
    RectTransform& frame = stage.AddRect({100, 50, 400, 200});
    EXPECT_EQ(Vector2(frame.WorldCorners()[0]), Vector2(100, 50));
    EXPECT_EQ(Vector2(frame.WorldCorners()[2]), Vector2(500, 250));

    RectTransform& inner = stage.AddRect({}, &frame.GetTransform());
    inner.GetObject().SetActive(false);
    // The anchors span 400 x 100 of the frame, and the size delta of (-20, 10) makes that 380 x
    // 110. The pivot (0, 1) belongs to the point (0, 100) of the frame; moved by (5, -3) it is (5,
    // 97), which is (-195, -3) from the frame's middle at (200, 100).
    inner.SetAnchors({0, 0}, {1, 0.5f});
    inner.SetPivot({0, 1});
    inner.SetSizeDelta({-20, 10});
    inner.SetAnchoredPosition({5, -3});
    EXPECT_EQ(inner.Size(), Vector2(380, 110)) << "also while inactive";
    EXPECT_EQ(Place(inner), Vector2(-195, -3)) << "from the parent's pivot, in its middle";
    EXPECT_EQ(inner.OffsetMin(), Vector2(5, -13));
    EXPECT_EQ(inner.OffsetMax(), Vector2(-15, -3));

    frame.SetSizeDelta({800, 200});
    EXPECT_EQ(inner.Size(), Vector2(780, 110));
    // Position and size stay as numbers, but the rectangle itself moves: the 5 now counts from the
    // right anchor, so its left edge goes from 5 to 25.
    inner.SetPivot({1, 1});
    EXPECT_EQ(inner.AnchoredPosition(), Vector2(5, -3)) << "another pivot keeps position and size";
    EXPECT_EQ(inner.SizeDelta(), Vector2(-20, 10));

    inner.SetOffsetMin({0, 0});
    inner.SetOffsetMax({0, 0});
    // Without offsets the rectangle fills its anchors, 800 x 100. It is given relative to the
    // pivot, now the upper right corner, hence the negative start.
    EXPECT_EQ(inner.GetRect(), (Rect{-800, -100, 800, 100}));
    inner.SetSizeWithCurrentAnchors(RectTransform::Axis::Horizontal, 300);
    EXPECT_EQ(inner.Size(), Vector2(300, 100));
    inner.SetInsetAndSizeFromParentEdge(RectTransform::Edge::Top, 10, 40);
    EXPECT_EQ(inner.Size(), Vector2(300, 40));
    // The frame's top is 100 above its middle and the inset takes 10; the pivot lies on the upper
    // edge, so its y is 90.
    EXPECT_EQ(Place(inner).y, 90);
}

TEST(UiPlaces, WhoMovesOrReparentsTheTransformMovesTheRectangle) {
    UiStage stage;
    RectTransform& left = stage.AddRect({0, 0, 400, 400});
    RectTransform& right = stage.AddRect({400, 0, 800, 400});
    RectTransform& card = stage.AddRect({10, 10, 100, 100}, &left.GetTransform());
    Transform& place = card.GetTransform();

    place.SetLocalPosition(place.LocalPosition() + Vector3(5, 0, 0));
    EXPECT_EQ(card.AnchoredPosition(), Vector2(65, 60));
    Vector3 before = place.Position();
    place.SetParent(&right.GetTransform());
    EXPECT_EQ(place.Position(), before);
    EXPECT_EQ(card.AnchoredPosition(), Vector2(65 - 400, 60));
    // With false it is the anchored position that carries over, not the local one. It stays -335
    // from the left edge, and from the middle of the new parent, 200 further right, that is -535.
    // The local x within the other parent was -735.
    place.SetParent(&left.GetTransform(), false);
    EXPECT_EQ(Place(card), Vector2(65 - 400 - 200, 60 - 200)) << "the same place in another parent";
}

TEST(UiPlaces, TheScreenAlwaysHasRoom) {
    struct Case {
        glm::ivec2 screen;
        Vector2 units;
        float factor;
    };
    // The factor is the smaller of width / 2560 and height / 1440: for 2400 x 1080 these are
    // 0.9375 and 0.75, so the height decides and the width gets 2400 / 0.75 = 3200 units.
    for (const auto& [screen, units, factor] :
         {Case{{1280, 720}, {2560, 1440}, 0.5f}, Case{{2400, 1080}, {3200, 1440}, 0.75f},
          Case{{1280, 960}, {2560, 1920}, 0.5f}}) {
        for (bool hasCamera : {false, true}) {
            UiStage stage;
            dynamic_cast<SilentRenderer&>(Renderer::Current()).screenSize = screen;
            stage.canvas->GetObject().Add<CanvasScaler>();
            Camera* camera = stage.Add<Camera>();
            camera->GetTransform().SetPosition({3, 4, 5});
            if (hasCamera) stage.canvas->worldCamera = camera;
            stage.Frames(1);
            EXPECT_EQ(stage.canvas->GetRectTransform().Size(), units);
            EXPECT_EQ(stage.canvas->ScaleFactor(), factor);

            RectTransform& corner = stage.AddRect({100, 60, 20, 20});
            Vector2 seen =
                RectTransformUtility::WorldToScreenPoint(stage.canvas->GetCamera(), corner.WorldCorners()[0]);
            EXPECT_NEAR(glm::distance(seen, Vector2(100, 60) * factor), 0, 0.01f);
            // The way back ends in the element's own space, whose origin is its pivot in the
            // middle of 20 x 20, so the lower left corner is (-10, -10).
            auto back =
                RectTransformUtility::ScreenPointToLocalPoint(corner, seen, stage.canvas->GetCamera());
            EXPECT_NEAR(glm::distance(*back, Vector2(-10)), 0, 0.01f);
            // Back to the size that UiStage counts on, before the next round makes its stage.
            dynamic_cast<SilentRenderer&>(Renderer::Current()).screenSize = {1280, 720};
        }
    }
}

}  // namespace keepfront
