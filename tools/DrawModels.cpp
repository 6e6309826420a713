// Draws all models, a sheet for each kind: draw-models [FOLDER], into build/pictures/ if nothing is said.

#include "engine/core/Files.h"
#include "engine/models/ModelObject.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layers.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "tools/PictureStudio.h"

using namespace keepfront;

// Draws one sheet of models for each entry of Kinds. For each, main sets up a studio, a floor and
// the grid anew; Arrange reads the folder, chooses columns and rows and fits an orthographic
// camera to them, and a second camera writes the names over the picture. Places are planned flat
// on the screen and then cast down to the floor by FloorAt, so the slanted view still shows an
// even grid.
constexpr float Cell = 2;  // the room of one model

// A folder of content/models, and the colors in which its models are shown.
struct Kind {
    const char *folder, *palette;
};
constexpr Kind Kinds[] = {{"headquarters", "line"}, {"towers", "line"},        {"neutral", "ruin"},
                          {"allies", "line"},       {"foes", "swarm"},         {"cards", "swarm"},
                          {"nature", "line-land"},  {"heroes", "line-people"}, {"shots", "line"}};

static std::vector<std::string> ModelsOf(const Kind& kind) {
    std::vector<std::string> names;
    for (const auto& file : WrittenFiles(Folders::Content() / "models" / kind.folder))
        names.push_back(file.stem());
    return names;
}

static void LayFloor() {
    constexpr float Half = 60;
    MeshData floor{.indices = {0, 1, 2, 0, 2, 3}, .bounds = {{}, {Half, 0, Half}}};
    for (Vector2 corner :
         {Vector2(-Half, -Half), Vector2(Half, -Half), Vector2(Half, Half), Vector2(-Half, Half)})
        floor.vertices.push_back({.position = {corner.x, 0, corner.y}, .paint = {143, 178, 182}});
    SceneObject::Create("Floor")->Add<MeshRenderer>([&](MeshRenderer& one) {
        one.SetOwnMesh(floor);
        one.shadow = Shadow::None;
    });
}

static Camera& LookDown(float height) {
    Camera* camera = SceneObject::Create("Camera")->Add<Camera>([&](Camera& one) {
        one.isOrthographic = true;
        one.orthographicSize = height / 2;
        one.layers = ~Layers::Mask(Layers::UI);
    });
    // Steps back 100 units along the line of sight, so the world's origin falls in the middle of
    // the picture, from where FloorAt counts.
    Quaternion turn = Euler(40, -32, 0);
    camera->GetTransform().SetPositionAndRotation(turn * Vector3(0, 0, -100), turn);
    return *camera;
}

// The floor behind a place on the screen.
static Vector3 FloorAt(const Camera& camera, Vector2 seen) {
    Vector3 ahead = camera.GetTransform().Forward(),
            place = camera.GetTransform().Rotation() * Vector3(seen, 0);
    // Moving along the line of sight leaves a point where it is seen in an orthographic picture,
    // so it slides until y is 0. The camera must not look level, since ahead.y divides.
    return place - ahead * (place.y / ahead.y);
}

// Of the same size as all others, and facing the viewer.
static void Show(const std::string& name, const Kind& kind, const Vector3& place) {
    SceneObject& model = PlaceModel(name, {.palette = kind.palette});
    const Bounds& bounds = FindModel(name, kind.palette)->bounds;
    // A model that reaches below 0 is lifted onto the floor; one that begins above 0 keeps its
    // gap.
    Vector3 foot(bounds.center.x, std::min(bounds.Min().y, 0.0f), bounds.center.z);
    // Extents are half sizes, so each model fits a ball of radius 0.9 in its cell of 2: extents of
    // (1, 1, 1) are 1.73 long and give a scale of 0.52.
    float size = 0.45f * Cell / glm::length(bounds.extents);
    // The foot is turned and scaled like the model itself, so that it, and not the model's origin,
    // lands on the place.
    model.transform.SetPositionAndRotation(place - Yaw(180) * foot * size, Yaw(180));
    model.transform.SetLocalScale(Vector3(size));
}

// A camera over the other's picture, for texts. Without a scaler, a unit is a pixel.
static Canvas& LayCanvas(Camera& camera) {
    Camera* above = SceneObject::Create("Above")->Add<Camera>([](Camera& one) {
        one.isOverlay = true;
        one.layers = Layers::Mask(Layers::UI);
    });
    camera.stack.push_back(above);
    return *SceneObject::Create("Canvas")->Add<Canvas>([&](Canvas& one) { one.worldCamera = above; });
}

static void Write(Canvas& canvas, const std::string& text, Vector2 middle) {
    Label* label = SceneObject::Create("Name", &canvas.GetTransform())->Add<Label>();
    RectTransform& rect = label->GetRectTransform();
    rect.SetAnchors({0, 0}, {0, 0});
    rect.SetSizeDelta({400, 24});
    rect.SetAnchoredPosition(middle);
    label->SetText(text);
    label->SetFontSize(18);
    label->SetAlign(TextAlign::Center);
    label->SetColor({0.1f, 0.15f, 0.2f, 1});
}

static void Arrange(const Kind& kind) {
    std::vector<std::string> names = ModelsOf(kind);
    int count = static_cast<int>(names.size());
    // For 20 models the root of 34 is 5.83, so there are 6 columns, and (20 + 5) / 6 gives 4 rows.
    int columns = static_cast<int>(std::ceil(std::sqrt(count * 1.7f))),
        rows = (count + columns - 1) / columns;
    Vector2 screen = Renderer::Current().ScreenSize();
    constexpr float Above = 0.3f;  // for the tallest of the first row
    // Whichever needs more room decides: 4 rows take 4.3 cells, 6 columns on a 16:9 screen only
    // 3.375, so the height is 8.6 units.
    Camera& camera = LookDown(Cell * std::max(rows + Above, columns * screen.y / screen.x));
    Canvas& canvas = LayCanvas(camera);
    for (int i = 0; i < count; i++) {
        // The middle of the cell's lower edge, with y upwards. Of 4 rows the first has it at 1.7
        // and the last at -4.3, which is the lower rim of the picture.
        Vector2 edge((i % columns - (columns - 1) / 2.0f) * Cell,
                     ((rows - Above) / 2 - i / columns - 1) * Cell);
        Show(names[i], kind, FloorAt(camera, edge + Vector2(0, 0.4f * Cell)));
        Write(canvas, names[i],
              Vector2(camera.WorldToScreen(FloorAt(camera, edge + Vector2(0, 0.09f * Cell)))));
    }
}

int main(int count, char** arguments) {
    for (const Kind& kind : Kinds) {
        PictureStudio studio(count, arguments);
        Globals().EnableKeyword("_CLEAR");
        LayFloor();
        Arrange(kind);
        studio.Draw(fmt::format("models-{}.png", kind.folder));
    }
}
