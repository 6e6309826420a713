#include "tools/PictureStudio.h"

#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/Quality.h"

namespace keepfront {

constexpr glm::ivec2 PictureSize{1920, 1080};

PictureStudio::PictureStudio(int count, char** arguments)
    : folder(count > 1 ? arguments[1] : Folders::Content().parent_path() / "docs/pictures") {
    std::string name = (std::filesystem::temp_directory_path() / "keepfront-XXXXXX").string();
    saves = mkdtemp(name.data());
    std::filesystem::create_directories(folder);
    Program::Begin();
    Time::Hold();
    Folders::SetData(saves);
    Log::OnLine() += [this](LogKind kind, const std::string& line, const Object*) {
        if (kind == LogKind::Error && error.empty()) error = line;
    };
    Window::Open(WindowKind::Silent, PictureSize);
}

PictureStudio::~PictureStudio() {
    Program::End();
    std::filesystem::remove_all(saves);
}

Image PictureStudio::Take() {
    if (Window::Current().GetRenderer().IsSilent()) {
        Window::Open(WindowKind::Offscreen, PictureSize);
        Quality::SetLevel(QualityLevel::VeryHigh);
    }
    Program::Frame(1.0f / 30);
    if (!error.empty()) throw std::runtime_error("The picture would show a game with an error: " + error);
    return Window::Current().GetRenderer().Read();
}

}  // namespace keepfront
