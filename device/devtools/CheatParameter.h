/*
 * Holds the values that cheats take: booleans, texts, numbers or one choice from a list.
 * SetDefaultValue has to come first, as it fixes the key and whether the value belongs to a
 * trigger. After that, SetValue writes a setting to the preferences and raises OnChange, while for
 * a trigger it just stores the value. The controls are chosen by the dynamic type of a parameter,
 * so a new kind needs a case there too.
 */
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Preferences.h"

#include <string>
#include <vector>

namespace keepfront {

// A value that a cheat takes. That of a setting is kept in the preferences, that of a trigger only here.
class CheatParameter {
public:
    explicit CheatParameter(std::string name) : name(std::move(name)) {}
    virtual ~CheatParameter() = default;

    const std::string& Name() const { return name; }
    Event<> OnChange;  // of a setting

    // Takes up what is kept under this key.
    virtual void SetDefaultValue(const std::string& key, bool isTrigger) = 0;

protected:
    std::string name, playerPrefsName;
    // True until SetDefaultValue runs, so that an earlier SetValue doesn't write to the
    // preferences without a key.
    bool isTrigger = true;
};

template <class T>
class ValueParameter : public CheatParameter {
public:
    explicit ValueParameter(T defaultValue, std::string name = {})
        : CheatParameter(std::move(name)), defaultValue(defaultValue), currentValue(defaultValue) {}

    const T& CurrentValue() const { return currentValue; }

    void SetValue(T value) {
        currentValue = std::move(value);
        if (isTrigger) return;
        if constexpr (std::is_same_v<T, std::string>) {
            Preferences::SetText(playerPrefsName, currentValue);
        } else if constexpr (std::is_same_v<T, float>) {
            Preferences::SetFloat(playerPrefsName, currentValue);
        } else {
            Preferences::SetInt(playerPrefsName, currentValue);
        }
        // Comes after storing, because the cheat's callback runs from here and reads the current
        // value.
        OnChange();
    }

    void SetDefaultValue(const std::string& key, bool ofTrigger) override {
        playerPrefsName = key;
        isTrigger = ofTrigger;
        // A trigger stops at this default and reads nothing, so its value lasts no longer than the
        // object.
        currentValue = defaultValue;
        if (isTrigger) return;
        if constexpr (std::is_same_v<T, std::string>) {
            currentValue = Preferences::GetText(key, defaultValue);
        } else if constexpr (std::is_same_v<T, float>) {
            currentValue = Preferences::GetFloat(key, defaultValue);
        } else {
            currentValue = static_cast<T>(Preferences::GetInt(key, defaultValue));
        }
        // Raised even when the value equals the default. Listeners must have subscribed before
        // this call, as Cheat does in its constructor.
        OnChange();
    }

private:
    T defaultValue, currentValue;
};

using BoolParameter = ValueParameter<bool>;
using StringParameter = ValueParameter<std::string>;

// A number with the step by which its buttons change it.
template <class T>
class NumberParameter : public ValueParameter<T> {
public:
    NumberParameter(T defaultValue, T increment, std::string name = {})
        : ValueParameter<T>(defaultValue, std::move(name)), increment(increment) {}
    T Increment() const { return increment; }

private:
    T increment;
};
using IntParameter = NumberParameter<int32_t>;
using FloatParameter = NumberParameter<float>;

// One of several texts. Without any, it has no value.
class StringListParameter : public CheatParameter {
public:
    explicit StringListParameter(std::vector<std::string> options, std::string name = {})
        : CheatParameter(std::move(name)), options(std::move(options)) {}

    const std::vector<std::string>& Options() const { return options; }
    size_t Index() const { return index; }
    // The index is 0 even for an empty list, so the check has to come before the access.
    std::string CurrentValue() const { return options.empty() ? "" : options[index]; }

    // An index past the end is ignored: with three options, 3 changes nothing and saves nothing.
    void SetValue(size_t value);
    void SetDefaultValue(const std::string& key, bool isTrigger) override;

private:
    std::vector<std::string> options;
    size_t index = 0;
};

}  // namespace keepfront
