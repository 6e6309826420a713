#pragma once

#include "engine/core/Enum.h"
#include "framework/data/ManagedDataRoot.h"

#include <unordered_map>

namespace keepfront {

ENUM(Language, English = 10, French, German, Korean, Polish, Portuguese, Russian, Spanish, ChineseSimplified,
     ChineseTraditional)

// A text for one way of control: what a mouse clicks, a finger taps.
struct LocalizationValue {
    std::string locID, stringValue;
    int32_t inputType = 0;
    FIELDS(locID, stringValue, inputType)
};

// What asks for a text knows the way of control that the player uses now.
struct IInputMapper {
    virtual ~IInputMapper() = default;
    virtual int32_t CurrentValue() const = 0;
    virtual int32_t DefaultValue() const = 0;
};

// Where the module finds its texts. The registry of what designers write holds it.
class LocalizationData : public ManagedData<LocalizationData> {
public:
    std::string dataPath;             // the folder of the languages
    std::string fontReplacementPath;  // in that folder
    std::vector<std::string> keysWithAlternatingControlStyles;
    FIELDS(dataPath, fontReplacementPath, keysWithAlternatingControlStyles)

    std::shared_ptr<IInputMapper> inputMapper;
};

// All texts of one language.
class LanguageData : public ManagedData<LanguageData> {
public:
    static constexpr const char* NO_ID = "<color=#FF0000>[NO ID!]</color>";
    static constexpr const char* LOC_INVALID = "<color=#FF0000>[LOC INVALID!]</color>";

    bool isAvailable = false;  // may be chosen by itself
    keepfront::Language language = keepfront::Language::English;
    std::vector<LocalizationValue> builtInStrings, strings;  // the framework's own, and the game's, which win
    FIELDS(isAvailable, language, builtInStrings, strings)

    static std::unique_ptr<LanguageData> LoadAsset(const std::string& path);

    std::string GetString(const std::string& id) const;
    std::string GetStringWithControlType(const std::string& id) const;
    bool DoesTextExist(const std::string& id) const;
    bool IsEmpty() const;
    bool RequiresDeferredServerLoading() const;
    void Sort();
    void RebuildCache();

private:
    using Cache = std::unordered_map<std::string, std::map<int32_t, std::string>>;
    Cache cachedStrings, cachedBuiltInStrings;

    const std::string* Find(const std::string& id, int32_t style) const;
};

}  // namespace keepfront
