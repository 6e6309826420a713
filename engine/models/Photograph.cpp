/*
 * Draws one model alone into a square texture and returns it as an image. The name is split into
 * model and look, the look sets the light and the camera, and the parts are placed while their
 * vertices are measured as the camera sees them. That measure, or a fixed frame from the look,
 * decides the projection. The picture is drawn at twice the size and halved at the end. Material,
 * film and looks are kept in one studio between calls.
 */
#include "engine/models/Photograph.h"

#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/models/ModelObject.h"
#include "engine/render/Renderer.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

struct PhotoStudio {
    Material paint{"Portrait"};
    RenderTexture film;
    std::unordered_map<std::string, PhotoLook> looks;

    PhotoStudio() {
        const std::string file = "ui/photographs.json";
        // A file that can't be read is logged and doesn't stop the pictures: LookOf can still fall
        // back on PhotoLook's own values.
        try {
            ReadText(ReadContent(file), looks, file);
        } catch (const std::exception& problem) {
            Log::Error("{}", problem.what());
        }
    }

    const PhotoLook& LookOf(const std::string& given, const std::string& model, const std::string& palette) {
        // The most particular name wins: the look asked for, then the model's, then the palette's.
        for (const std::string& name : {given, model, palette}) {
            if (name.empty()) continue;
            if (auto found = looks.find(name); found != looks.end()) return found->second;
        }
        // The subscript makes an entry with default values if there is none, so there is something
        // to return a reference to.
        return looks[""];
    }
};

// Four pixels become one: soft edges, whatever the quality.
static Image Half(const Image& large) {
    Image small(large.width / 2, large.height / 2);
    for (int y = 0; y < small.height; y++) {
        for (int x = 0; x < small.width; x++) {
            const uint8_t* from = &large.pixels[(size_t(y) * 2 * large.width + x * 2) * 4];
            const uint8_t* below = from + size_t(large.width) * 4;
            uint8_t* to = &small.pixels[(size_t(y) * small.width + x) * 4];
            // The 2 rounds to the nearest: 10, 10, 11 and 11 add up to 42, and 44 / 4 gives 11.
            for (int i = 0; i < 4; i++) to[i] = (from[i] + from[i + 4] + below[i] + below[i + 4] + 2) / 4;
        }
    }
    return small;
}

Image Photograph(const std::string& wanted, const std::string& palette, int size) {
    size_t mark = wanted.find('@');
    // "tower@side" is the model "tower" with the look "side"; without the mark the whole text is
    // the model.
    std::string name = wanted.substr(0, mark), lookName = mark == wanted.npos ? "" : wanted.substr(mark + 1);
    static ProcessState<PhotoStudio> studio;
    const PhotoLook& look = studio->LookOf(lookName, name, palette);
    studio->paint.SetVector("_Strength", {look.key, look.rim, look.fill, 0});
    studio->paint.SetColor("_Behind", look.rimColor);
    const Model& model = *FindModel(name, palette);
    // Above all ground, where nothing else throws its shade.
    constexpr Vector3 Place{0, 50, 0};
    // Read from the right: the model's place moves to the origin first, then the tilt turns about
    // it.
    Matrix view = glm::translate(glm::rotate(Matrix(1), -look.above * DegreesToRadians, Right), -Place);
    Matrix stand = glm::rotate(glm::translate(Matrix(1), Place), (180 + look.turn) * DegreesToRadians, Up);

    DrawList list;
    std::vector<Matrix> places;
    Vector3 low(1e9f), high(-1e9f);
    for (const ModelPart& part : model.parts) {
        // Places are looked up by parent index, so parents come first, and parts without a mesh
        // are entered before they are skipped.
        places.push_back((part.parent < 0 ? stand : places[part.parent]) * part.Place());
        if (part.mesh.indices.empty()) continue;
        list.items.push_back({.mesh = MeshOf(part),
                              .material = &studio->paint,
                              .place = places.back(),
                              .shadow = Shadow::Moving});
        for (const Vertex& vertex : part.mesh.vertices) {
            Vector3 seen(view * places.back() * Vector4(vertex.position, 1));
            low = glm::min(low, seen);
            high = glm::max(high, seen);
        }
    }
    // The longer side sets the square: 2 wide and 3 high with a room of 0.2 gives a half of 1.8.
    float half = std::max(high.x - low.x, high.y - low.y) / 2 * (1 + look.room);
    Vector3 middle = (low + high) / 2.0f;
    // A fixed frame shows different models at one scale. Width and height then ignore the measured
    // size, while the near and far planes below still follow it.
    if (look.frame > 0) {
        half = look.frame / 2;
        Vector3 seen(view * Vector4(Place + Up * look.middle, 1));
        middle = {seen.x, seen.y, middle.z};
    }
    // Resized only when the wanted size changes, so pictures of one size in a row share the film.
    if (studio->film.width != size * 2) studio->film.Resize(size * 2, size * 2);
    Renderer::Current().Draw({.view = view,
                              .projection = glm::orthoLH_NO(middle.x - half, middle.x + half, middle.y - half,
                                                            middle.y + half, low.z - 1, high.z + 1),
                              .target = &studio->film,
                              .background = {0, 0, 0, 0},
                              .isOverlay = true,
                              .isAlone = true},
                             list);
    return Half(Renderer::Current().Read(&studio->film));
}

}  // namespace keepfront
