/*
 * Turns the command line into a window kind, a frame count, a picture path and a tools flag, then
 * hands them to Play, which runs the game from start to end. Without a frame count the program's
 * own loop runs; with one, Play steps the frames itself. Errors come back to main as exceptions
 * and become the exit code.
 */
#include "device/devtools/BuilderTools.h"
#include "engine/Application.h"
#include "engine/Program.h"
#include "engine/audio/AudioDevice.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "game/boot/SceneEnum.h"

#include <charconv>
#include <csignal>
#include <fmt/format.h>
#include <optional>
#include <span>

using namespace keepfront;

static const char* const usage =
    R"(Keepfront, a tower-defence game for one player. Without options it opens its window.

usage: keepfront [--headless] [--frames N] [--picture FILE.png] [--tools]

    --headless    without a window
    --frames N    plays N frames as fast as they go, a thirtieth of a second each, and ends
    --picture F   saves the last of these frames, drawn without a display
    --tools       for those who build the game: F1 opens the cheats of a run, F3 shows figures
)";

static void Play(WindowKind window, std::optional<int> frames, const std::string& picture, bool hasTools) {
    Program::Begin();
    // Counted frames advance by a fixed step, not by the time that really passes, so the clock is
    // held here before anything else starts.
    if (frames) Time::Hold(Time::Utc());
    Window::Open(window);
    // Sound is opened just for a visible window without a frame count.
    if (window == WindowKind::Visible && !frames) AudioDevice::Open();
    if (hasTools) BuilderTools::InstantiateAndInitialize();
    LoadScene(SceneEnum::Boot);
    if (!frames) Program::Run();
    for (int i = 1; frames && i <= *frames && !Application::IsQuitRequested(); i++) {
        // Drawing starts with the last frame: with 90 frames and a picture, 89 are played in the
        // silent window and the 90th in the offscreen one.
        if (i == *frames && !picture.empty()) Window::Open(WindowKind::Offscreen);
        Program::Frame(1.0f / 30);
    }
    // Fetched before the program ends and thrown after it, so a reported failure still gets the
    // regular shutdown. It also keeps a picture from being written.
    const std::string failure = Application::Failure();
    if (failure.empty() && !picture.empty()) Window::Current().GetRenderer().Read().Write(picture);
    Program::End();
    if (!failure.empty()) throw std::runtime_error(failure);
}

// The whole text must be a positive number that fits an int: "30" passes, while "30x", "0", "-5"
// and an overflowing number give nothing.
static std::optional<int> NumberOf(std::string_view text) {
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() && number > 0 ? std::optional(number)
                                                                                  : std::nullopt;
}

int main(int count, char** arguments) {
    std::span<char*> all(arguments + 1, count - 1);
    WindowKind window = WindowKind::Visible;
    std::optional<int> frames;
    std::string picture;
    bool hasTools = false;
    for (size_t i = 0; i < all.size(); i++) {
        std::string_view option = all[i];
        if (option == "--help" || option == "-h") {
            fmt::print("{}", usage);
            return 0;
        }
        if (option == "--headless") {
            window = WindowKind::Silent;
        } else if (option == "--tools") {
            hasTools = true;
        } else if (option == "--frames" && i + 1 < all.size() && NumberOf(all[i + 1])) {
            // Stepping i here consumes the number, so the loop doesn't take it for an option.
            frames = NumberOf(all[++i]);
        } else if (option == "--picture" && i + 1 < all.size()) {
            picture = all[++i];
            window = WindowKind::Silent;  // until there is something to save
            // One frame is enough for a picture, but a count given before is kept and one given
            // later replaces this.
            frames = frames.value_or(1);
        } else {
            // Names the part that wasn't understood: "--frames abc" asks about 'abc', a final
            // "--frames" about the option itself. Exit code 2 means a wrong command line, 1 a game
            // that failed.
            fmt::print(stderr, "What is '{}'?\n\n{}",
                       option == "--frames" && i + 1 < all.size() ? all[i + 1] : option, usage);
            return 2;
        }
    }
    std::signal(SIGPIPE, SIG_IGN);  // whoever stops reading the log doesn't stop the game
    try {
        Play(window, frames, picture, hasTools);
    } catch (const std::exception& error) {
        fmt::print(stderr, "Keepfront cannot go on: {}\n", error.what());
        return 1;
    }
}
