#pragma once

#include "game/data/ids/Catalogue.h"

namespace keepfront {

// Whom the player leads.
struct FactionsType {
    CATALOGUE(std::string, Keys, Faction1, Faction2, Faction3, FtueFaction)
};

}  // namespace keepfront
