#pragma once

namespace keepfront {

class CharacterData;
struct GameEffectValue;

// What a foe or an ally has to lose. It grows with the run.
struct Toughness {
    float health = 0, shield = 0;

    // As he would come in this round, or in a first one where there is no run.
    static Toughness Of(const CharacterData& one);

    static float BasicHealth(const CharacterData& one);  // on which percentages of growth are reckoned

    // How foes grow beside all effects. So many points for everybody who comes after calm waves,
    static void Embolden(GameEffectValue& health);
    // and what a giant has too much of becomes shield: that hurts nobody at the headquarters, so none decides
    // a run alone.
    static float ShieldFrom(GameEffectValue& health);
};

}  // namespace keepfront
