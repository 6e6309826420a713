#pragma once

#include "framework/services/ServicesInitializer.h"

namespace keepfront {

// The way to each of the game's services. One that isn't there yet raises an error.
//
//     static keepfront::RandomService& RandomService();       a getter each, and a line in InOrder
class Services {
public:
    // All services in the order of their creation: each can reach those above it.
    static ServicesInitializer::Table InOrder();
};

}  // namespace keepfront
