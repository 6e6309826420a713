// Draws the running game: draw-board [FOLDER], into docs/pictures/ if nothing is said.

#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/Quality.h"
#include "tools/PointerPlayer.h"

using namespace keepfront;

constexpr glm::ivec2 PictureSize{1920, 1080};

// Without drawing, until there is something to show.
static void Play(PointerPlayer& player) {
    player.PlaceUntil(12);
    player.ShowWholeBoard();
    Window::Open(WindowKind::Offscreen, PictureSize);
    Quality::SetStep(Quality::Highest);
}

int main(int count, char** arguments) {
    std::filesystem::path folder =
        count > 1 ? arguments[1] : Folders::Content().parent_path() / "docs/pictures";
    std::string saves = (std::filesystem::temp_directory_path() / "keepfront-XXXXXX").string();
    std::filesystem::create_directories(folder);
    Program::Begin();
    Time::Hold();
    Folders::SetData(mkdtemp(saves.data()));
    Window::Open(WindowKind::Silent, PictureSize);
    PointerPlayer player("GREENS");
    auto draw = [&](const char* name) {
        player.Frames(1);
        Window::Current().GetRenderer().Read().Write(folder / name);
    };
    Play(player);
    draw("board.png");
    player.HoldZone();
    draw("placing.png");
    Program::End();
    std::filesystem::remove_all(saves);
}
