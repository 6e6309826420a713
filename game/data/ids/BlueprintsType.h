#pragma once

#include "game/data/ids/Catalogue.h"

namespace keepfront {

// The cards from which towers are built: one for each tower, and two that build another one's tower cheaper.
struct BlueprintsType {
    CATALOGUE(std::string, Keys, BPCB01, BPCB01R, BPCB02, BPCB03, BPCB03R, BPCB04, BPCB05, BPCB06, BPCB07,
              BPCB07R, BPCB08, BPCB09, BPCB10, BPCB11, BPCB12, BPCB12A, BPCB13, BPCB14, BPCB15, BPCB15R,
              BPCB16, BPCB17, BPCB17R, BPCB18, BPCB18R, BPCB19, BPCB20, BPCB21, BPF101, BPF101R, BPF102,
              BPF106, BPF1H07CB01, BPF1H09CB01, BPF1H10CB01, BPF201, BPF202, BPF207, BPF2H06F201, BPF2H09CB01,
              BPF2H10CB01, BPF301, BPF301A, BPF302, BPF3H07CB01, BPF3H07CB01A, BPF3H10CB01, BPF3H10CB01A,
              BPF3H10SB01, BPSB01, BPSB02, BPSB02A, BPSB04, BPSB06, BPSB07, BPSB07A)
};

}  // namespace keepfront
