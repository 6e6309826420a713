/*
 * Lists the ids of the allies, which CharactersType merges with those of the foes; the merge needs
 * both lists sorted, so a new id belongs at its place in byte order.
 */
#pragma once

#include "game/data/ids/Catalogue.h"

namespace keepfront {

// Who fights on the player's side.
struct AllyCharactersType {
    CATALOGUE(std::string, Keys, F1H01, F1H10, F1O01_Chaplain, F1O02_CompanyLieutenant, F1O03_CompanyStandard,
              F1O04_CompanyBugler, F1O05_FieldMedic, F1O06_QuarterMaster, F1T_ProtectorM2_Grenadier, F2H01,
              F2H02, F2H03, F2H04, F2H05, F2H06, F2H07, F2H08, F2H09, F2H10, F2T_VancedorMK2_PretorianGuard,
              F2V_Tank, F3T_AssautTeam, F3V_AssaultKopter)
};

}  // namespace keepfront
