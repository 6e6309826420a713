#pragma once

// What the player reads, in a language of his choice: content/texts/en.json and its like. Such a file holds
// tables within tables, and the names on the way to a text, joined by dots, are its key. {"plain": "en"} is a
// language of its own: the texts of the other one without their asides, which stand between <aside> and
// </aside> or are called "aside" themselves.

#include "engine/core/Event.h"
#include "engine/core/Json.h"

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

namespace keepfront {

class Texts {
public:
    static const std::string& Language();
    static void SetLanguage(const std::string& code);
    static Event<>& OnLanguageChange();

    // Those for which there is a file.
    static std::vector<std::string> Languages();

    // What the language lacks is read in English. A key that nobody knows answers for itself.
    static const std::string& Find(const std::string& key);
    static bool Has(const std::string& key);  // somebody has written it, or can make it

    // A text that nobody needs to write, since it can be made. It is made once in each language.
    static void Make(const std::string& key, std::function<std::string()> maker);
    static bool CanMake(const std::string& key);
    // What the made texts tell has changed. Whoever holds one reads the new words.
    static void MakeAgain();

    // Everything that a language says by itself, by key.
    static const std::unordered_map<std::string, std::string>& All(const std::string& language);
};

// A text with something else in place of each {name}. {name:one|other} offers forms to choose from.
using Filler = std::function<std::string(std::string_view name, std::string_view forms)>;
std::string Filled(std::string_view text, const Filler& filler);

// A text with values in place of {0}, {1} ... Of {0:tile|tiles} it takes the form that goes with that number
// in the player's language. Polish and Russian have three: for 1, for 2 and 0.5, for 5.
std::string Formatted(std::string_view text, const std::vector<std::string>& values);
std::string FormFor(std::string_view number, std::string_view forms);
std::string Form(std::string_view forms, size_t index);  // the last one also goes for those that lack

// A text as definitions hold it. Without a key there is none.
struct LocalizedString {
    std::string key;

    bool IsEmpty() const { return key.empty(); }
    const std::string& Text() const { return Texts::Find(key); }

    // The key of a text that designers have not given another one.
    void SetDefault(std::string otherwise) {
        if (key.empty()) key = std::move(otherwise);
    }
    bool operator==(const LocalizedString&) const = default;
};
void ReadJson(const JsonReader& from, LocalizedString& text);
void WriteJson(const LocalizedString& text, Json& to);

}  // namespace keepfront
