#pragma once

#include "ui/toolkit/views/ViewRegistrar.h"

namespace keepfront {

// Lays out the canvas and brings up the view manager: at the start of the game, or when somebody first needs
// it, as in tests.
class ViewManagerInitialization {
public:
    static void Initialize(const ViewRegistrar& registrar = ViewRegistrar::Load());
};

}  // namespace keepfront
