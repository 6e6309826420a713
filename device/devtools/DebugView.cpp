/*
 * Shows frame rate, memory, draw calls and triangles, read anew in each update.
 */
#include "engine/core/Time.h"
#include "engine/platform/Device.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Label.h"
#include "ui/toolkit/views/BaseView.h"

#include <fmt/format.h>

namespace keepfront {

// What the last picture has cost.
class DebugView : public BaseView {
public:
    Ref<Label> txtFPS, txtMemory, txtDrawCalls, txtTrianglesCount;  // hidden ones are left alone
    FIELDS(txtFPS, txtMemory, txtDrawCalls, txtTrianglesCount)

private:
    void OnUpdate() override {
        // Guards the division for the frame rate. While no time has passed, all labels keep their
        // last text.
        if (Time::PictureDelta() == 0) return;
        const Renderer::Count drawn = Renderer::Current().Drawn();
        // Takes a function instead of a finished text, so labels that aren't working cost no
        // formatting.
        const auto show = [](Label& label, const auto& text) {
            if (label.IsWorking()) label.SetText(text());
        };
        // A picture that took 0.016 seconds gives 62.5, which is cut to 62.
        show(*txtFPS, [] { return fmt::format("FPS : {}", static_cast<int32_t>(1 / Time::PictureDelta())); });
        show(*txtMemory, [] {
            return fmt::format("System Memory : {} MB", static_cast<float>(Device::UsedMemory()) / (1 << 20));
        });
        show(*txtDrawCalls, [&] { return fmt::format("Draw Calls : {}", drawn.calls); });
        show(*txtTrianglesCount, [&] { return fmt::format("Triangles Count : {}", drawn.triangles); });
    }
};
COMPONENT(DebugView)

}  // namespace keepfront
