/*
 * Runs the game in an off-screen window on a throwaway data folder and reads single frames back as
 * images. The constructor starts the program and listens to its log; the caller then plays on,
 * with the window covered. Take uncovers it for two frames and covers it again. The first logged
 * error is kept, and from then on each picture is refused.
 */
#include "tools/PictureStudio.h"

#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Texts.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/Quality.h"
#include "ui/toolkit/effects/BlurScreen.h"

namespace keepfront {

// Whatever begins like an option is none.
static std::filesystem::path FolderFrom(int count, char** arguments) {
    const bool isAsking =
        std::any_of(arguments + 1, arguments + count, [](char* one) { return *one == '-'; });
    if (isAsking) {
        fmt::print(stderr, "usage: {} [FOLDER [LANGUAGE [WIDTH HEIGHT]]]\n",
                   std::filesystem::path(arguments[0]).filename().string());
        std::exit(2);
    }
    return count > 1 ? arguments[1] : Folders::Content().parent_path() / "build/pictures";
}

PictureStudio::PictureStudio(int count, char** arguments)
    : folder(FolderFrom(count, arguments)), language(count > 2 ? arguments[2] : "en") {
    // Width and height count only together; with a width alone the default size stays.
    if (count > 4) size = {std::atoi(arguments[3]), std::atoi(arguments[4])};
    std::string name = (std::filesystem::temp_directory_path() / "keepfront-XXXXXX").string();
    // mkdtemp writes the real name over the X's, so it needs a buffer of its own that it may
    // change.
    saves = mkdtemp(name.data());
    std::filesystem::create_directories(folder);
    Program::Begin();
    Time::Hold();
    Folders::SetData(saves);
    Log::OnLine() += [this](LogKind kind, const std::string& line, const Object*) {
        if (kind == LogKind::Error && error.empty()) error = line;
    };
    Window::Open(WindowKind::Offscreen, size);
    Window::SetCovered(true);
}

PictureStudio::~PictureStudio() {
    // The program ends before its folder goes, and before the members that its log handler writes
    // to.
    Program::End();
    std::filesystem::remove_all(saves);
}

Image PictureStudio::Take() {
    Texts::SetLanguage(language);
    Window::SetCovered(false);
    Quality::SetLevel(QualityLevel::VeryHigh);
    // A frame of no length draws with the new language and quality without moving the game on.
    Program::Frame(0);
    BlurScreen::Trigger(6, 3, false);  // menus that opened meanwhile lie over it
    Program::Frame(1.0f / 30);
    // Asked after both frames, so an error in one of them counts too.
    if (!error.empty()) throw std::runtime_error("The picture would show a game with an error: " + error);
    Image picture = Window::Current().GetRenderer().Read();
    Window::SetCovered(true);
    return picture;
}

}  // namespace keepfront
