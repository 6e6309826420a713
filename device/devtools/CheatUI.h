#pragma once

#include "device/devtools/Cheat.h"
#include "engine/ui/Controls.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

// A text that is typed: figures, letters, blanks and a minus. It counts when the player leaves it.
class CheatField : public Selectable, public ISubmitHandler {
public:
    Ref<Label> label;
    Ref<SceneObject> less, more;
    FIELDS_OF(Selectable, label, less, more)
    ACTIONS(Increase, Decrease)

    std::function<std::string()> read;
    std::function<void(const std::string&)> write;
    std::function<void(int32_t direction)> step;  // nothing: without such buttons

    void Increase() { Step(1); }
    void Decrease() { Step(-1); }

    void OnSubmit() override;
    void OnDeselect() override;

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    std::string typed;

    void Step(int32_t direction);
    void Commit();
};

// A cheat in the list: its name, its values, and for a trigger the button that runs it.
class CheatUI : public UiBehaviour {
public:
    Ref<Label> cheatName;
    Ref<Button> acceptButton;
    Ref<RectTransform> parameters;
    Ref<Template> boolPrefab, fieldPrefab, listPrefab;
    FIELDS(cheatName, acceptButton, parameters, boolPrefab, fieldPrefab, listPrefab)

    void Setup(BaseCheat& cheat);

private:
    template <class T>
    T& Make(Template& prefab) {
        return *prefab.Instantiate(&parameters->GetTransform())->Get<T>();
    }
    void Show(CheatParameter& parameter);
    template <class P>
    bool ShowField(CheatParameter& parameter);
};

}  // namespace keepfront
