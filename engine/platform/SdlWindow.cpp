#include "engine/platform/SdlWindow.h"

#include "engine/Application.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/platform/SdlInput.h"
#include "engine/render/gl/GlRenderer.h"

#include <malloc.h>

namespace keepfront {

// Where there is no graphics chip, every frame takes and frees the same large blocks. Giving them back to the
// system each time costs a quarter of the frame.
static void KeepFreedMemory() {
#ifdef __GLIBC__
    mallopt(M_MMAP_THRESHOLD, 256 << 20);
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
#endif
}

// SDL asks for them once. Of a screen that is switched off by then, X11 ends the program.
static void ReadScreenModes() {
    for (int i = 0; i < SDL_GetNumVideoDisplays(); i++) SDL_GetNumDisplayModes(i);
}

static int ScreenOf(SDL_Window* window) { return std::max(SDL_GetWindowDisplayIndex(window), 0); }

static SDL_DisplayMode ModeOf(SDL_Window* window) {
    SDL_DisplayMode mode{};
    SDL_GetCurrentDisplayMode(ScreenOf(window), &mode);
    return mode;
}

// What the desktop's bars leave of the screen, and the window's own frame.
static SDL_Rect RoomFor(SDL_Window* window) {
    int top, left, bottom, right;
    SDL_Rect room{0, 0, 1280, 720};  // unless the screen tells
    SDL_GetDisplayUsableBounds(ScreenOf(window), &room);
    SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
    return {room.x + left, room.y + top, room.w - left - right, room.h - top - bottom};
}

// In the middle of that room, and no larger.
static void Place(SDL_Window* window, glm::ivec2 size) {
    SDL_Rect room = RoomFor(window);
    size = glm::min(size, {room.w, room.h});
    SDL_SetWindowSize(window, size.x, size.y);
    SDL_SetWindowPosition(window, room.x + (room.w - size.x) / 2, room.y + (room.h - size.y) / 2);
}

// It reads the picture as long as it is there.
using Surface = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;
static Surface SurfaceOf(Image& image) {
    return {SDL_CreateRGBSurfaceWithFormatFrom(image.pixels.data(), image.width, image.height, 32,
                                               image.width * 4, SDL_PIXELFORMAT_RGBA32),
            SDL_FreeSurface};
}

SdlWindow::SdlWindow(WindowKind kind, glm::ivec2 size) {
    KeepFreedMemory();
    const char* asked = std::getenv("SDL_VIDEODRIVER");  // now: SDL itself may read it only once
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, kind == WindowKind::Offscreen ? "offscreen" : asked,
                            SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");  // whoever leaves his machine finds it locked
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");  // the desktop keeps its effects
    auto need = [&](bool had, const char* what) {
        if (had) return;
        std::string reason = SDL_GetError();
        Close();
        throw std::runtime_error(fmt::format("No window: {} ({})", what, reason));
    };
    bool isUp = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    // Without a display a driver that shows nothing may take its place. Only who asks for it gets that.
    std::string_view driver = isUp ? SDL_GetCurrentVideoDriver() : "";
    bool showsNothing = driver == "offscreen" || driver == "dummy";
    if (kind == WindowKind::Visible && showsNothing && !asked) {
        SDL_SetError("only '%s' is there", driver.data());
        isUp = false;
    }
    need(isUp, "no display answers");
    ReadScreenModes();
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    window =
        SDL_CreateWindow("Keepfront", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y, flags);
    need(window, "the display refuses one");
    if (kind == WindowKind::Visible) {
        SDL_PumpEvents();  // or nobody knows its frame yet
        Place(window, size);
    }
    if (auto icon = Image::Read(Folders::Content() / "ui/icon.png"))
        SDL_SetWindowIcon(window, SurfaceOf(*icon).get());
    SDL_StopTextInput();  // or an input method takes the letters
    context = SDL_GL_CreateContext(window);
    need(context, "OpenGL ES 3.0 is missing");
    renderer = std::make_unique<GlRenderer>([this] { return Size(); });
    pointerChange = Input::OnPointerChanged().Add([this] { ShowPointer(); });
}

SdlWindow::~SdlWindow() {
    Input::OnPointerChanged().Remove(pointerChange);
    Close();
}

void SdlWindow::Close() {
    renderer.reset();
    if (pointer) SDL_FreeCursor(pointer);
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

glm::ivec2 SdlWindow::Size() const {
    glm::ivec2 size;
    SDL_GL_GetDrawableSize(window, &size.x, &size.y);
    return size;
}

float SdlWindow::Scale() const {
    int width, height;
    SDL_GetWindowSize(window, &width, &height);
    return static_cast<float>(Size().x) / std::max(width, 1);
}

void SdlWindow::Resize(glm::ivec2 size) {
    glm::ivec2 units = glm::round(Vector2(size) / Scale());
    SDL_SetWindowSize(window, units.x, units.y);
}

int SdlWindow::RefreshRate() const {
    const int rate = ModeOf(window).refresh_rate;
    return rate > 0 ? rate : Window::RefreshRate();
}

// The screen names each size once for each of its rates, among which the system chooses.
std::vector<Resolution> SdlWindow::Resolutions() const {
    std::vector<Resolution> all;
    const int screen = ScreenOf(window);
    for (int i = 0; i < SDL_GetNumDisplayModes(screen); i++) {
        SDL_DisplayMode mode;
        if (SDL_GetDisplayMode(screen, i, &mode) != 0) continue;
        Resolution one{mode.w, mode.h};
        if (!std::ranges::count(all, one)) all.push_back(one);
    }
    return all;
}

ScreenMode SdlWindow::Mode() const {
    uint32_t flags = SDL_GetWindowFlags(window);
    if (flags & SDL_WINDOW_FULLSCREEN)
        return isExclusive ? ScreenMode::ExclusiveFullScreen : ScreenMode::FullScreenWindow;
    return flags & SDL_WINDOW_MAXIMIZED ? ScreenMode::MaximizedWindow : ScreenMode::Windowed;
}

static void SetDisplayMode(SDL_Window* window, glm::ivec2 size) {
    SDL_DisplayMode wanted{}, nearest;
    wanted.w = size.x;
    wanted.h = size.y;
    if (SDL_GetClosestDisplayMode(ScreenOf(window), &wanted, &nearest))
        SDL_SetWindowDisplayMode(window, &nearest);
}

void SdlWindow::SetMode(ScreenMode mode, std::optional<glm::ivec2> size) {
    isExclusive = mode == ScreenMode::ExclusiveFullScreen;
    const bool isResized = isExclusive && size && CanResizeScreen();
    if (isResized) SetDisplayMode(window, *size);
    uint32_t full = isResized                                             ? SDL_WINDOW_FULLSCREEN
                    : isExclusive || mode == ScreenMode::FullScreenWindow ? SDL_WINDOW_FULLSCREEN_DESKTOP
                                                                          : 0;
    if (SDL_SetWindowFullscreen(window, full) != 0)
        return Log::Warning("The screen refuses {}: {}", NameOf(mode), SDL_GetError());
    if (mode == ScreenMode::MaximizedWindow) SDL_MaximizeWindow(window);
    if (mode != ScreenMode::Windowed) return;
    SDL_RestoreWindow(window);
    if (size) Place(window, glm::round(Vector2(*size) / Scale()));
}

// When a second screen comes, the first one may go next.
void SdlWindow::MeetScreens() {
    ReadScreenModes();
    if (Mode() == ScreenMode::ExclusiveFullScreen && !CanResizeScreen()) SetMode(Mode(), {});
}

void SdlWindow::HandleEvents() {
    // Tells when the desktop takes a key. In newer SDL it ends when the sound opens.
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT) Application::Quit();
        if (event.type == SDL_WINDOWEVENT) Handle(event.window);
        if (event.type == SDL_DISPLAYEVENT) MeetScreens();
        TellInput(event, Size(), Scale());
    }
}

void SdlWindow::Handle(const SDL_WindowEvent& event) {
    switch (event.event) {
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            Application::Focus(true);
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            Application::Focus(false);
            break;
        case SDL_WINDOWEVENT_MINIMIZED:
            Application::Pause(true);
            break;
        case SDL_WINDOWEVENT_RESTORED:
            Application::Pause(false);
            break;
        default:
            break;
    }
}

void SdlWindow::ShowPointer() {
    SDL_Cursor* made = nullptr;
    const std::string& name = Input::PointerPicture();
    Texture* picture = name.empty() ? nullptr : Assets::Load<Texture>(name);
    if (!picture && !name.empty()) Log::Error("{}.png: no such picture for the pointer", name);
    if (picture) {
        constexpr int ManyLines = 2000;  // on which it would be lost
        const int size = ModeOf(window).h < ManyLines ? 1 : 2;
        Image image = picture->Pixels(), shown(image.width * size, image.height * size);
        const Surface surface = SurfaceOf(shown);
        SDL_SoftStretchLinear(SurfaceOf(image).get(), nullptr, surface.get(), nullptr);
        const glm::ivec2 point = Input::PointerHotSpot() * static_cast<float>(size);
        made = SDL_CreateColorCursor(surface.get(), point.x, point.y);
    }
    SDL_SetCursor(made ? made : SDL_GetDefaultCursor());
    if (pointer) SDL_FreeCursor(pointer);
    pointer = made;
}

void SdlWindow::Show() { SDL_GL_SwapWindow(window); }

}  // namespace keepfront
