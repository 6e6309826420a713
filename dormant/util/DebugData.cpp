#include "engine/scene/Template.h"
#include "engine/ui/Label.h"

namespace keepfront {

// Marks the label in which a template shows what is of use to those who build the game.
class DebugData : public Component {
public:
    Ref<Label> textInfo;
    FIELDS(textInfo)
};
COMPONENT(DebugData)

}  // namespace keepfront
