#pragma once

#include "engine/core/Enum.h"
#include "engine/ui/Sprite.h"
#include "game/data/fighters/WeaponSlotData.h"
#include "game/data/ids/CurrencyType.h"
#include "game/data/ids/TargetingPriority.h"

#include <optional>

namespace keepfront {

class BuildingData;

// The sides and corners of an element beside which its tooltip may open.
ENUM(TooltipAlignment, None = 0, UpperLeft = 1, UpperCenter = 2, UpperRight = 4, MiddleLeft = 8,
     MiddleCenter = 16, MiddleRight = 32, LowerLeft = 64, LowerCenter = 128, LowerRight = 256, Corners = 325)
FLAGS(TooltipAlignment)

// What a tooltip says. Whatever is left out isn't shown.
struct TooltipData {
    std::string title, description;
    Ref<Sprite> illustration;
    CurrencyType currencyType = CurrencyType::Supply;
    float costValue = -1;
    float statValue = -1;             // damage done
    std::vector<std::string> skills;  // ids
    std::vector<WeaponSlotData> weaponSlotDatas;
    const BuildingData* carrier = nullptr;  // a new one with these weapons
    std::vector<std::string> properties;    // ready texts: see PropertyTexts
    std::vector<TargetingPriority> targetingPriorities;
    std::vector<float> dps;                                     // on the ground, in the air, against shields
    std::string unlockText;                                     // what opens it
    TooltipAlignment ForcedAlignment = TooltipAlignment::None;  // for the tooltips of its weapons
};

// How a tooltip looks, and where it stands.
struct TooltipStyle {
    float maxWidth = 600;
    float offset = 0;  // toward the element
    Color color;       // that of its plate is multiplied by it
    TooltipAlignment alignment = TooltipAlignment::Corners;
    std::optional<float> forcedHeight;
    std::optional<Vector2> offsetByVector2;  // in place of the offset
    std::optional<Vector2> scaleUp;
    bool hideSpecialViews = true;
};

}  // namespace keepfront
