/*
 * Lists the ids of the foes, in the byte order that the merge in CharactersType relies on: F13,
 * F13A, F14.
 */
#pragma once

#include "game/data/ids/Catalogue.h"

namespace keepfront {

// The swarm.
struct EnemyCharactersType {
    CATALOGUE(std::string, Keys, F01, F02, F03, F04, F05, F06, F07, F08, F09, F10, F11, F12, F13, F13A, F14,
              F15, F16, F17, F18, F19, F22, FE01, FE03, FE04, FE05, FE06, FM14, FW01, FW02, FW03, FW04, FW05,
              FW06, FW07, FW08, FW09, FW10, FW11)
};

}  // namespace keepfront
