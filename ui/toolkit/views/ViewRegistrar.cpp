/*
 * Reads views.json into a registrar and names each view after its key, from which its number is
 * hashed.
 */
#include "ui/toolkit/views/ViewRegistrar.h"

#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/TextHash.h"

namespace keepfront {

int32_t ViewInfo::Compare(const ViewInfo& a, const ViewInfo& b) {
    // Dialogs share the key 1073741823, so even a view on Loading, 16, sorts before them.
    auto key = [](const ViewInfo& one) {
        return one.isDialog ? (1 << 30) - 1 : static_cast<int32_t>(one.layerID);
    };
    if (key(a) != key(b)) return key(a) < key(b) ? -1 : 1;
    return a.viewID.compare(b.viewID);
}

int32_t ViewInfo::ViewID() const { return TextHash(viewID); }

ViewRegistrar ViewRegistrar::Load() {
    ViewRegistrar registrar;
    ReadText(ReadContent("views.json"), registrar, "views.json");
    // FIELDS leaves viewID out, so reading doesn't fill it.
    for (auto& [name, info] : registrar.views) info.viewID = name;
    return registrar;
}

}  // namespace keepfront
