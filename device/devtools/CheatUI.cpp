/*
 * Builds the controls for a cheat and ties them to its parameters. Setup fills the row, and Show
 * picks a toggle, a dropdown or a typed field for each parameter. The field itself knows nothing
 * of parameters: it works through the read, write and step functions that ShowField gives it.
 * These functions and the listeners keep bare pointers and references, so a cheat must outlive its
 * row.
 */
#include "device/devtools/CheatUI.h"

#include "engine/input/Input.h"
#include "ui/toolkit/controls/StyledControls.h"

#include <charconv>
#include <fmt/format.h>

namespace keepfront {

COMPONENT(CheatField)
COMPONENT(CheatUI)

// -- a typed value ---------------------------------------------------------------------------------

void CheatField::OnStart() {
    // The functions must be set by now: an empty step hides both buttons, and read is called at
    // once.
    for (SceneObject* button : {less.Get(), more.Get()}) button->SetActive(step != nullptr);
    label->SetText(read());
}

// Finds the character by the key's distance from the first of its range, which needs digits and
// letters to be contiguous in Key: C lies 2 after A and gives 'c'. For other keys the '\0' means
// that nothing is added.
static char LetterOf(Key key) {
    auto within = [&](Key first, Key last) { return key >= first && key <= last; };
    auto from = [&](char start, Key first) {
        return static_cast<char>(start + static_cast<int32_t>(key) - static_cast<int32_t>(first));
    };
    if (within(Key::Digit0, Key::Digit9)) return from('0', Key::Digit0);
    if (within(Key::A, Key::Z)) return from('a', Key::A);
    return key == Key::Space ? ' ' : key == Key::Minus ? '-' : '\0';
}

void CheatField::OnUpdate() {
    // Each field goes through the same input steps, so only the selected one may take them.
    if (EventSystem::Selected() != &GetObject()) return;
    for (const InputStep& one : Input::Steps()) {
        if (one.kind != InputKind::KeyDown) continue;
        if (one.key == Key::Backspace && !typed.empty()) typed.pop_back();
        if (char letter = LetterOf(one.key)) typed += letter;
        // typed starts out empty, so the first letter replaces the shown value instead of
        // extending it.
        label->SetText(typed);
    }
}

void CheatField::OnSubmit() { Commit(); }
void CheatField::OnDeselect() {
    Selectable::OnDeselect();
    Commit();
}

void CheatField::Commit() {
    // The exchange empties typed, so a submit followed by a deselect writes once. With nothing
    // typed, the old value is shown again.
    if (!typed.empty()) write(std::exchange(typed, {}));
    label->SetText(read());
}

void CheatField::Step(int32_t direction) {
    step(direction);
    label->SetText(read());
}

// -- a cheat ---------------------------------------------------------------------------------------

void CheatUI::Setup(BaseCheat& cheat) {
    cheatName->SetText(cheat.DisplayName());
    acceptButton->GetObject().SetActive(cheat.IsTrigger());
    acceptButton->onClick += [&cheat] { cheat.ForceCallback(); };
    for (CheatParameter* parameter : cheat.Parameters()) Show(*parameter);
}

void CheatUI::Show(CheatParameter& parameter) {
    if (auto* flag = dynamic_cast<BoolParameter*>(&parameter)) {
        auto& toggle = Make<StyledToggle>(*boolPrefab);
        toggle.SetIsOnWithoutNotify(flag->CurrentValue());
        toggle.onValueChanged += [flag](bool isOn) { flag->SetValue(isOn); };
    } else if (auto* list = dynamic_cast<StringListParameter*>(&parameter)) {
        auto& dropdown = Make<StyledDropdown>(*listPrefab);
        dropdown.SetOptions(list->Options(), static_cast<int32_t>(list->Index()));
        dropdown.onValueChanged += [list](int32_t index) { list->SetValue(static_cast<size_t>(index)); };
    } else {
        // The chain stops at the first kind that fits. A parameter of another kind gets no
        // control.
        ShowField<IntParameter>(parameter) || ShowField<FloatParameter>(parameter) ||
            ShowField<StringParameter>(parameter);
    }
}

template <class P>
bool CheatUI::ShowField(CheatParameter& parameter) {
    auto* shown = dynamic_cast<P*>(&parameter);
    if (!shown) return false;
    auto& field = Make<CheatField>(*fieldPrefab);
    using T = std::remove_cvref_t<decltype(shown->CurrentValue())>;
    if constexpr (std::is_same_v<T, std::string>) {
        field.read = [shown] { return shown->CurrentValue(); };
        field.write = [shown](const std::string& text) { shown->SetValue(text); };
    } else {
        field.read = [shown] {
            return fmt::format(fmt::runtime(std::is_same_v<T, float> ? "{:.2f}" : "{}"),
                               shown->CurrentValue());
        };
        field.write = [shown](const std::string& text) {
            T value{};
            auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
            // The whole text must be a number that fits: "12" is taken, "12a" is dropped, and
            // Commit then shows the old value again.
            if (error == std::errc() && end == text.data() + text.size()) shown->SetValue(value);
        };
        field.step = [shown](int32_t direction) {
            shown->SetValue(shown->CurrentValue() + static_cast<T>(direction) * shown->Increment());
        };
    }
    return true;
}

}  // namespace keepfront
