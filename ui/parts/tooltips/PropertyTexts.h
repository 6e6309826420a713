#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace keepfront {

class BulletEntity;
class CharacterData;
class Weapon;
class WeaponData;

// The short explanations of what foes and weapons can do. A text mentions such a thing by its tag,
// "<style=Detection>", also in every translation.
class PropertyTexts {
public:
    static bool HasKeyword(std::string_view description);
    // One for each tag in the text, in the game's own order. Of one weapon, or of what all towers have.
    static std::vector<std::string> GetKeywordDefinitions(std::string_view description,
                                                          const Weapon* weapon = nullptr);

    static std::vector<std::string> GetCharacterProperties(const CharacterData& character,
                                                           std::string_view between = "\n");
    // `dummyBullet` knows what effects have added.
    static std::vector<std::string> GetWeaponProperties(const WeaponData& weapon,
                                                        const BulletEntity* dummyBullet = nullptr,
                                                        std::string_view between = "\n");

    // Title and explanation of "Shield", "AoE" ...; the values stand in the text as {0} and {1}.
    static std::string GetPropertyText(std::string_view mechanic, const std::string& first = {},
                                       const std::string& second = {}, std::string_view between = "\n",
                                       const Weapon* weapon = nullptr);
};

}  // namespace keepfront
