#pragma once

namespace keepfront {

class CharacterData;

// What a foe or an ally has to lose. It grows with the run.
struct Toughness {
    float health = 0, shield = 0;

    // As he would come in this round, or in a first one where there is no run.
    static Toughness Of(const CharacterData& one);

    static float BasicHealth(const CharacterData& one);  // on which percentages of growth are reckoned
};

}  // namespace keepfront
