#pragma once

#include "engine/ui/UiBehaviour.h"

namespace keepfront {

// Keeps its element off the notches and round corners of a phone's screen.
class SafeAreaFixer : public UiBehaviour {
protected:
    void OnWake() override;
};

}  // namespace keepfront
