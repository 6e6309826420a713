#pragma once

#include "game/data/ids/Catalogue.h"

namespace keepfront {

// What the player builds. An A at the end marks a variant, an R the same machine in brass.
struct TowersType {
    CATALOGUE(std::string, Keys, CB01, CB01R, CB02, CB03, CB03R, CB04, CB05, CB06, CB07, CB07R, CB08, CB09,
              CB10, CB11, CB12, CB12A, CB13, CB14, CB15, CB15R, CB16, CB17, CB17R, CB18, CB18R, CB19, CB20,
              CB21, F101, F101R, F102, F106, F1H07CB01, F1H10CB01, F201, F202, F207, F2H09CB01, F2H10CB01,
              F301, F301A, F302, F3H07CB01, F3H07CB01A, F3H10CB01, F3H10CB01A, F3H10SB01, SB01, SB02, SB02A,
              SB04, SB06, SB07, SB07A)
};

}  // namespace keepfront
