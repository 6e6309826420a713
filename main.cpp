#include "engine/Application.h"
#include "engine/Program.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "game/boot/SceneEnum.h"

#include <fmt/format.h>
#include <optional>
#include <span>

using namespace keepfront;

static const char* const usage = R"(usage: keepfront [--headless] [--frames N]

    --headless    without a window
    --frames N    plays N frames as fast as they go, a thirtieth of a second each, and ends
)";

static void Play(WindowKind window, std::optional<int> frames) {
    Program::Begin();
    if (frames) Time::Hold(Time::Utc());
    Window::Open(window);
    LoadScene(SceneEnum::Boot);
    if (!frames) Program::Run();
    for (int i = 0; frames && i < *frames && !Application::IsQuitRequested(); i++) Program::Frame(1.0f / 30);
    Program::End();
}

int main(int count, char** arguments) {
    std::span<char*> all(arguments + 1, count - 1);
    WindowKind window = WindowKind::Visible;
    std::optional<int> frames;
    for (size_t i = 0; i < all.size(); i++) {
        std::string_view option = all[i];
        if (option == "--headless") {
            window = WindowKind::Silent;
        } else if (option == "--frames" && i + 1 < all.size()) {
            frames = std::atoi(all[++i]);
        } else {
            fmt::print(stderr, "{}", usage);
            return 2;
        }
    }
    try {
        Play(window, frames);
    } catch (const std::exception& error) {
        fmt::print(stderr, "Keepfront cannot go on: {}\n", error.what());
        return 1;
    }
}
