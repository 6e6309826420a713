/*
 * Checks where layout groups put their children, and when. Each test describes a small view as
 * JSON text; Make turns it into objects below the canvas and lets a frame pass, in which the
 * groups arrange them, and Places writes the resulting rectangles as one string to compare. The
 * first test goes through rows, columns and grids, the others through what leads to a new
 * arrangement: a mark, a forced pass, or a change among the children.
 */
#include "engine/scene/Template.h"
#include "engine/ui/Layout.h"
#include "tests/engine/UiStage.h"

#include <sstream>

namespace keepfront {

// A view of 200 x 100 units, and where its children stand in it: "x y width height" from the upper left
// corner.
struct UiLayout : testing::Test, UiStage {
    // Null until the first Make; each further Make replaces it.
    SceneObject* view = nullptr;

    void Make(const std::string& group, const std::string& children) {
        // The former view goes at once, so that it doesn't share the coming frame with the new
        // one.
        if (view) DestroyNow(view);
        // Doubled braces are literal ones for fmt. The group is pasted in as members of the root
        // object, so it may hold several components separated by commas.
        std::string text = fmt::format(
            R"({{"anchor": "top left", "size": [200, 100], {}, "children": [{}]}})", group, children);
        auto made = Template::FromText(text, "view");
        EXPECT_EQ(made->Check(), std::vector<std::string>()) << text;
        view = made->Instantiate(&canvas->GetTransform());
        Frames(1);
    }
    std::string Places(const Transform* below = nullptr) const {
        if (!below) below = &view->transform;
        // Corner 1 is the upper left. World y grows upwards, so the y difference below is taken
        // the other way round: a child 4 units under the view's top gives 4, not -4. Each entry
        // ends with ", ", the last one too, and so do the expected strings.
        Vector3 corner = RectTransform::Of(*below)->WorldCorners()[1];
        std::string all;
        for (Transform* child : below->Children()) {
            const RectTransform& rect = *RectTransform::Of(*child);
            Vector3 at = rect.WorldCorners()[1];
            all += fmt::format("{:g} {:g} {:g} {:g}, ", at.x - corner.x, corner.y - at.y, rect.Size().x,
                               rect.Size().y);
        }
        return all;
    }
};

// Children by their names, "word icon".
static std::string Some(const std::string& names) {
    // A word gets its size from what its Pane prefers, an icon from its own rectangle.
    const std::map<std::string, std::string> all = {
        {"word", R"({"Pane": {"content": [30, 20]}})"},
        {"icon", R"({"size": [10, 10]})"},
        {"greedy", R"({"Pane": {"content": [30, 20]}, "LayoutElement": {"flexibleWidth": 1}})"},
        {"wide", R"({"Pane": {"content": [300, 20]}, "LayoutElement": {"minWidth": 100}})"},
        {"free",
         R"({"anchor": "top left", "at": [7, -7], "size": [1, 1], "LayoutElement": {"ignoreLayout": true}})"},
        {"hidden", R"({"active": false, "anchor": "top left", "size": [50, 50]})"}};
    std::vector<std::string> found;
    std::string name;
    // The names are split at blanks and may repeat; one that isn't in the table makes at() throw.
    for (std::istringstream words(names); words >> name;) found.push_back(all.at(name));
    return fmt::format("{}", fmt::join(found, ", "));
}

TEST_F(UiLayout, RowsColumnsAndGrids) {
    // In the first row the icon stands at 3 + 30 + 5 = 38. With "greedy" the preferred widths take
    // 30 + 30 + 10 = 70 of 200, and the flexible child gets the other 130 on top of its 30. Two
    // "wide" ones would like 600, so both shrink to their minimum of 100. Expanded icons each get
    // half of the 180 to spare, a slot of 100, and stand in its middle at 45.
    struct Case {
        const char *name, *group, *children, *places;
    };
    // The reversed column puts the icon at 70 and the word below it at 80, but Places still lists
    // the word first, as it is the first child. The grid fits 90 + 10 + 90 = 190 into 200, so its
    // third cell starts a row at 40 + 5 = 45. A cell width of 0 is worked out: (200 - 10 - 10 -
    // 20) / 2 = 80.
    for (const auto& [name, group, children, places] : {
             Case{"a row", R"("HorizontalLayoutGroup": {"spacing": 5, "padding": {"left": 3, "top": 4}})",
                  "word icon", "3 4 30 20, 38 4 10 10, "},
             Case{"in its middle", R"("HorizontalLayoutGroup": {"childAlignment": "MiddleCenter"})",
                  "word icon", "80 40 30 20, 110 45 10 10, "},
             Case{"one takes the rest", R"("HorizontalLayoutGroup": {})", "word greedy icon",
                  "0 0 30 20, 30 0 160 20, 190 0 10 10, "},
             Case{"all give way, but not below their least", R"("HorizontalLayoutGroup": {})", "wide wide",
                  "0 0 100 20, 100 0 100 20, "},
             Case{"expanded, own sizes", R"("HorizontalLayoutGroup": {"childControlWidth": false,
                  "childForceExpandWidth": true, "childAlignment": "UpperCenter"})",
                  "icon icon", "45 0 10 10, 145 0 10 10, "},
             Case{"a column from below", R"("VerticalLayoutGroup": {"childAlignment": "LowerRight",
                  "reverseArrangement": true})",
                  "word icon", "170 80 30 20, 190 70 10 10, "},
             Case{"who ignores it stays", R"("VerticalLayoutGroup": {})", "free icon",
                  "7 7 1 1, 0 0 10 10, "},
             Case{"who is inactive takes no room", R"("VerticalLayoutGroup": {})", "hidden icon",
                  "0 0 50 50, 0 0 10 10, "},
             Case{"a grid", R"("GridLayoutGroup": {"cellSize": [90, 40], "spacing": [10, 5]})",
                  "icon icon icon", "0 0 90 40, 100 0 90 40, 0 45 90 40, "},
             Case{"a grid of one column", R"("GridLayoutGroup": {"cellSize": [90, 40], "columns": 1,
                  "childAlignment": "UpperCenter"})",
                  "icon icon", "55 0 90 40, 55 40 90 40, "},
             Case{"columns that share the room",
                  R"("GridLayoutGroup": {"cellSize": [0, 40], "spacing": [20, 5],
                  "columns": 2, "padding": {"left": 10, "right": 10}})",
                  "icon icon icon", "10 0 80 40, 110 0 80 40, 10 45 80 40, "},
         }) {
        Make(group, Some(children));
        EXPECT_EQ(Places(), places) << name;
    }
}

TEST_F(UiLayout, AChangeWithinReachesTheOutermostOnce) {
    // The sizes come from the inside out: Box is 5 + 30 + 5 = 40 wide and 20 + 10 = 30 high, and
    // the view fits itself to 30 + 2 + 10 = 42.
    Make(
        R"("VerticalLayoutGroup": {"spacing": 2}, "ContentSizeFitter": {"horizontal": true, "vertical": true})",
        R"({"name": "Box", "VerticalLayoutGroup": {"padding": {"left": 5, "right": 5}}, "children": [
            {"name": "Text", "Pane": {"content": [30, 20]}}, {"size": [10, 10]}]}, {"size": [10, 10]})");
    EXPECT_EQ(Places(), "0 0 40 30, 0 32 10 10, ");
    EXPECT_EQ(RectTransform::Of(view->transform)->Size(), Vector2(40, 42));

    Transform& inner = *view->transform.Find("Box");
    auto* text = inner.Find("Text")->object.Get<Pane>();
    text->content = {50, 40};
    // Only the innermost rectangle is marked, yet Box and the view must both grow. The mark itself
    // moves nothing; the work waits for the end of the frame or for ForceUpdateCanvases.
    LayoutRebuilder::MarkLayoutForRebuild(text->GetRectTransform());
    EXPECT_EQ(Places(), "0 0 40 30, 0 32 10 10, ") << "not before the frame's end";
    Canvas::ForceUpdateCanvases();
    EXPECT_EQ(Places(), "0 0 60 50, 0 52 10 10, ");
    EXPECT_EQ(Places(&inner), "5 0 50 40, 5 40 10 10, ");

    // No mark here: hiding and destroying a child must call for the rebuild by themselves. What is
    // left is the text, 40 high, without the 2 of spacing, as the view has a single child again.
    inner.Child(1)->object.SetActive(false);
    Destroy(&view->transform.Child(1)->object);
    Frames(1);
    EXPECT_EQ(RectTransform::Of(view->transform)->Size(), Vector2(60, 40));
}

TEST_F(UiLayout, ARebuildUndoesWhatWasShiftedByHand) {
    Make(R"("VerticalLayoutGroup": {})", R"({"size": [10, 10]}, {"size": [20, 20]})");
    Transform& child = *view->transform.Child(1);
    // Local y grows upwards, so 9 up takes the second child from 10 to 1 in the units of Places.
    child.SetLocalPosition(child.LocalPosition() + Vector3(9, 9, 0));
    Frames(2);
    EXPECT_EQ(Places(), "0 0 10 10, 9 1 20 20, ") << "it stays until something calls for a rebuild";
    LayoutRebuilder::ForceRebuildLayoutImmediate(*RectTransform::Of(view->transform));
    EXPECT_EQ(Places(), "0 0 10 10, 0 10 20 20, ");
    // A new order among the children is enough to have them arranged again.
    child.SetAsFirstSibling();
    Frames(1);
    EXPECT_EQ(Places(), "0 0 20 20, 0 20 10 10, ");
}

}  // namespace keepfront
