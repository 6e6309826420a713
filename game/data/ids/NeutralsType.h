#pragma once

#include "game/data/ids/Catalogue.h"

namespace keepfront {

// What somebody left behind in the fog.
struct NeutralsType {
    CATALOGUE(std::string, Keys, NB01, NB02, NB03, NB04, NB05, NB06, NB07, NB08, NB09, NB10, NB11, NB12, NB13,
              NB14, NB15, NB16, NB17, NB18, NB19)
};

}  // namespace keepfront
