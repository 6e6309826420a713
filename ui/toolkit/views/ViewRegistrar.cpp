#include "ui/toolkit/views/ViewRegistrar.h"

#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/TextHash.h"

namespace keepfront {

int32_t ViewInfo::ViewID() const { return TextHash(viewID); }

ViewRegistrar ViewRegistrar::Load() {
    ViewRegistrar registrar;
    ReadText(ReadFile(Folders::Content() / "views.json").value(), registrar, "views.json");
    for (auto& [name, info] : registrar.views) info.viewID = name;
    return registrar;
}

}  // namespace keepfront
