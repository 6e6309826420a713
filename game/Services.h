#pragma once

#include "framework/services/ServicesInitializer.h"

namespace keepfront {

class ProgressDataService;

// The way to each of the game's services. One that isn't there yet raises an error.
class Services {
public:
    // All services in the order of their creation: each can reach those above it.
    static ServicesInitializer::Table InOrder();

    static keepfront::ProgressDataService& ProgressDataService();
};

}  // namespace keepfront
