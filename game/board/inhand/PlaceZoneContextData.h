#pragma once

#include "game/board/Zone.h"

#include <string>

namespace keepfront {

// The zone that was dealt.
struct PlaceZoneContextData {
    Ref<Zone> ZoneToPlace;
    Ref<Zone> ZonePreview;                     // a copy of it for the display, if there is one
    std::string ForcedNeutralBuildingIdDebug;  // what it holds, if it holds anything
};

}  // namespace keepfront
