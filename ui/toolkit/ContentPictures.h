#pragma once

#include "engine/ui/Sprite.h"
#include "game/data/effects/GameEffectData.h"
#include "game/data/ids/CurrencyType.h"

namespace keepfront {

class AchievementData;
class BuildingData;
class CharacterData;
class FactionData;
class HeroData;
class SkillData;
class WeaponData;

// What stands in front of a player for something of the content. Buildings, foes and heroes are photographed
// from their models; the rest has an icon.
class ContentPictures {
public:
    static Sprite* Of(const BuildingData& building);
    static Sprite* Of(const CharacterData& character);
    static Sprite* Of(const HeroData& hero);
    static Sprite* FaceOf(const HeroData& hero);  // for small portraits
    static Sprite* Of(const FactionData& faction);
    // One of its people, who has no name: "lookout".
    static Sprite* Soldier(const FactionData& faction, const std::string& rank);
    static Sprite* Of(const WeaponData& weapon);
    static Sprite* Of(const AchievementData& achievement);
    static Sprite* Of(CurrencyType currency);

    // What shines behind the people of a faction, from top to bottom.
    static std::pair<Color, Color> GroundOf(const FactionData& faction);

    struct Medal {
        std::string icon = "doctrines";
        Color light{0.66f, 0.73f, 0.8f, 1}, color{0.3f, 0.37f, 0.47f, 1};  // upper left, lower right
        FIELDS(icon, light, color)
        Sprite* Icon() const { return Assets::Load<Sprite>("icons/" + icon); }
    };
    static const Medal& Of(const SkillData& skill);
    static const Medal& Of(const GameEffectList& effects);  // the first counts, and what it hands on
};

}  // namespace keepfront
