#include "ui/screens/settings/SupportForm.h"

#include "engine/core/Texts.h"
#include "engine/input/Input.h"
#include "ui/toolkit/Formatted.h"

namespace keepfront {

COMPONENT(SupportForm)

void SupportForm::OnUpdate() {
    if (Input::Pressed(Key::Escape)) Close();
}

void SupportForm::AddHiddenField(int64_t id, std::string value) {
    hiddenFields[id] = std::move(value);
    facts->SetText(
        Formatted(Texts::Find("UI.SupportFacts"), {hiddenFields[Model], hiddenFields[OperatingSystem],
                                                   hiddenFields[Platform], hiddenFields[Identifier]}));
}

}  // namespace keepfront
