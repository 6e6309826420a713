/*
 * Lists the ids of the heroes as strings: ten for each of the prefixes F1, F2 and F3, then FtueH01
 * by itself.
 */
#pragma once

#include "game/data/ids/Catalogue.h"

namespace keepfront {

// Who leads an expedition.
struct HeroesType {
    CATALOGUE(std::string, Keys, F1H01, F1H02, F1H03, F1H04, F1H05, F1H06, F1H07, F1H08, F1H09, F1H10, F2H01,
              F2H02, F2H03, F2H04, F2H05, F2H06, F2H07, F2H08, F2H09, F2H10, F3H01, F3H02, F3H03, F3H04,
              F3H05, F3H06, F3H07, F3H08, F3H09, F3H10, FtueH01)
};

}  // namespace keepfront
