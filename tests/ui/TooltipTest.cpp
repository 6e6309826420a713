/*
 * Checks where tooltips stand, when they come and go, and what they tell. The choice of a place is
 * tested as plain calculation; other tests build small objects from template texts and tap or fill
 * them. A trigger supplies its content through the getTooltipData callback, the tooltip view shows
 * it, and OnHideTooltip puts it away without having to know which trigger opened it.
 */
#include "dormant/ui/TypedTooltips.h"
#include "engine/input/Input.h"
#include "framework/services/ServiceHub.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/fighters/WeaponData.h"
#include "game/rules/GameEffectsService.h"
#include "tests/Stage.h"
#include "ui/parts/tooltips/PropertyTexts.h"
#include "ui/parts/tooltips/SimpleTooltipUI.h"
#include "ui/parts/tooltips/TooltipPlacement.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/parts/tooltips/UniversalTooltipUI.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/views/RectTransformExtensions.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {
namespace {

// A tooltip turns toward the middle as far as the allowed sides let it: side 2 near the lower left
// corner of the screen, side 6 near the upper right. Where a single side is allowed it is taken
// even if it leads outward, as for (10, 10) with LowerLeft.
TEST(Tooltip, OpensTowardTheMiddleOfTheScreen) {
    using enum TooltipAlignment;
    struct {
        Vector2 point;
        TooltipAlignment allowed;
        int side;
    } cases[] = {
        {{10, 10}, Corners, 2},        {{1800, 1000}, Corners, 6}, {{1920, 1080}, Corners, 6},
        {{960, 540}, Corners, 0},      {{10, 10}, LowerLeft, 6},   {{960, 10}, LowerCenter | UpperCenter, 1},
        {{960, 1000}, UpperCenter, 1},
    };
    for (auto& one : cases)
        EXPECT_EQ(TooltipPlacement::Choose(one.point, {1920, 1080}, one.allowed).side, one.side)
            << one.point.x << " " << one.point.y;
    // Side 2 is the element's upper right corner, (4, 2) in this rectangle, whose corners are
    // listed from the lower left one by way of the upper left. The pivot (0, 0) puts the panel's
    // own lower left corner on that point, so it extends up and to the right.
    auto place = TooltipPlacement::Choose({10, 10}, {1920, 1080}, Corners);
    EXPECT_EQ(place.Pivot(), Vector2(0, 0));
    EXPECT_EQ(place.PointOn({Vector3(0, 0, 0), Vector3(0, 2, 0), Vector3(4, 2, 0), Vector3(4, 0, 0)}),
              Vector3(4, 2, 0));
}

TEST(SimpleTooltip, CanBeShownAndPutAwayWithoutAClick) {
    Stage stage;
    // Root starts inactive, so the tooltip has to switch it on itself when shown.
    auto* made = Template::FromText(R"({ "SimpleTooltipUI": { "rootGO": "Root" },
                                         "children": [{ "name": "Root", "active": false, "CanvasGroup": {} }] })",
                                    "tooltip")
                     ->Instantiate(&ViewManager::Instance().MainUICanvas().GetTransform());
    auto& tooltip = *made->Get<SimpleTooltipUI>();
    auto& group = *tooltip.rootGO->Get<CanvasGroup>();
    // Looking at the pointer must not bring up a tooltip that nobody has asked for.
    tooltip.CheckPointer();
    EXPECT_EQ(group.Alpha(), 0);
    tooltip.Show();
    EXPECT_EQ(group.Alpha(), 1);
    // The argument decides how it goes: with false the root is switched off, with true it stays
    // active and is merely transparent. The second call follows directly on the first, so it also
    // has to switch the root on again.
    tooltip.Hide(false);
    EXPECT_FALSE(tooltip.rootGO->IsSelfActive());
    tooltip.Hide(true);
    EXPECT_TRUE(tooltip.rootGO->IsSelfActive());
    EXPECT_EQ(group.Alpha(), 0);
}

// Takes the position of a tooltip shown on its own as the measure, and expects exactly the same
// one after another tooltip was left halfway through its movement.
TEST(Tooltip, StandsWhereItBelongsWhateverWasShownBefore) {
    Stage stage;
    ViewManager& views = ViewManager::Instance();
    views.AddView(ViewId::TooltipView);
    // Doubled braces stand for single ones in the formatted text; the remaining pair takes the
    // anchor, which may be empty.
    auto add = [&](const char* anchor) {
        auto text = fmt::format(
            R"({{ {} "size": [40, 40], "UniversalTooltipTrigger": {{ "autoAlignment": ["LowerRight"] }} }})",
            anchor);
        auto* made = Template::FromText(text, "trigger")->Instantiate(&views.MainUICanvas().GetTransform());
        auto* trigger = made->Get<UniversalTooltipTrigger>();
        trigger->getTooltipData = [] { return TooltipData{.title = "A lamp", .description = "It shines."}; };
        return trigger;
    };
    auto *middle = add(""), *corner = add(R"("anchor": "bottom right",)");
    stage.Frames(2);
    // Puts away whatever is open before it taps, because a tap on a trigger whose tooltip is
    // showing could close it instead. The position is read after the given time, so a short time
    // catches the panel on its way.
    auto show = [&](UniversalTooltipTrigger* trigger, float seconds) {
        TooltipView::OnHideTooltip()();
        PointerEventData tap;
        trigger->OnPointerClick(tap);
        stage.Run(seconds);
        auto* panel = views.GetView<TooltipView>(ViewId::TooltipView)->tooltipUI->backgroundTransform.Get();
        return Vector2(panel->GetTransform().Position());
    };
    Vector2 alone = show(middle, 1);
    // The two are measured in the order they are written: after 0.05 seconds the panel still
    // stands beyond the edge, after a second it has come back.
    Vector2 outside = show(corner, 0.05f), inside = show(corner, 1);
    EXPECT_NE(outside, inside) << "it comes back into the screen";
    auto& tooltip = *views.GetView<TooltipView>(ViewId::TooltipView)->tooltipUI;
    const Rect room = tooltip.GetRectTransform().GetRect(),
               place = PlaceIn(tooltip.GetRectTransform(), *tooltip.backgroundTransform);
    // The trigger is in the bottom right corner, so the panel's right and lower edges must end on
    // those of the room, with a tenth of a unit to spare for rounding.
    EXPECT_NEAR(place.x + place.width, room.x + room.width, 0.1f) << "and no farther than it must";
    EXPECT_NEAR(place.y, room.y, 0.1f);
    show(corner, 0.1f);
    EXPECT_EQ(show(middle, 1), alone);
}

// A skill without texts gets no line: of the two skills one remains. If none remains, the whole
// section goes, so no empty heading is left behind.
TEST(Tooltip, LeavesOutSkillsWithoutTexts) {
    Stage stage;
    ViewManager::Instance().AddView(ViewId::TooltipView);
    auto& tooltip = *World::Find<TooltipView>()->tooltipUI;
    tooltip.SetData({.title = "A hero", .skills = {"FtueDrill", "F1H01S01"}});
    EXPECT_EQ(tooltip.skills.container->GetTransform().ChildCount(), 1);
    tooltip.SetData({.title = "A teacher", .skills = {"FtueDrill"}});
    EXPECT_FALSE(tooltip.skills.section->IsSelfActive());
}

TEST(Tooltip, LightsUpWhatItExplains) {
    Stage stage;
    // Each "." refers to the object itself, so the trigger colours its own picture: red while its
    // tooltip is open, blue afterwards. Both colours are expected at once, without a frame in
    // between.
    auto* made = Template::FromText(R"({ "size": [40, 40], "UniversalTooltipTrigger": {}, "Picture": {},
        "ColorChanger": { "trigger": ".", "image": ".", "colorOn": "#FF0000", "colorOff": "#0000FF" } })",
                                    "lamp")
                     ->Instantiate(&ViewManager::Instance().MainUICanvas().GetTransform());
    auto& picture = *made->Get<Graphic>();
    auto& trigger = *made->Get<UniversalTooltipTrigger>();
    trigger.getTooltipData = [] { return TooltipData{.title = "A lamp"}; };
    PointerEventData tap;
    trigger.OnPointerClick(tap);
    EXPECT_EQ(picture.GetColor(), (Color{1, 0, 0, 1}));
    TooltipView::OnHideTooltip()();
    EXPECT_EQ(picture.GetColor(), (Color{0, 0, 1, 1}));
}

// A mouse opens the tooltip on release and closes it by moving away. With a finger it stays after
// the finger is lifted, until the next tap.
TEST(Tooltip, GoesWithTheMouseAndStaysForAFinger) {
    Stage stage;
    ViewManager& views = ViewManager::Instance();
    views.AddView(ViewId::TooltipView);
    // The same must hold for an element that also carries a key hint.
    for (const char* more : {"", R"("KeyHint": {},)"}) {
        SCOPED_TRACE(more);
        auto text = fmt::format(
            R"({{ "size": [90, 90], "UniversalTooltipTrigger": {{}}, {} "Picture": {{}} }})", more);
        auto* made = Template::FromText(text, "key")->Instantiate(&views.MainUICanvas().GetTransform());
        auto& trigger = *made->Get<UniversalTooltipTrigger>();
        trigger.getTooltipData = [] { return TooltipData{.title = "A lamp"}; };
        const Vector2 key = UICamera::ToScreen(made->transform.Position());
        stage.Run(0.7f);
        // Runs two frames before it looks, so that the input told just before has been taken in.
        auto isShown = [&] {
            stage.Frames(2);
            return TooltipView::IsActive(trigger);
        };
        Input::TellMouse(key);
        Input::TellMouseButton(0, true);
        EXPECT_FALSE(isShown());
        Input::TellMouseButton(0, false);
        EXPECT_TRUE(isShown());
        // The element is 90 wide and the pointer was at its middle, so 200 to the right is well
        // outside.
        Input::TellMouse(key + Vector2(200, 0));
        EXPECT_FALSE(isShown());

        for (bool isOpen : {true, false}) {  // a second tap puts it away
            Input::TellTouch(1, TouchPhase::Began, key);
            stage.Frames(2);
            Input::TellTouch(1, TouchPhase::Ended, key);
            EXPECT_EQ(isShown(), isOpen);
        }
        // The next pass puts its element in the same place, where this one would otherwise still
        // lie under the pointer.
        DestroyNow(made);
    }
}

TEST(Tooltip, ExplainsTheKeywordsOfAText) {
    Stage stage;
    EXPECT_FALSE(PropertyTexts::HasKeyword("<style=Reroll>another</style>"));
    // A keyword used twice is explained once. The lines don't keep the order of the text: Anti-Air
    // comes before Reroll, though it is mentioned later.
    auto lines = PropertyTexts::GetKeywordDefinitions(
        "<style=RerollKeyword>x</style> <style=AntiAir>y</style> <style=AntiAir>z</style>");
    // ASSERT, since both lines are read by index below.
    ASSERT_EQ(lines.size(), 2);
    EXPECT_TRUE(lines[0].starts_with("<b>Anti-Air</b>\n")) << lines[0];
    EXPECT_TRUE(lines[1].starts_with("<b>Reroll</b>\n")) << lines[1];
    EXPECT_EQ(PropertyTexts::GetPropertyText("Dividing", "3", "Crawlers"),
              "<b>Dividing</b>\nLeaves 3 Crawlers where it falls.");
}

TEST(Tooltip, TellsOnlyWhatThereIsToTell) {
    Stage stage;
    auto effects = ServiceHub::CreateService<GameEffectsService>();
    // The service is started and given a frame before the tooltips are filled.
    Routines::Start(std::move(effects));
    stage.Frames(1);
    // Both tooltip types sit on the same object and share its labels and containers, so each has
    // to replace or hide whatever the other has left there.
    auto from = Template::FromText(R"({ "children": [
        { "name": "Title", "Label": {} }, { "name": "Text", "Label": {} }, { "name": "Damage", "Label": {} },
        { "name": "Properties", "children": [{ "name": "Lines", "size": [10, 10] }] }, { "name": "Rules", "children": [{ "name": "Lines", "size": [10, 10] }] } ],
        "WeaponTooltipUI": { "titleText": "Title", "descriptionText": "Text", "statsGO": "Damage", "statsValueLabel": "Damage",
            "propertiesGO": "Properties", "propertiesContainer": "Properties/Lines",
            "targetingPrioritiesGO": "Rules", "targetingPrioritiesContainer": "Rules/Lines" },
        "CharacterTooltipUI": { "titleText": "Title", "descriptionText": "Text", "statsGO": "Damage", "statsValueLabel": "Damage",
            "propertyContainer": "Properties/Lines", "weaponContainer": "Rules/Lines" } })",
                                   "Tooltips");
    SceneObject& made = *from->Instantiate(&ViewManager::Instance().MainUICanvas().GetTransform());
    auto text = [&](const char* path) { return made.transform.Find(path)->object.Get<Label>()->Text(); };
    auto isShown = [&](const char* path) { return made.transform.Find(path)->object.IsSelfActive(); };
    auto lines = [&](const char* path) { return made.transform.Find(path)->ChildCount(); };

    auto& weapon = *made.Get<WeaponTooltipUI>();
    // The two live stats of 60000 must appear as one shortened figure, 120K.
    weapon.SetData(WeaponData::ResourceLoad("Omega_emitter"), nullptr, {},
                   {LiveStat(0, 60000), LiveStat(0, 60000)});
    EXPECT_EQ(text("Damage"), "120K");
    EXPECT_EQ(lines("Rules/Lines"), 1);
    // Of something unknown only the title stays; text, damage and both lists go.
    weapon.SetUnknownData("???");
    EXPECT_FALSE(isShown("Damage") || isShown("Text") || isShown("Properties") || isShown("Rules"));

    auto& foe = *made.Get<CharacterTooltipUI>();
    // Properties was hidden just above, so the character tooltip has to show it again. It knows
    // only the inner Lines, yet their parent is what must appear and disappear.
    foe.SetData(&CharacterData::ResourceLoadEnemy("F18"), nullptr, false, true);
    EXPECT_TRUE(isShown("Properties"));
    EXPECT_GT(lines("Properties/Lines"), 0);
    // Without data the foe counts as unknown, and the lists filled for the one before must not
    // stay visible.
    foe.SetData(nullptr, nullptr, false, true);
    EXPECT_EQ(text("Title"), "???");
    EXPECT_FALSE(isShown("Properties") || isShown("Rules"));
}

}  // namespace
}  // namespace keepfront
