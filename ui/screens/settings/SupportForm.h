#pragma once

#include "engine/scene/World.h"
#include "engine/ui/Label.h"

namespace keepfront {

// What whoever helps a player needs to know of his machine. There is no desk to send it to: it is only shown.
class SupportForm : public UiBehaviour {
public:
    // By these numbers a desk knows the fields.
    static constexpr int64_t Identifier = 360043475312, Model = 360043543932, OperatingSystem = 360043545791,
                             Platform = 360043545811;

    Ref<Label> facts;
    FIELDS(facts)
    ACTIONS(Close)

    void AddHiddenField(int64_t id, std::string value);
    const std::map<int64_t, std::string>& HiddenFields() const { return hiddenFields; }
    void Close() { Destroy(&GetObject()); }

private:
    std::map<int64_t, std::string> hiddenFields;

    void OnUpdate() override;
};

}  // namespace keepfront
