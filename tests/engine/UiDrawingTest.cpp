/*
 * Draws interface elements into a small offscreen window and measures the pixels that come back,
 * then checks line breaking by asking labels and text blocks directly. The drawing tests place
 * elements with Put, let Picture run a frame and read the image, and judge it by single points or
 * by the summed light of a rectangle. Rectangles count y from the bottom and image rows from the
 * top, so one has to be turned into the other.
 */
#include "engine/platform/Window.h"
#include "engine/render/Quality.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasPainter.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/TextBlock.h"
#include "tests/Stage.h"

namespace keepfront {

// An interface of 320 x 180 units on as many pixels, on black.
class UiDrawing : public testing::Test {
protected:
    Stage stage;
    Canvas* canvas = nullptr;

    void SetUp() override {
        Window::Open(WindowKind::Offscreen, {320, 180});
        Quality::SetLevel(QualityLevel::Low);
        // The camera has to exist first, as the canvas is given it while being added.
        Camera* camera = stage.Add<Camera>();
        canvas = stage.Add<Canvas>([&](Canvas& one) { one.worldCamera = camera; });
    }

    // The place is measured from the lower left corner of the parent, whatever the parent's size.
    // The RectTransform is added and set before T, so T finds its place ready.
    template <class T>
    T* Put(Rect place, Transform* parent = nullptr) {
        SceneObject* object = SceneObject::Create("element", parent ? parent : &canvas->GetTransform());
        auto* rect = object->Add<RectTransform>();
        rect->SetInsetAndSizeFromParentEdge(RectTransform::Edge::Left, place.x, place.width);
        rect->SetInsetAndSizeFromParentEdge(RectTransform::Edge::Bottom, place.y, place.height);
        return object->Add<T>();
    }

    // Within the tests this name hides the component, which is why they write keepfront::Picture.
    Image Picture() {
        stage.Frames(1);
        return Window::Current().GetRenderer().Read();
    }

    // How much of a rectangle is white, in pixels.
    static float Lit(const Image& picture, Rect where) {
        float all = 0;
        for (int y = 0; y < static_cast<int>(where.height); y++) {
            for (int x = 0; x < static_cast<int>(where.width); x++) {
                // Row 0 is the top one: in an image 180 high, y 0 is read from row 179. Green
                // alone stands for the brightness, so a white pixel adds 1 and a half lit one 0.5.
                all +=
                    picture
                        .At(static_cast<int>(where.x) + x, picture.height - 1 - static_cast<int>(where.y) - y)
                        .g;
            }
        }
        return all;
    }
};

TEST_F(UiDrawing, LettersAreSharpAtEverySizeAndOthersHelpOut) {
    auto* label = Put<Label>({10, 10, 300, 160});
    label->SetStyle("end");
    label->SetText("I");
    for (float size : {40.0f, 200.0f}) {
        label->SetFontSize(size);
        Image picture = Picture();
        // The stem of an I: nearly all of its pixels are white or black.
        int half = 0;
        // Counts pixels between 0.05 and 0.85; two are allowed, one for each side of the stem.
        for (int x = 0; x < 320; x++) half += std::abs(picture.At(x, 90).g - 0.45f) < 0.4f;
        EXPECT_LE(half, 2) << size;
        // The stem is taken as 0.7 of the size high and 0.15 wide: 28 x 6 = 168 pixels at 40, 140
        // x 30 = 4200 at 200.
        EXPECT_NEAR(Lit(picture, {0, 0, 320, 180}), 0.7f * size * 0.15f * size, 0.05f * size * size) << size;
    }
    label->SetFontSize(40);
    label->SetText("I\uB7A8");
    EXPECT_GT(Lit(Picture(), {24, 60, 40, 60}), 100) << "a letter of another typeface";
}

TEST_F(UiDrawing, APlateHasCutCornersAndStandsOnItsFoot) {
    auto* plate = Put<Plate>({100, 50, 120, 80});
    plate->SetLook("on");
    Image picture = Picture();
    auto light = [&](int x, int y) { return picture.At(x, 179 - y).g; };
    EXPECT_GT(light(160, 90), 0.85f);
    EXPECT_NEAR(light(160, 54), 0x86 / 255.0f, 0.02f) << "the foot";
    EXPECT_LT(light(103, 127), 0.1f) << "a cut corner";
    plate->SetRing({0, 1, 0, 1});
    plate->SetSunk(1);
    picture = Picture();
    // The plate begins at x 100, so the ring lies outside it.
    EXPECT_NEAR(picture.At(93, 90).g, 1, 0.02f) << "the ring";
    EXPECT_LT(light(160, 125), 0.2f) << "the face has gone down";
    // Hits counts from the centre: (-59, 39) is one unit inside the upper left corner of the
    // rectangle, but in the part that is cut away.
    EXPECT_FALSE(plate->Hits({-59, 39}));
    EXPECT_TRUE(plate->Hits({-59, 0}));
    plate->GetRectTransform().SetSizeDelta({0, 80});
    EXPECT_EQ(Lit(Picture(), {0, 0, 320, 180}), 0) << "a bar with nothing in it";
}

TEST_F(UiDrawing, MasksCutOffAndGroupsFade) {
    auto* mask = Put<RectMask>({50, 50, 100, 60});
    // The sheet reaches beyond the mask on all sides, so the 100 x 60 of the mask stay lit, and
    // half that light at alpha 0.5.
    auto* sheet = Put<keepfront::Picture>({-50, -50, 300, 300}, &mask->GetTransform());
    EXPECT_NEAR(Lit(Picture(), {0, 0, 320, 180}), 100 * 60, 1);
    auto* group = mask->GetObject().Add<CanvasGroup>();
    group->SetAlpha(0.5f);
    EXPECT_NEAR(Lit(Picture(), {0, 0, 320, 180}), 100 * 30, 20);
    group->SetAlpha(1);
    sheet->GetRectTransform().SetAnchoredPosition({400, 0});
    EXPECT_NEAR(Lit(Picture(), {0, 0, 320, 180}), 0, 1) << "scrolled out of sight";
}

TEST_F(UiDrawing, OnlyWhatChangesIsMadeAnew) {
    std::vector<Label*> labels;
    for (int i = 0; i < 50; i++) {
        Rect place(6.0f * i, 3.0f * i, 40, 30);
        Put<Plate>(place);
        Put<keepfront::Picture>(place)->SetSprite(Assets::Load<Sprite>("icons/threat"));
        labels.push_back(Put<Label>(place));
        labels.back()->SetText("12");
    }
    Picture();
    Picture();  // the first one also paints the icon
    // 150 elements of three kinds, overlapping each other, go out in one call.
    EXPECT_EQ(Window::Current().GetRenderer().Drawn().calls, 1);
    stage.Frames(1);
    EXPECT_EQ(CanvasPainter::LastWork().filled + CanvasPainter::LastWork().placed, 0);
    labels[7]->SetText("34");
    labels[8]->GetRectTransform().SetAnchoredPosition({0, 0});
    stage.Frames(1);
    // The new text has to be filled again, the moved label doesn't. Both are placed, and the other
    // 148 elements cost nothing.
    EXPECT_EQ(CanvasPainter::LastWork().filled, 1);
    EXPECT_EQ(CanvasPainter::LastWork().placed, 2);
    EXPECT_FALSE(CanvasPainter::LastWork().laidAll);
}

TEST_F(UiDrawing, PhotographsAreTakenAgainWhenThereWasNoRoomForAll) {
    constexpr Rect Place{100, 50, 80, 80};
    auto* tower = Put<keepfront::Picture>(Place);
    tower->SetSprite(Assets::Load<Sprite>("models/line/CB01"));
    float lit = Lit(Picture(), Place);
    EXPECT_GT(lit, 500);
    // The edition changes once the room is used up, so the loop adds large pictures until that
    // happens. The tower then has to give exactly the same light as before.
    int edition = Sprite::Pictures().Edition();
    while (Sprite::Pictures().Edition() == edition) Sprite::Pictures().Add(Image(2000, 2000));
    stage.Frames(1);
    EXPECT_EQ(Lit(Picture(), Place), lit);

    tower->GetObject().SetActive(false);
    // This time the element is off while the edition changes, and has to catch up on its return.
    edition = Sprite::Pictures().Edition();
    while (Sprite::Pictures().Edition() == edition) Sprite::Pictures().Add(Image(2000, 2000));
    stage.Frames(1);
    tower->GetObject().SetActive(true);
    stage.Frames(1);
    EXPECT_EQ(Lit(Picture(), Place), lit) << "who comes back finds his picture, too";
}

TEST(UiText, WrapsShrinksAndCounts) {
    Stage stage;
    auto* canvas = stage.Add<Canvas>();
    auto* label = SceneObject::Create("text", &canvas->GetTransform())->Add<Label>();
    // No frame runs between the change and the count, so LineCount has to answer for the new text
    // and width at once.
    auto lines = [&](const char* text, float width) {
        label->SetText(text);
        label->GetRectTransform().SetSizeDelta({width, 100});
        return label->LineCount();
    };
    EXPECT_EQ(lines("One two three four five six", 2000), 1);
    // The number itself depends on the typeface, so the text with a forced break is compared with
    // it and not with a constant.
    int narrow = lines("One two three four five six", 150);
    EXPECT_GT(narrow, 2);
    EXPECT_EQ(lines("One two three four five <nobr>six</nobr><br>seven", 150), narrow + 1);
    EXPECT_EQ(lines("\u5854\u9632\u6E38\u620F\u5F88\u6709\u8DA3\u3002", 150), 2) << "signs break anywhere";
    // A word wider than the line is left whole, while "anti-air" below may break at its hyphen.
    EXPECT_EQ(lines("Unbreakable", 20), 1);
    EXPECT_EQ(lines("-15 %", 20), 1) << "a number keeps its sign and its unit";
    EXPECT_EQ(lines("anti-air", 20), 2);

    label->SetText("17<size=75%>/20</size> <color=lamp>a</color> 1 < 2 <odd>");
    // Spaces count and known tags don't: 5 for "17/20", 9 for " a 1 < 2 " and 5 for "<odd>" make
    // 19.
    EXPECT_EQ(label->CharacterCount(), 19) << "what is no tag is text";
    float plain = label->PreferredSize().x;
    label->SetText("17/20 a 1 < 2 <odd>");
    EXPECT_GT(label->PreferredSize().x, plain);
}

TEST(UiText, BreaksItsLinesAsReadersOfEachLanguageExpect) {
    Stage stage;
    struct Case {
        std::string_view text;
        float width;  // as a part of the size
        std::string_view lines;
    };
    const Case cases[] = {
        {"zadają o 20% więcej", 5.5f, "zadają |o 20% |więcej"},   // no single letter at the end of a line
        {"на 20 выстрелов", 7.8f, "на |20 выстрелов"},            // a number stays with what it counts
        {"120 Nachschub", 6, "120 |Nachschub"},                   // unless there is no room for both
        {"richten 2,5-mal so", 6, "richten |2,5-mal so"},         // also across a hyphen
        {"签了字，只是有点潮。", 8.5f, "签了字，只是|有点潮。"},  // no single sign on the last line
        {"签了字，<br>潮。", 9.2f, "签了字，|潮。"},
    };
    for (const Case& one : cases) {
        TextBlock block;
        block.SetText(one.text, {.font = "Inter-Medium"});
        block.Wrap(one.width);
        std::string lines;
        // A byte position in the source text, moved on by one letter for each item; an item that
        // ends a line has no letter there. In the last case the first line takes 4 signs of 3
        // bytes, <br> takes 4 bytes more, and the second line starts at 16.
        size_t at = 0;
        for (const TextBlock::Line& line : block.Lines()) {
            const size_t first = at;
            for (size_t i = line.first; i < line.end; i++) {
                if (!block.Items()[i].endsLine) NextLetter(one.text, at);
            }
            lines += (lines.empty() ? "" : "|") + std::string(one.text.substr(first, at - first));
            if (one.text.substr(at).starts_with("<br>")) at += 4;
        }
        EXPECT_EQ(lines, one.lines);
    }
}

}  // namespace keepfront
