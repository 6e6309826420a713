#include "engine/core/Texts.h"
#include "engine/input/Input.h"
#include "engine/platform/Device.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "ui/toolkit/Formatted.h"

namespace keepfront {

// What whoever helps a player needs to know of his machine. There is no desk to send it to: it is only shown.
class SupportForm : public UiBehaviour {
public:
    Ref<Label> facts;
    FIELDS(facts)
    ACTIONS(Close)

    void Close() { Destroy(&GetObject()); }

private:
    void OnUpdate() override {
        if (Input::Pressed(Key::Escape)) Close();
    }

    void OnWake() override {
        facts->SetText(Formatted(Texts::Find("UI.SupportFacts"),
                                 {Device::Model(), Device::OperatingSystem(),
                                  std::string(NameOf(Device::Platform())), Device::UniqueIdentifier()}));
    }
};
COMPONENT(SupportForm)

}  // namespace keepfront
