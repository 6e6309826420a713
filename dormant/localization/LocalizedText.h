#pragma once

#include "dormant/localization/Localization.h"
#include "framework/messaging/MessageRelay.h"

namespace keepfront {

// Lets the label on its object show a text by its id, with values in place of "{name}", and follows the
// player's language.
class LocalizedText : public Component, public IMessageObserver {
public:
    using Parameters = std::map<std::string, std::string>;
    using LocalizationMethodCallback = std::function<std::string()>;

    FIELDS(locID, nonLocalized)

    const std::string& GetID() const { return locID; }
    void SetID(const std::string& id, bool display = true);
    bool NonLocalized() const { return nonLocalized; }

    // The values are texts, or ids of texts if localized.
    void SetParameters(Parameters values, bool localized);
    void SetParameter(const std::string& key, const std::string& value, bool localized);
    void SetColorTagOnParameter(const std::string& key, const std::string& hexadecimalColor);

    void SetEmpty(bool empty);
    void SetRawDisplayValue(const std::string& value);  // as it is; parameters mean nothing any more
    // Asked now, and again whenever the language changes.
    void SetProcessTextMethodCallback(LocalizationMethodCallback method);

    Label* TextComponent();
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    virtual void SetDisplayValue(const std::string& value);

private:
    std::string locID = "NONE";
    bool nonLocalized = false, isEmpty = false, rawValue = false;
    Ref<Label> textComponent;
    InitialFontValues initialFontValues;
    Parameters parameters, localizedParameters, colorTags;
    LocalizationMethodCallback processTextCallback;

    std::string ProcessedText() const;
};

}  // namespace keepfront
