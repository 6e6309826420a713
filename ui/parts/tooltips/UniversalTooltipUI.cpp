/*
 * Fills the tooltip panel, styles it and places it beside an anchor. SetStyle has to come before
 * Show, which reads the stored style for alignment, offset and forced height. Show picks a side
 * and a point, and SetRootPosition makes the root visible and starts a check at the end of the
 * frame; if the panel sticks out, it then slides back inside. Three routine handles hold the late
 * steps, so that a new request can stop what an earlier one still has running.
 */
#include "ui/parts/tooltips/UniversalTooltipUI.h"

#include "engine/core/Ordered.h"
#include "engine/core/Time.h"
#include "engine/render/Renderer.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Plate.h"
#include "framework/util/FormatNumber.h"
#include "game/data/effects/GameEffectValue.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/player/SkillData.h"
#include "ui/parts/tooltips/SkillItemUI.h"
#include "ui/parts/tooltips/TooltipPlacement.h"
#include "ui/parts/tooltips/TooltipUI.h"
#include "ui/parts/tooltips/WeaponDetailUI.h"
#include "ui/toolkit/ContentPictures.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/views/RectTransformExtensions.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(UniversalTooltipUI)

// -- what it shows ----------------------------------------------------------------------

bool TooltipSection::Begin(bool hasRows) {
    // The rows have to go at once: the loop waits for the child count to fall and would not end if
    // they were only marked for removal. New rows are therefore added to an empty container.
    Transform& rows = container->GetTransform();
    while (rows.ChildCount()) DestroyNow(&rows.Children().back()->object);
    section->SetActive(hasRows);
    return hasRows;
}

void TooltipSection::Fill(const std::vector<std::string>& lines) {
    if (!Begin(!lines.empty())) return;
    for (const std::string& line : lines) Add<Label>().SetText(line);
}

static std::string Shortened(float value) { return FormatNumber::FormatFloatByK(value, 100000); }

void UniversalTooltipUI::SetData(const TooltipData& data) {
    ShowText(titleText, data.title);
    ShowText(descriptionText, data.description);

    // A cost of 0 is still shown; -1 or less hides the group. The stat below follows the same
    // rule.
    costGO->SetActive(data.costValue > -1);
    costValueLabel->SetText(Shortened(data.costValue));
    if (data.costValue > -1) {
        costIconImage->SetSprite(ContentPictures::Of(data.currencyType));
    }
    statsGO->SetActive(data.statValue > -1);
    statsValueLabel->SetText(Shortened(data.statValue));

    std::vector<std::string> told = data.skills;  // that of the lessons' hero has no texts
    // This works on a copy and comes before Begin, so that a list of nothing but untitled skills
    // hides the whole section and leaves no empty heading.
    std::erase_if(told, [](auto& id) { return SkillData::ResourceLoad(id).skillTitleLocString.IsEmpty(); });
    if (skills.Begin(!told.empty())) {
        for (const std::string& id : told) skills.Add<SkillItemUI>().Initialize(id, false);
    }
    dpsStats->SetActive(!data.dps.empty());
    // The labels are a fixed set: with three values and two labels the third value is dropped.
    for (size_t i = 0; i < std::min(data.dps.size(), dpsTexts.size()); i++)
        dpsTexts[i]->SetText(std::to_string(Truncate<int64_t>(data.dps[i])));
    ShowWeapons(data);
    illustrationGO->SetActive(data.illustration);
    if (data.illustration) illustrationImage->SetSprite(data.illustration);
    properties.Fill(data.properties);

    std::vector<std::string> priorities;
    // The text key is built from the name of the enum value, so renaming a value needs a text
    // under the new key as well.
    for (TargetingPriority one : data.targetingPriorities)
        priorities.push_back(Texts::Find("UI." + std::string(NameOf(one))));
    targetingPriorities.Fill(priorities);

    unlockCondition->SetActive(!data.unlockText.empty());
    unlockConditionText->SetText(data.unlockText);
}

// Each weapon once, as its first slot has it.
void UniversalTooltipUI::ShowWeapons(const TooltipData& data) {
    // The key is the address of the weapon data: two slots count as the same weapon only if they
    // refer to the same object.
    OrderedMap<const WeaponData*, bool> distinct;
    for (const WeaponSlotData& slot : data.weaponSlotDatas) distinct.Add(&*slot.weaponData, slot.enable);
    if (!weapons.Begin(!distinct.empty())) return;
    for (auto& [weapon, isEnabled] : distinct)
        weapons.Add<WeaponDetailUI>().Initialize(*weapon, isEnabled, data.ForcedAlignment, data.carrier);
}

// -- how it looks -----------------------------------------------------------------------

void UniversalTooltipUI::OnWake() {
    // Taken before any style is applied, since SetStyle overwrites these very values. Without them
    // a tooltip would inherit the height and scale of the one before it.
    initialHeight = backgroundTransform->Size().y;
    initialPosition = backgroundTransform->AnchoredPosition();
    initialScale = backgroundTransform->GetTransform().LocalScale();
}

void UniversalTooltipUI::SetStyle(const TooltipStyle& newStyle) {
    using Axis = RectTransform::Axis;
    style = newStyle;
    // Show needs a side to choose from, so no alignment at all becomes the upper right.
    if (style.alignment == TooltipAlignment::None) style.alignment = TooltipAlignment::UpperRight;
    rootTransform->SetSizeWithCurrentAnchors(Axis::Horizontal, style.maxWidth);

    RectTransform& background = *backgroundTransform;
    if (auto* graphic = background.Get<Graphic>()) graphic->SetColor(style.color);
    Vector2 scale = style.scaleUp.value_or(Vector2(initialScale));
    background.GetTransform().SetLocalScale(Vector3(scale, initialScale.z));

    bool isForced = style.forcedHeight.has_value();
    // With a forced height the background leaves the layout: its pivot goes to the upper right
    // corner, and width and position are set by hand below, as the layout no longer does it.
    // Otherwise the pivot is the middle until Show replaces it.
    background.SetPivot(Vector2(isForced ? 1 : 0.5f));
    background.SetSizeWithCurrentAnchors(Axis::Vertical, style.forcedHeight.value_or(initialHeight));
    if (auto* element = background.Get<LayoutElement>()) element->ignoreLayout = isForced;
    if (isForced) {
        background.SetSizeWithCurrentAnchors(Axis::Horizontal, style.maxWidth);
        background.SetAnchoredPosition(initialPosition);
    }
    LayoutRebuilder::MarkLayoutForRebuild(*rootTransform);
}

// -- where it stands ----------------------------------------------------------------------

void UniversalTooltipUI::Hide() {
    // A clamp that is still waiting would end in SetRootPosition and make the root visible again
    // after it was hidden.
    placing.Stop();
    rootTransform->GetObject().SetActive(false);
}

// The point is tested in the background's own space, so a scaled panel is hit where it is seen. A
// hidden root covers nothing.
bool UniversalTooltipUI::Covers(const Vector2& screen) const {
    const RectTransform& panel = *backgroundTransform;
    return rootTransform->GetObject().IsActive() &&
           panel.GetRect().Contains(UICamera::ScreenToRectTransformLocal(panel, screen));
}

void UniversalTooltipUI::Show(RectTransform& anchor) {
    Vector2 screen(Renderer::Current().ScreenSize());
    auto place = TooltipPlacement::Choose(UICamera::ToScreen(anchor.GetTransform().Position()), screen,
                                          style.alignment);
    rootTransform->SetPivot(place.Pivot());
    if (!style.forcedHeight)
        backgroundTransform->SetPivot(place.Pivot());  // there it stays when it is larger
    if (auto* layout = rootTransform->Get<LayoutGroup>()) layout->childAlignment = place.Alignment();

    // The anchor may belong to another canvas, so its point goes through screen space into the
    // rectangle of this panel.
    Vector2 point = UICamera::ToScreen(place.PointOn(anchor.WorldCorners()));
    Vector2 position = UICamera::ScreenToRectTransformLocal(GetRectTransform(), point);
    // An explicit vector takes precedence; otherwise the single offset counts on both axes. The
    // placement's direction gives the signs.
    position -= place.direction * style.offsetByVector2.value_or(Vector2(style.offset));
    placing.Stop();
    moving.Stop();  // the way back of the last one
    // Positions count from the middle, so only one in the left half may need the left edge. That
    // clamp depends on the width, which is known only after the layout, and the root is not placed
    // until then.
    if (position.x < 0) {
        placing = Start(ClampToLeftEdge(position));
    } else {
        SetRootPosition(position);
    }
}

// When the layout has said how wide it is.
Routine UniversalTooltipUI::ClampToLeftEdge(Vector2 position) {
    co_await FrameEnd();
    const Canvas* canvas = GetRectTransform().GetCanvas();
    // The safe area is in pixels and is divided by the canvas scale: 2000 pixels at a factor of 2
    // put the left edge at -500. A panel 300 wide with its pivot at 0.5 may then stand no further
    // left than -350, so -400 becomes -350.
    float left = -0.5f * Renderer::Current().SafeArea().width / (canvas ? canvas->ScaleFactor() : 1);
    float width = backgroundTransform->GetTransform().LocalScale().x * backgroundTransform->Size().x;
    position.x = std::max(position.x, left + width * rootTransform->Pivot().x);
    SetRootPosition(position);
}

void UniversalTooltipUI::SetRootPosition(const Vector2& position) {
    rootTransform->SetAnchoredPosition(position);
    rootTransform->GetObject().SetActive(true);
    // Each new position gets one check of its own; an older one still waiting would otherwise run
    // as well and start a second slide.
    checking.Stop();
    checking = Start(CheckBounds());
}

Routine UniversalTooltipUI::CheckBounds() {
    // The layout has to settle first, or the check would measure the size that the previous
    // content had.
    co_await FrameEnd();
    Vector2 shift = WayBackInside();
    // This is a squared length: a shift shorter than about 0.00001 counts as none and starts no
    // slide.
    if (glm::dot(shift, shift) < 9.9999994e-11f) co_return;
    moving.Stop();
    moving = Start(SmoothMove(shift, 0.25f));
}

Vector2 UniversalTooltipUI::WayBackInside() const {
    // The shift that would bring the background inside; zero on an axis means that nothing sticks
    // out there.
    Vector2 shift = WayInto(GetRectTransform(), *backgroundTransform);
    // The pages of the codex are full: there it goes to the other side of what it explains.
    if (shift.x != 0 && ViewManager::Instance().IsViewActive(ViewId::CodexView)) {
        constexpr float Padding = -100;
        const Transform& background = backgroundTransform->GetTransform();
        const float width = backgroundTransform->Size().x, x = background.LocalPosition().x;
        // The side is judged from the middle of this panel, and both cases mirror each other. With
        // a width of 300, x = -50 on the left gives a shift of -100 - 50 + 300 = 150, and x = 50
        // on the right gives 50 - 300 + 100 = -150.
        const bool isLeft = GetTransform().InverseTransformPoint(background.Position()).x < 0;
        shift.x = isLeft ? Padding + x + width : x - width - Padding;
    }
    return shift;
}

// All of it: the layout of the root would put the background back. In real time, since menus stop the game.
Routine UniversalTooltipUI::SmoothMove(Vector2 offset, float duration) {
    const Vector2 start = rootTransform->AnchoredPosition();
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += Time::RealDelta();
        // Counted from the start and not added up, so uneven frames leave no error. Half way
        // through the time it has gone half the way, and smoothstep stops at 1, so a last frame
        // that overshoots 0.25 still lands exactly on the target.
        rootTransform->SetAnchoredPosition(start + offset * glm::smoothstep(0.0f, duration, elapsed));
        co_await NextFrame();
    }
}

}  // namespace keepfront
