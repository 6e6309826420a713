#pragma once

#include "engine/ui/UiBehaviour.h"

namespace keepfront {

// Keeps its element off the notches and round corners of a phone's screen.
class SafeAreaFixer : public UiBehaviour {
protected:
    void OnWake() override;
};

// For veils and grounds below such an element: where they are stretched, they reach to the edges of the
// screen.
class WholeScreen : public UiBehaviour {
protected:
    void OnWake() override;
};

}  // namespace keepfront
