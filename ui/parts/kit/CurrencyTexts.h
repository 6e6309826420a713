#pragma once

#include "game/data/ids/CurrencyType.h"
#include "ui/parts/tooltips/TooltipData.h"

namespace keepfront {

class Currency;

// What all counters of a currency write.
struct CurrencyTexts {
    static std::string Amount(const Currency& currency);  // as the screen has it: "120", "150K/200K"
    static std::string Production(CurrencyType type);     // of the next round: "[+62]"
    static int64_t ProductionChange(CurrencyType type);   // by the land in the player's hand
    static TooltipData Tooltip(CurrencyType type);
};

}  // namespace keepfront
