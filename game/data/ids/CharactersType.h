#pragma once

#include "game/data/Catalogue.h"

namespace keepfront {

// Everybody who walks or flies.
struct CharactersType {
    CATALOGUE(std::string, Keys, F01, F02, F03, F04, F05, F06, F07, F08, F09, F10, F11, F12, F13, F13A, F14,
              F15, F16, F17, F18, F19, F1H01, F1H10, F1O01_Chaplain, F1O02_CompanyLieutenant,
              F1O03_CompanyStandard, F1O04_CompanyBugler, F1O05_FieldMedic, F1O06_QuarterMaster,
              F1T_ProtectorM2_Grenadier, F22, F2H01, F2H02, F2H03, F2H04, F2H05, F2H06, F2H07, F2H08, F2H09,
              F2H10, F2T_VancedorMK2_PretorianGuard, F2V_Tank, F3T_AssautTeam, F3V_AssaultKopter, FE01, FE03,
              FE04, FE05, FE06, FM14, FW01, FW02, FW03, FW04, FW05, FW06, FW07, FW08, FW09, FW10, FW11)
};

}  // namespace keepfront
