#pragma once

#include "engine/core/Texts.h"
#include "game/data/effects/GameEffectData.h"

namespace keepfront {

// Whether an effect depends on where a building stands, and beside whom. Troops feel nothing of it.
bool IsOfPlace(const GameEffectData& effect);

// What effects say of themselves. Each word of content/effects.json may have texts under "Effects", in each
// language: a short name for keys, and a sentence. Whatever consists of such words alone needs no texts of
// its own.
class EffectTexts {
public:
    static bool CanName(const GameEffectList& effects);
    static bool CanTell(const GameEffectList& effects);

    static std::string Name(const GameEffectList& effects);  // "Damage +20%"
    // "Towers deal 5 % more damage." With `today` it answers what each effect has grown to, in parts that are
    // added up; an empty list leaves it as it is written.
    using Amounts = std::function<std::vector<double>(const GameEffectData&)>;
    static std::string Sentences(const GameEffectList& effects, const Amounts& today = {});

    // Puts them under a key, if all words can say themselves. A smile behind the sentences may have its own
    // key.
    static void MakeTitle(const std::string& key, const GameEffectList& effects);
    static void MakeDescription(const std::string& key, const GameEffectList& effects,
                                const std::string& aside = {});
    // The same of what is on offer: it tells what one more would add to all that the player has.
    static std::string OfferKey(const std::string& description);

    // Who walks the path himself, what he can take, and how he fights.
    static void MakeWalker(const std::string& key, const std::string& characterId);

    // One text after the other, as far as there are any.
    static void MakeSum(const std::string& key, std::vector<std::string> parts);
};

}  // namespace keepfront
