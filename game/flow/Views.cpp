/*
 * Sends each view either to the view manager or to a waiting list, depending on whether a template
 * for it exists. Open, Close and IsOpen hide this from the caller, while Find reaches only the
 * waiting ones.
 */
#include "game/flow/Views.h"

#include "engine/core/Files.h"
#include "engine/core/ProcessState.h"

#include <filesystem>

namespace keepfront {

static std::set<int32_t> FindDrawn() {
    std::set<int32_t> drawn;
    for (auto& [name, info] : ViewRegistrar::Load().views) {
        // The files are looked up once, when the waiting state is made.
        if (std::filesystem::exists(Folders::Content() / "templates" / (info.ViewPath() + ".json")))
            drawn.insert(info.ViewID());
    }
    return drawn;
}

namespace {
struct Waiting {
    std::set<int32_t> drawn = FindDrawn();
    std::map<int32_t, std::any> open;
};
}  // namespace
static ProcessState<Waiting> waiting;

bool Views::IsDrawn(int32_t view) { return waiting->drawn.contains(view); }
// With nothing counted as drawn, every view opened from now on is held.
void Views::AnswerByScript() { waiting->drawn.clear(); }

void Views::Open(int32_t view) {
    if (IsDrawn(view)) return ViewManager::Instance().AddView(view);
    // The empty entry marks the view as open but carries no data.
    Hold(view, {});
}

void Views::Hold(int32_t view, std::any data) { waiting->open[view] = std::move(data); }

void Views::Close(int32_t view) {
    waiting->open.erase(view);
    if (!IsDrawn(view)) return;
    ViewManager& views = ViewManager::Instance();
    // A view still in the queue must go too, or it would appear after it was closed.
    if (views.IsViewActive(view) || views.IsViewPending(view)) views.RemoveView(view);
}

bool Views::IsOpen(int32_t view) {
    return Find(view) || (IsDrawn(view) && ViewManager::Instance().IsViewActive(view));
}

bool Views::IsRewardOpen() { return IsOpen(ViewId::WaveEndView) || IsOpen(ViewId::SpecialRewardView); }

std::any* Views::Find(int32_t view) {
    auto found = waiting->open.find(view);
    return found == waiting->open.end() ? nullptr : &found->second;
}

}  // namespace keepfront
