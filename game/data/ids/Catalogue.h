#pragma once

// A list of ids, each of them a constant of its own name:
//
//     struct HQsType {
//         CATALOGUE(std::string, Keys, HQ01, HQ02, HQ03)
//     };
//
//     HQsType::HQ01               "HQ01"
//     for (auto& id : HQsType::Keys)
//
// The order is part of the game: whatever is drawn from a catalogue is drawn in this order.

#include "engine/core/Repeat.h"

#include <vector>

namespace keepfront {

#define CATALOGUE(Id, List, ...)         \
    using IdType = Id;                   \
    REPEAT(ID_OF_CATALOGUE, __VA_ARGS__) \
    inline static const std::vector<Id> List{__VA_ARGS__};
#define ID_OF_CATALOGUE(id) inline static const IdType id{#id};

}  // namespace keepfront
