#include "engine/ui/Label.h"
#include "game/rules/RandomService.h"

namespace keepfront {

// Tells the GAME ID of the run, so that a player can read it to a friend.
class GameIdLabel : public UiBehaviour {
protected:
    void OnEnable() override { Get<Label>()->SetKey("UI.GameId", {RandomService::GetEncodedSeed()}); }
};
COMPONENT(GameIdLabel)

}  // namespace keepfront
