// Paints views as a player sees them: draw-view TEMPLATE [WIDTH HEIGHT] FILE.png, and so on for as many as
// you like. A template is named by its path, "ui/TitleView", or by its last name alone.

#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

#include <span>

using namespace keepfront;

static Template* FindView(const std::string& name) {
    std::filesystem::path all = Folders::Content() / "templates";
    if (std::filesystem::exists(all / (name + ".json"))) return Template::Load(name);
    for (const auto& file : std::filesystem::recursive_directory_iterator(all / "ui")) {
        if (file.path().stem() != name) continue;
        return Template::Load(std::filesystem::relative(file.path(), all).replace_extension().string());
    }
    return nullptr;
}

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

static bool Draw(const std::string& name, glm::ivec2 size, const std::string& file) {
    Template* view = FindView(name);
    if (!view) {
        fmt::print(stderr, "There is no view '{}'.\n", name);
        return false;
    }
    Window::Current().Resize(size);
    Canvas& canvas = MakeCanvas();
    view->Instantiate(&canvas.GetTransform());
    for (int i = 0; i < 2; i++) Program::Frame(1.0f / 30);
    Window::Current().GetRenderer().Read().Write(file);
    World::Clear();
    return true;
}

int main(int count, char** arguments) {
    std::span<char*> all(arguments + 1, count - 1);
    Program::Begin();
    Time::Hold();
    std::string name;
    glm::ivec2 size(1920, 1080);
    bool isGood = count > 2;
    if (!isGood) fmt::print(stderr, "usage: draw-view TEMPLATE [WIDTH HEIGHT] FILE.png ...\n");
    Window::Open(WindowKind::Offscreen, size);
    for (size_t i = 0; i < all.size(); i++) {
        std::string word = all[i];
        if (word.ends_with(".png")) {
            isGood &= Draw(name, size, word);
        } else if (i + 1 < all.size() && std::atoi(all[i]) > 0) {
            size = {std::atoi(all[i]), std::atoi(all[i + 1])};
            i++;
        } else {
            name = word;
        }
    }
    Program::End();
    return isGood ? 0 : 1;
}
