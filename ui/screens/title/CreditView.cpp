#include "ui/toolkit/controls/StyledControls.h"
#include "ui/toolkit/views/BasicView.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

// Who made what the game stands on.
class CreditView : public BasicView {
public:
    Ref<StyledButton> backButton;
    FIELDS_OF(BasicView, backButton)
    ACTIONS(OnClickBackButton)

    void OnClickBackButton() { ViewManager::Instance().RemoveView(ViewId::CreditsView); }
};
COMPONENT(CreditView)

}  // namespace keepfront
