#include "engine/ui/Canvas.h"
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

    // What nobody sees stays as it is: under the rewards all of it, with something in hand the list.
    bool Back() override {
        if (!CanvasGroup::Of(GetTransform()).interactable) return false;
        if (hand->Back() || doctrineLog->Back() || newFoe->Back()) return true;
        const bool isSeen = damageList->IsOn() && damageList->IsWorking();
        if (isSeen) damageList->SetIsOn(false);
        return isSeen;
    }
};
COMPONENT(GameHUD)

}  // namespace keepfront
