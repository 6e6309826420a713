#pragma once

#include "engine/core/Event.h"
#include "engine/platform/SdlInput.h"
#include "engine/platform/Window.h"

#include <SDL.h>

namespace keepfront {

class SdlWindow : public Window {
public:
    SdlWindow(WindowKind kind, glm::ivec2 size);
    ~SdlWindow() override;

    glm::ivec2 Size() const override;
    void Resize(glm::ivec2 size) override;
    std::vector<Resolution> Resolutions() const override;
    ScreenMode Mode() const override;
    void SetMode(ScreenMode mode, std::optional<glm::ivec2> size) override;
    // Beside another one SDL loses the screen, and X11 ends the program.
    bool CanResizeScreen() const override { return SDL_GetNumVideoDisplays() == 1; }
    bool VSync() const override { return waits; }
    void SetVSync(bool wanted) override { SDL_GL_SetSwapInterval(waits = wanted); }
    int RefreshRate() const override;
    void HandleEvents() override;
    std::string PrintedOn(Key letter) const override { return keepfront::PrintedOn(letter); }
    void Show() override;
    Renderer& GetRenderer() override { return *renderer; }

private:
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    bool isExclusive = false;  // in full screen: which of the two modes was chosen
    bool waits = false;
    SDL_Cursor* pointer = nullptr;
    Subscription pointerChange = 0;
    std::unique_ptr<Renderer> renderer;

    void Close();
    void ShowPointer();
    void MeetScreens();
    void Handle(const SDL_WindowEvent& event);
    float Scale() const;  // pixels for each unit of the mouse
};

}  // namespace keepfront
