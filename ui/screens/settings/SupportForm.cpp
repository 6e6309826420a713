#include "engine/core/Texts.h"
#include "engine/platform/Device.h"
#include "engine/ui/Label.h"
#include "ui/toolkit/Formatted.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

// What whoever helps a player needs to know of his machine. There is no desk to send it to: it is only shown.
class SupportForm : public BasicWindow {
public:
    Ref<Label> facts;
    FIELDS_OF(BasicWindow, facts)

private:
    // By these numbers a desk knows the fields.
    static constexpr int64_t Identifier = 360043475312, Model = 360043543932, OperatingSystem = 360043545791,
                             Platform = 360043545811;

    void OnWake() override {
        std::map<int64_t, std::string> hidden{{Identifier, Device::UniqueIdentifier()},
                                              {Model, Device::Model()},
                                              {OperatingSystem, Device::OperatingSystem()},
                                              {Platform, std::string(NameOf(Device::Platform()))}};
        facts->SetText(Formatted(Texts::Find("UI.SupportFacts"), {hidden[Model], hidden[OperatingSystem],
                                                                  hidden[Platform], hidden[Identifier]}));
    }
};
COMPONENT(SupportForm)

}  // namespace keepfront
