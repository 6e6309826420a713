/*
 * Stores a set of effect types as one bit for each enum item, so membership is a bit test and
 * joining two sets is an OR.
 */
#pragma once

#include "game/data/effects/GameEffectType.h"

#include <bitset>
#include <initializer_list>

namespace keepfront {

// A set of effect types.
class GameEffectTypes {
public:
    GameEffectTypes() = default;
    GameEffectTypes(std::initializer_list<GameEffectType> types) {
        for (GameEffectType type : types) bits.set(static_cast<size_t>(type));
    }

    bool Contains(GameEffectType type) const { return bits[static_cast<size_t>(type)]; }

    GameEffectTypes operator|(const GameEffectTypes& other) const {
        GameEffectTypes both = *this;
        both.bits |= other.bits;
        return both;
    }

private:
    // Enum values are the bit positions, so they must lie below the number of items.
    std::bitset<EnumItems<GameEffectType>().size()> bits;
};

}  // namespace keepfront
