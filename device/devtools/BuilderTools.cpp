/*
 * Opens and closes two views with F1 and F3 and fills one of them with the cheats of the run. Keys
 * are looked at in each update, but two flags set by messages decide whether they count: none
 * works before all services are initialized, and F1 also needs a run that has enabled its context.
 * The cheat view fetches its category from the singleton when it wakes.
 */
#include "device/devtools/BuilderTools.h"

#include "device/devtools/CheatUI.h"
#include "device/devtools/CurrentGameCheatCategory.h"
#include "engine/core/TypeName.h"
#include "engine/input/Input.h"
#include "framework/services/ServicesInitializer.h"
#include "game/data/signals/CheatsMessages.h"
#include "game/flow/Views.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

COMPONENT(BuilderTools)

void BuilderTools::OnInitialize() { MessageRelay::Register<CheatsEvent, ServicesEvent>(this); }

void BuilderTools::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (message == ServicesEvent::OnAllServicesInitialized) areViewsThere = true;
    if (message != CheatsEvent::EnableContext) return;
    const auto context = Signal<CheatsEvent::EnableContext>::Read(data);
    if (context.type != TypeName(typeid(CurrentGameCheatCategory))) return;
    // Closed on disabling and on enabling alike, so a list from one run doesn't stay up into the
    // next.
    Views::Close(ViewId::CheatsView);
    isRunThere = context.enable;
}

ICheatCategory& BuilderTools::Cheats() {
    // Built at the first request, as the constructor reads the database. Later calls get the same
    // object, so entered values last.
    if (!cheats) cheats = std::make_unique<CurrentGameCheatCategory>();
    return *cheats;
}

static void Switch(int32_t view) { Views::IsOpen(view) ? Views::Close(view) : Views::Open(view); }

void BuilderTools::OnUpdate() {
    if (!areViewsThere) return;
    if (Input::Pressed(Key::F1) && isRunThere) Switch(ViewId::CheatsView);
    if (Input::Pressed(Key::F3)) Switch(ViewId::DebugView);
}

class CheatsView : public BasicWindow {
public:
    Ref<Label> title;
    Ref<RectTransform> content;
    Ref<Template> cheatPrefab;
    FIELDS_OF(BasicWindow, title, content, cheatPrefab)

private:
    void OnWake() override {
        ICheatCategory& category = BuilderTools::Instance()->Cheats();
        title->SetText(category.Name());
        for (auto& cheat : category.Cheats)
            cheatPrefab->Instantiate(&content->GetTransform())->Get<CheatUI>()->Setup(*cheat);
    }
};
COMPONENT(CheatsView)

}  // namespace keepfront
