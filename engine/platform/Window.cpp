/*
 * Keeps the one window that the program draws in, and beside it the window that a silent one
 * covers for a while. `Open` fills the first place and empties the second, and `SetCovered` moves
 * a window between them. `Current` looks the window up anew at each call, so a reference from
 * before either call may no longer be the current one.
 */
#include "engine/platform/Window.h"

#include "engine/core/ProcessState.h"
#include "engine/platform/SdlWindow.h"
#include "engine/render/SilentRenderer.h"

namespace keepfront {

std::optional<glm::ivec2> SizeOf(const std::vector<Resolution>& all, int32_t index) {
    if (index < 0 || index >= std::ssize(all)) return {};
    return glm::ivec2(all[index].width, all[index].height);
}

class SilentWindow : public Window {
public:
    glm::ivec2 Size() const override { return renderer.screenSize; }
    void Resize(glm::ivec2 size) override { renderer.screenSize = size; }
    std::vector<Resolution> Resolutions() const override { return {{1920, 1080, 60}, {1280, 720, 60}}; }
    ScreenMode Mode() const override { return mode; }
    void SetMode(ScreenMode wanted, std::optional<glm::ivec2> size) override {
        mode = wanted;
        if (size) Resize(*size);
    }
    bool VSync() const override { return waits; }
    void SetVSync(bool wanted) override { waits = wanted; }
    void HandleEvents() override {}
    std::string PrintedOn(Key letter) const override { return std::string(NameOf(letter)); }
    void Show() override {}
    Renderer& GetRenderer() override { return renderer; }

private:
    ScreenMode mode = ScreenMode::Windowed;
    bool waits = false;
    SilentRenderer renderer;
};

// Begins with a silent window, so `Current` has something to answer even before `Open`.
struct OpenWindow {
    std::unique_ptr<Window> window = std::make_unique<SilentWindow>(), covered;
};
static ProcessState<OpenWindow> open;

Window& Window::Current() { return *open->window; }
Renderer& Renderer::Current() { return Window::Current().GetRenderer(); }

void Window::Open(WindowKind kind, glm::ivec2 size) {
    // A window covered until now goes too, or a later `SetCovered(false)` would bring it back over
    // the new one.
    open->covered.reset();
    if (kind == WindowKind::Silent) {
        open->window = std::make_unique<SilentWindow>();
        open->window->Resize(size);
    } else {
        open->window = std::make_unique<SdlWindow>(kind, size);
    }
}

void Window::SetCovered(bool isCovered) {
    // Covering twice would destroy the window kept in `covered`, and uncovering twice would leave
    // `window` null.
    if (isCovered == (open->covered != nullptr)) return;
    if (isCovered) {
        // Read before the exchange, since `Current` means the silent window after it.
        glm::ivec2 size = Current().Size();
        open->covered = std::exchange(open->window, std::make_unique<SilentWindow>());
        open->window->Resize(size);
    } else {
        open->window = std::move(open->covered);
    }
}

}  // namespace keepfront
