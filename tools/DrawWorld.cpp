// Draws the sample boards in their light: draw-world [FOLDER], into docs/pictures/ if nothing is said.

#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/Quality.h"
#include "tools/SampleWorld.h"

using namespace keepfront;

int main(int count, char** arguments) {
    for (const char* name : {"board", "close", "placing"}) {
        Program::Begin();
        Time::Hold();
        Window::Open(WindowKind::Offscreen, {1920, 1080});
        Quality::SetStep(Quality::Highest);
        MakeSample(name);
        Program::Frame(0.1f);
        std::filesystem::path folder =
            count > 1 ? arguments[1] : Folders::Content().parent_path() / "docs/pictures";
        std::filesystem::create_directories(folder);
        Window::Current().GetRenderer().Read().Write(folder / fmt::format("world-{}.png", name));
        Program::End();
    }
}
