#pragma once

#include "engine/platform/Window.h"
#include "engine/render/SilentRenderer.h"
#include "engine/text/DistanceField.h"
#include "engine/text/Font.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasOrder.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"
#include "engine/ui/RectTransform.h"
#include "game/Services.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/placing/BlueprintHand.h"
#include "ui/hud/BlueprintAnimation.h"
#include "ui/hud/threat/FoeInfoHint.h"
#include "ui/parts/tooltips/KeyHint.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/parts/tooltips/UniversalTooltipUI.h"
#include "ui/screens/lessons/DialogUI.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/lessons/PointOfInterestService.h"
#include "ui/toolkit/views/ViewManager.h"

#include <set>

namespace keepfront {

// A rectangle of the screen, in units of the interface.
struct Area {
    Vector2 low{1e9f}, high{-1e9f};

    void Enclose(const Vector2& point) {
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    bool IsEmpty() const { return low.x >= high.x || low.y >= high.y; }
    Area Common(const Area& other) const { return {glm::max(low, other.low), glm::min(high, other.high)}; }
    // Beyond the edges of the other one, by more than a unit or two.
    bool Leaves(const Area& other) const {
        return glm::any(glm::lessThan(low + 2.5f, other.low)) ||
               glm::any(glm::greaterThan(high - 2.5f, other.high));
    }
    bool Meets(const Area& other) const {
        Area common = Common(other);
        return common.high.x - common.low.x > 2.5f && common.high.y - common.low.y > 2.5f;
    }
};

// Finds what a player can't read or press: texts that are cut off, too small, or run over something else;
// controls at the screen's edge or under each other. And what a screen tells about isn't covered by who tells
// it.
class Inspector {
public:
    float readable = 34;  // sizes from here on

    std::vector<std::string> Faults() {
        Collect();
        for (size_t i = 0; i < seen.size(); i++) {
            if (auto* label = dynamic_cast<Label*>(seen[i].graphic)) CheckText(*label, i);
        }
        for (Selectable* control : World::FindAll<Selectable>()) CheckControl(*control);
        for (KeyHint* hint : World::FindAll<KeyHint>()) {
            const bool tells = !hint->title.IsEmpty() || hint->Get<UniversalTooltipTrigger>()->getTooltipData;
            if (hint->IsWorking() && !tells) Tell(*hint, "doesn't tell what it does");
        }
        return FaultsOfTellers();
    }

    // Of tooltips, of the bubbles of lessons, and of who introduces a foe.
    std::vector<std::string> FaultsOfTellers() {
        for (TooltipView* tooltips : World::FindAll<TooltipView>()) {
            for (UniversalTooltipTrigger* subject : World::FindAll<UniversalTooltipTrigger>()) {
                if (TooltipView::IsActive(*subject))
                    CheckTeller(*tooltips->tooltipUI->backgroundTransform, Whole(subject->GetRectTransform()),
                                *subject);
            }
        }
        for (DialogUI* bubble : World::FindAll<DialogUI>()) {
            for (PointOfInterest* subject : Services::PointOfInterestService().PointedAt()) {
                auto place = subject->WorldPlace();
                CheckTeller(bubble->GetRectTransform(),
                            place ? OnTheBoard(*place) : Whole(subject->GetRectTransform()), *subject);
            }
        }
        for (HintUI* hint : World::FindAll<HintUI>())
            CheckTeller(hint->GetRectTransform(),
                        OnTheBoard(Services::GameRoundService().hq->GetTransform().Position()), *hint);
        return {faults.begin(), faults.end()};
    }

    static Area Whole(const RectTransform& rect) {
        Area area;
        for (const Vector3& corner : rect.WorldCorners()) area.Enclose(Vector2(corner));
        return area;
    }
    // Without the margin that the picture of each letter has round it.
    static Area Ink(const Graphic& graphic) {
        UiMesh mesh;
        graphic.Fill(mesh);
        const auto& letters = Font::Letters().texture;
        Area ink;
        for (size_t i = 0; i + 3 < mesh.vertices.size(); i += 4) {
            Area place, picture;
            for (size_t corner = i; corner < i + 4; corner++) {
                const UiVertex& vertex = mesh.vertices[corner];
                place.Enclose(vertex.position);
                picture.Enclose(Vector2(vertex.uv[0]) * Vector2(letters.width, letters.height));
            }
            Vector2 margin = DistanceField::Reach * (place.high - place.low) / (picture.high - picture.low);
            for (const Vector2& corner : {place.low + margin, place.high - margin})
                ink.Enclose(Vector2(graphic.GetTransform().TransformPoint(Vector3(corner, 0))));
        }
        return ink;
    }

private:
    struct Seen {
        Graphic* graphic;
        Area area;  // of what is drawn
        bool covers;
    };
    std::vector<Seen> seen;  // in front of the last veil, the hindmost first
    std::set<std::string> faults;
    const RectTransform& canvas = ViewManager::Instance().MainUICanvas().GetRectTransform();

    Area SafeArea() const {
        Rect safe = Renderer::Current().SafeArea();
        Area screen = Whole(canvas);
        float unit = ViewManager::Instance().MainUICanvas().ScaleFactor();
        Vector2 low = screen.low + Vector2(safe.x, safe.y) / unit;
        return {low, low + Vector2(safe.width, safe.height) / unit};
    }

    static float Opacity(const Graphic& graphic) {
        return CanvasGroup::Of(graphic.GetTransform()).alpha * graphic.GetColor().a * graphic.Fade().a;
    }

    void Collect() {
        Canvas::ForceUpdateCanvases();
        float width = Whole(canvas).high.x - Whole(canvas).low.x;
        for (const auto& [graphic, on, nearestMask] : CanvasOrder::Get()) {
            if (!graphic->IsWorking() || Opacity(*graphic) < 0.3f) continue;
            Area area = dynamic_cast<Label*>(graphic) ? Ink(*graphic) : Whole(graphic->GetRectTransform());
            for (const RectTransform* at = &graphic->GetRectTransform(); at; at = at->Parent()) {
                if (at->Parts().mask) area = area.Common(Whole(*at));
            }
            area = area.Common(Whole(canvas));
            if (area.IsEmpty()) continue;
            if (graphic->raycastTarget && area.high.x - area.low.x > width - 1 &&
                area.high.y - area.low.y > 600)
                seen.clear();
            auto* plate = dynamic_cast<Plate*>(graphic);
            auto* picture = dynamic_cast<Picture*>(graphic);
            seen.push_back({graphic, area, plate || (picture && picture->GetSprite())});
        }
    }

    std::string NameOf(const Component& one) const {
        std::string name;
        for (Transform* at = &one.GetTransform(); at; at = at->Parent()) {
            if (at->object.Get<Canvas>()) break;
            name = at->object.name + (name.empty() ? "" : "/") + name;
        }
        auto* label = dynamic_cast<const Label*>(&one);
        return label ? name + " \"" + label->Text() + "\"" : name;
    }
    void Tell(const Component& one, const std::string& what) { faults.insert(NameOf(one) + " " + what); }

    // As large as the foot of a tower.
    static Area OnTheBoard(const Vector3& place) {
        Area area;
        const Transform& canvas = ViewManager::Instance().MainUICanvas().GetTransform();
        for (const Vector3& side : {Right, Forward, -Right, -Forward}) {
            Vector2 seen =
                ViewManager::Instance().GetUiPositionFromWorldPos(*Camera::Main(), place + side * 0.5f);
            area.Enclose(Vector2(canvas.TransformPoint(Vector3(seen, 0))));
        }
        return area;
    }
    void CheckTeller(const RectTransform& teller, const Area& subject, const Component& named) {
        if (!teller.GetObject().IsActive()) return;
        if (Whole(teller).Meets(subject))
            Tell(named, "lies under " + NameOf(teller) + ", which tells about it");
        if (Whole(teller).Leaves(SafeArea())) Tell(teller, "leaves the screen");
    }

    void CheckText(const Label& label, size_t at) {
        const Area ink = seen[at].area, whole = Ink(label);
        if (float size = ShownSize(label); size < readable) Tell(label, fmt::format("is {:.0f} small", size));
        if (const RectTransform* box = BoxOf(label)) {
            Area room = Whole(*box);
            if (const ScrollRect* scroll = ScrollOf(label); scroll && box->Parts().mask) {
                if (scroll->vertical) room.low.y = -1e9f, room.high.y = 1e9f;
                if (scroll->horizontal) room.low.x = -1e9f, room.high.x = 1e9f;
            }
            if (whole.Meets(room) && whole.Leaves(room)) Tell(label, "leaves " + box->GetObject().name);
        }
        if (const ScrollRect* scroll = ScrollOf(label); scroll && scroll->horizontal) return;
        if (ink.Leaves(SafeArea())) Tell(label, "leaves the screen");
        // A view may hide what lies behind it.
        auto hides = [&](const Seen& other) {
            return other.covers && !ink.Leaves(other.area) && ViewOf(*other.graphic) != ViewOf(label);
        };
        if (std::any_of(seen.begin() + at + 1, seen.end(), hides)) return;
        for (size_t i = at + 1; i < seen.size(); i++) {
            const Seen& other = seen[i];
            bool isText = dynamic_cast<Label*>(other.graphic);
            if ((other.covers || isText) && ink.Meets(other.area))
                Tell(label, "lies under " + NameOf(*other.graphic));
        }
    }

    // The plate that it stands on, or what cuts it off.
    static const RectTransform* BoxOf(const Label& label) {
        const RectTransform* box = label.GetRectTransform().Parent();
        for (; box; box = box->Parent()) {
            const UiParts& parts = box->Parts();
            if (parts.mask || (parts.graphic && parts.graphic->IsWorking() && Opacity(*parts.graphic) > 0.3f))
                break;
        }
        return box;
    }
    static const BaseView* ViewOf(const Component& one) { return one.GetObject().GetInParents<BaseView>(); }
    static const ScrollRect* ScrollOf(const Component& one) {
        return one.GetObject().GetInParents<ScrollRect>();
    }

    // It may have shrunk to have room.
    static float ShownSize(const Label& label) {
        if (label.CharacterCount() == 0) return 1e9f;
        auto firstLetter = [](const Label& one) {
            UiMesh mesh;
            one.Fill(mesh);
            return mesh.vertices.empty()
                       ? 0
                       : glm::distance(mesh.vertices[0].position, mesh.vertices[2].position);
        };
        SceneObject* free = SceneObject::Create("Free");
        Label& probe = *free->Add<Label>([&](Label& one) { one.SetStyle(label.StyleName()); });
        probe.SetText(label.Text());
        probe.SetFontSize(label.FontSize());
        float was = firstLetter(probe), is = firstLetter(label);
        DestroyNow(free);
        return was > 0 ? label.FontSize() * is / was * std::abs(label.GetTransform().WorldScale().x) : 1e9f;
    }

    // In the front, one either lies free or not at all.
    void CheckControl(Selectable& control) {
        if (!control.IsWorking()) return;
        // While a building is placed and in a wave, the hand gives way until somebody points at it.
        const bool givesWay =
            BlueprintHand::Instance()->SelectedBlueprint() || Services::GameRoundService().isWaveInProgress;
        if (control.Get<BlueprintAnimation>() && givesWay) return;
        Area area = Whole(control.GetRectTransform()).Common(Whole(canvas));
        int free = 0, covered = 0;
        std::string cover;
        for (float x : {0.2f, 0.5f, 0.8f}) {
            for (float y : {0.2f, 0.5f, 0.8f}) {
                Vector2 point = glm::mix(area.low, area.high, Vector2(x, y));
                auto hits = EventSystem::RaycastAll(UICamera::ToScreen(Vector3(point, 0)));
                if (!hits.empty() && hits[0].object->transform.IsChildOf(control.GetTransform())) {
                    free++;
                } else if (!hits.empty() && !control.GetTransform().IsChildOf(hits[0].object->transform)) {
                    covered++;
                    cover = NameOf(*hits[0].graphic);
                }
            }
        }
        if (free == 0) return;
        if (ScrollOf(control)) return;
        if (covered > 0) Tell(control, "lies half under " + cover);
        if (Whole(control.GetRectTransform()).Leaves(SafeArea())) Tell(control, "leaves the screen");
    }
};

}  // namespace keepfront
