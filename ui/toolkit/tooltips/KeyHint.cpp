#include "engine/core/Texts.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "ui/toolkit/tooltips/TooltipView.h"
#include "ui/toolkit/tooltips/UniversalTooltipTrigger.h"

namespace keepfront {

// Where the mouse rests on an element, this says what it is, and which key does the same if there is one. Its
// text may be that of the tooltip that the element has anyway.
class KeyHint final : public UiBehaviour,
                      public IPointerEnterHandler,
                      public IPointerExitHandler,
                      public IPointerDownHandler {
public:
    LocalizedString title, description;
    std::vector<std::string> keys;  // letters, or names that stand in the texts
    FIELDS(title, description, keys)

    // Whoever presses it knows it, and whoever hasn't moved the mouse asks nothing.
    void OnPointerEnter(PointerEventData& data) override {
        bool isMoved = std::ranges::count(Input::Steps(), InputKind::Move, &InputStep::kind) > 0;
        if (data.pointerId < 0 && isMoved && Input::Touches().empty()) waiting = Start(Wait());
    }
    void OnPointerDown(PointerEventData&) override { waiting.Stop(); }
    void OnPointerExit(PointerEventData&) override { Leave(); }

protected:
    void OnEnable() override {
        Texts::OnLanguageChange().Add(this, [this] { Leave(); });
    }
    void OnDisable() override {
        Texts::OnLanguageChange().RemoveAll(this);
        Leave();
    }

private:
    static constexpr float Patience = 0.5f;  // seconds
    RoutineHandle waiting;

    UniversalTooltipTrigger& Trigger() const { return *Get<UniversalTooltipTrigger>(); }

    void Leave() {
        waiting.Stop();
        if (TooltipView::IsActive(Trigger())) TooltipView::OnHideTooltip()();
    }

    Routine Wait() {
        co_await RealSeconds(Patience);
        UniversalTooltipTrigger& trigger = Trigger();
        TooltipData data = trigger.getTooltipData ? trigger.getTooltipData() : TooltipData{};
        if (!title.IsEmpty()) data.title = title.Text();
        if (!description.IsEmpty()) data.description = description.Text();
        std::string names;
        for (const std::string& key : keys) names += (names.empty() ? "" : "  ") + Texts::Find(key);
        if (!names.empty())
            data.title += fmt::format("{}<color=lamp>{}</color>", data.title.empty() ? "" : "  ", names);
        bool closesPanels = std::exchange(trigger.hideSpecialViews, false);  // nobody has pressed anything
        trigger.Show(data);
        trigger.hideSpecialViews = closesPanels;
    }
};
COMPONENT(KeyHint)

}  // namespace keepfront
