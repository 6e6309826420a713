#pragma once

#include "game/data/ids/AllyCharactersType.h"
#include "game/data/ids/EnemyCharactersType.h"

#include <algorithm>

namespace keepfront {

// Everybody who walks or flies: both sides, by their ids.
struct CharactersType {
    inline static const std::vector<std::string> Keys = [] {
        std::vector<std::string> all;
        std::ranges::merge(AllyCharactersType::Keys, EnemyCharactersType::Keys, std::back_inserter(all));
        return all;
    }();
};

}  // namespace keepfront
