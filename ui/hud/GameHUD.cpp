#include "ui/hud/BlueprintHandUI.h"
#include "ui/hud/DoctrineLog.h"
#include "ui/hud/threat/FoeInfoHint.h"
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

// What stands on the screen during a run. It stays, but what the player has opened in it closes.
class GameHUD : public BasicView {
public:
    Ref<DoctrineLogUI> doctrineLog;
    Ref<BlueprintHandUI> hand;
    Ref<FoeInfoHint> newFoe;
    FIELDS_OF(BasicView, doctrineLog, hand, newFoe)

    bool Back() override { return hand->Back() || doctrineLog->Back() || newFoe->Back(); }
};
COMPONENT(GameHUD)

}  // namespace keepfront
