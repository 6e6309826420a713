#pragma once

#include "framework/util/MonoSingleton.h"

namespace keepfront {

class Zone;

// Where the zone in the player's hand is kept while it isn't on the board, and a copy of it for the display.
// It lies far below the world.
class ZonePreviewScreen : public MonoSingleton<ZonePreviewScreen> {
public:
    void SetZonePreview(Zone& zone);

private:
    void OnInitialize() override { GetTransform().SetPosition({0, -1000, 0}); }
};

}  // namespace keepfront
