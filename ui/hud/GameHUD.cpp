#include "ui/hud/BlueprintHandUI.h"
#include "ui/hud/DoctrineLog.h"
#include "ui/hud/threat/FoeInfoHint.h"
#include "ui/toolkit/controls/StyledControls.h"
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

// What stands on the screen during a run. It stays, but what the player has opened in it closes.
class GameHUD : public BasicView {
public:
    Ref<DoctrineLogUI> doctrineLog;
    Ref<BlueprintHandUI> hand;
    Ref<FoeInfoHint> newFoe;
    Ref<StyledToggle> damageList;
    FIELDS_OF(BasicView, doctrineLog, hand, newFoe, damageList)

    bool Back() override {
        if (hand->Back() || doctrineLog->Back() || newFoe->Back()) return true;
        const bool isOpen = damageList->IsOn();
        damageList->SetIsOn(false);
        return isOpen;
    }
};
COMPONENT(GameHUD)

}  // namespace keepfront
