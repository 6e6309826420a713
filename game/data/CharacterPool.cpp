/*
 * Turns a character's id into its position in CharactersType::Keys, the first being 0, as a value
 * of an enum type of its own, so reordering that list changes the values.
 */
#include "game/data/CharacterPool.h"

#include "game/data/ids/CharactersType.h"

namespace keepfront {

enum class CharacterPool : int32_t {};  // the place in the catalogue

AnyEnum PoolOf(const std::string& characterId) {
    const auto& all = CharactersType::Keys;
    auto found = std::ranges::find(all, characterId);
    if (found == all.end()) throw std::out_of_range("There is no pool of '" + characterId + "'.");
    return static_cast<CharacterPool>(found - all.begin());
}

}  // namespace keepfront
