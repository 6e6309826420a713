// Paints views as a player sees them: draw-view [--run] TEMPLATE [WIDTH HEIGHT] FILE.png, and so on for as
// many as you like. A template is named by its path, "views/TitleView", or by its last name alone. With --run
// a run has begun, so that views find its services, and the board lies behind them.

#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "tools/RunPlayer.h"
#include "ui/toolkit/views/ViewManager.h"

#include <span>

using namespace keepfront;

// Paints interface templates into picture files, as the words of the command line ask. main reads
// them from left to right and keeps the last name and size, and each word that ends in .png makes
// Draw find the template, put it on the canvas, let it fade in and write the picture. The canvas
// is a bare one from MakeCanvas, or with --run that of a prepared run, which must therefore begin
// before the canvas is asked for.
static Template* FindView(const std::string& name) {
    std::filesystem::path all = Folders::Content() / "templates";
    if (std::filesystem::exists(all / (name + ".json"))) return Template::Load(name);
    for (const auto& file : WrittenFilesBelow(all)) {
        // Turns the file's path back into a template's name: views/TitleView.json below the folder
        // becomes views/TitleView. The first file with a fitting last name wins.
        if (file.stem() == name) return Template::Load(file.lexically_relative(all).replace_extension());
    }
    return nullptr;
}

// Stands in for the game's own canvas when there is no run: a camera that sees only the UI layer,
// before a plain color.
static Canvas& MakeCanvas() {
    SceneObject* eye = SceneObject::Create("UICamera");
    Camera* camera = eye->Add<Camera>([](Camera& one) {
        one.background = {0.16f, 0.36f, 0.42f, 1};
        one.layers = Layers::Mask(Layers::UI);
    });
    SceneObject* root = SceneObject::Create("Canvas");
    root->Add<CanvasScaler>();
    return *root->Add<Canvas>([&](Canvas& one) { one.worldCamera = camera; });
}

static bool Draw(Canvas& canvas, const std::string& name, glm::ivec2 size, const std::string& file) {
    Template* view = FindView(name);
    if (!view) {
        fmt::print(stderr, "There is no view '{}'.\n", name);
        return false;
    }
    // Comes before the view is made, so that it is laid out at the size in which it is painted.
    Window::Current().Resize(size);
    SceneObject* made = view->Instantiate(&canvas.GetTransform());
    // Most views fade in.
    Program::Frame(0.5f);
    Program::Frame(0.5f);
    Window::Current().GetRenderer().Read().Write(file);
    // The canvas is shared by all pictures, so the view has to be gone before the next one is
    // made.
    DestroyNow(made);
    return true;
}

int main(int count, char** arguments) {
    std::span<char*> all(arguments + 1, count - 1);
    std::string saves = (std::filesystem::temp_directory_path() / "keepfront-XXXXXX").string();
    Program::Begin();
    Time::Hold();
    // mkdtemp writes the folder's real name over the X's in saves itself, and by that name the
    // folder is removed at the end.
    Folders::SetData(mkdtemp(saves.data()));
    bool hasRun = !all.empty() && std::string_view(all[0]) == "--run", isGood = all.size() > 1;
    if (!isGood) fmt::print(stderr, "usage: draw-view [--run] TEMPLATE [WIDTH HEIGHT] FILE.png ...\n");
    std::optional<RunPlayer> player;
    if (hasRun) {
        all = all.subspan(1);
        player.emplace("NORTHS");
        player->Prepare();
    }
    glm::ivec2 size(1920, 1080);
    Window::Open(WindowKind::Offscreen, size);
    Quality::SetLevel(QualityLevel::VeryHigh);
    Canvas& canvas = hasRun ? ViewManager::Instance().MainUICanvas() : MakeCanvas();
    std::string name;
    // Name and size hold until they are replaced: after "TitleView 1280 720 a.png", a further
    // "CodexView b.png" is painted at 1280 by 720 too.
    for (size_t i = 0; i < all.size(); i++) {
        std::string word = all[i];
        if (word.ends_with(".png")) {
            // Draw runs even if an earlier view was not found, so one wrong name doesn't cost the
            // other pictures, only the good exit code.
            isGood &= Draw(canvas, name, size, word);
        } else if (i + 1 < all.size() && std::atoi(all[i]) > 0) {
            size = {std::atoi(all[i]), std::atoi(all[i + 1])};
            // The height was read together with the width. Words that don't begin with a number
            // give 0 in atoi and count as names.
            i++;
        } else {
            name = word;
        }
    }
    // The run ends while the program is still up.
    player.reset();
    Program::End();
    std::filesystem::remove_all(saves);
    return isGood ? 0 : 1;
}
