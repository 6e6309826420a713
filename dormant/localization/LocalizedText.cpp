/*
 * Builds a label's text from an id, parameters and colours, and renews it when the language
 * changes. The setters that show something end in SetDisplayValue, which fits the font to the
 * language before it sets the text. Raw values and callbacks set nonLocalized, so that the id no
 * longer decides what a change of language shows.
 */
#include "dormant/localization/LocalizedText.h"

namespace keepfront {

COMPONENT(LocalizedText)

void LocalizedText::OnWake() {
    MessageRelay::Register<LocEvent>(this);
    if (!nonLocalized) SetDisplayValue(ProcessedText());
}

Label* LocalizedText::TextComponent() {
    if (!textComponent) {
        textComponent = Get<Label>();
        // Taken once, before any font replacement, since replacing and resetting work from these
        // first values. SetDisplayValue therefore fetches the label before it handles the font.
        if (textComponent) initialFontValues = {textComponent->StyleName(), textComponent->FontSize()};
    }
    return textComponent;
}

void LocalizedText::SetDisplayValue(const std::string& value) {
    Label* label = TextComponent();
    if (!label) return;
    Localization::HandleFontReplacement(*label, initialFontValues);
    label->SetText(value);
}

std::string LocalizedText::ProcessedText() const {
    if (isEmpty) return {};
    std::string text = Localization::GetText(locID);
    auto put = [&](const std::string& name, std::string value) {
        if (auto color = colorTags.find(name); color != colorTags.end())
            value = "<color=#" + color->second + ">" + value + "</color>";
        const std::string place = "{" + name + "}";
        // Moving on by the size of the value keeps one that contains its own placeholder from
        // being replaced without end. With count as 3, "{count} left" becomes "3 left", and the
        // search goes on behind the 3.
        for (size_t at = 0; (at = text.find(place, at)) != text.npos; at += value.size())
            text.replace(at, place.size(), value);
    };
    // Plain parameters go first, so they win when a name is in both maps.
    for (auto& [name, value] : parameters) put(name, value);
    for (auto& [name, id] : localizedParameters) put(name, Localization::GetText(id));
    return text;
}

void LocalizedText::SetID(const std::string& id, bool display) {
    locID = id;
    isEmpty = false;
    if (display) SetDisplayValue(ProcessedText());
}

// Replaces the whole map of one kind and leaves the other as it is; after SetRawDisplayValue it
// does nothing.
void LocalizedText::SetParameters(Parameters values, bool localized) {
    if (rawValue) return;
    isEmpty = false;
    (localized ? localizedParameters : parameters) = std::move(values);
    SetDisplayValue(ProcessedText());
}

void LocalizedText::SetParameter(const std::string& key, const std::string& value, bool localized) {
    if (rawValue) return;
    isEmpty = false;
    (localized ? localizedParameters : parameters)[key] = value;
    SetDisplayValue(ProcessedText());
}

void LocalizedText::SetColorTagOnParameter(const std::string& key, const std::string& hexadecimalColor) {
    colorTags[key] = hexadecimalColor;
    SetDisplayValue(ProcessedText());
}

// The id and the parameters stay, so SetEmpty(false) can build their text again.
void LocalizedText::SetEmpty(bool empty) {
    isEmpty = empty;
    SetDisplayValue(ProcessedText());
}

void LocalizedText::SetRawDisplayValue(const std::string& value) {
    nonLocalized = rawValue = true;
    SetDisplayValue(value);
}

void LocalizedText::SetProcessTextMethodCallback(LocalizationMethodCallback method) {
    nonLocalized = true;
    processTextCallback = std::move(method);
    SetDisplayValue(processTextCallback());
}

void LocalizedText::HandleMessage(const Message&, const std::vector<Boxed>&) {
    // The callback is asked first, because setting it also set nonLocalized, which closes the
    // branch below.
    if (processTextCallback) {
        SetDisplayValue(processTextCallback());
    } else if (locID != "NONE" && !nonLocalized) {
        SetDisplayValue(ProcessedText());
    }
}

}  // namespace keepfront
