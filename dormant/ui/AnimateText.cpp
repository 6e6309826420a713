#include "engine/scene/Template.h"
#include "engine/ui/Label.h"

namespace keepfront {

// Lets a text appear letter by letter.
class AnimateText : public Component {
public:
    Ref<Label> label;
    float delay = 0.05f;  // seconds between two letters
    FIELDS(label, delay)

protected:
    void OnStart() override { Start(Reveal()); }

private:
    Routine Reveal() {
        int total = label->CharacterCount();
        for (int shown = 0; shown < total; shown++) {
            label->SetMaxVisibleCharacters(shown);
            co_await Seconds(delay);
        }
        label->SetMaxVisibleCharacters(total);
    }
};
COMPONENT(AnimateText)

}  // namespace keepfront
