/*
 * Builds models from small JSON recipes and checks their shape, their hierarchy and the messages
 * about mistakes, then holds the program's own recipes to the same demands. Write puts a recipe
 * into the Stage's folder, Make has a fresh ModelLibrary read it, and Measure judges the resulting
 * triangles by volume, direction and gaps. Mistakes arrive in lines, which is the error list of
 * the Stage itself, so tests that expect none compare it with an empty list.
 */
#include "engine/core/Files.h"
#include "engine/models/ModelLibrary.h"
#include "tests/Stage.h"

#include <filesystem>
#include <fstream>

namespace keepfront {

using testing::ElementsAre;
using testing::HasSubstr;

// A folder of recipes, and what is said about them.
class Models : public testing::Test {
protected:
    Stage stage;
    std::filesystem::path folder = stage.folder / "models";
    std::vector<std::string>& lines = stage.errors;

    Models() {
        std::filesystem::create_directories(folder);
        // A palette can name models as well as colors: "foot" stands for the recipe "broad-foot",
        // which one of the tests writes later.
        Write("palettes", R"({"line": {"hull": "#f0f0f0", "coat": "#2e4d80", "foot": "broad-foot"}})");
    }

    void Write(const std::string& name, std::string_view text) {
        // The stream is a temporary and closes at the end of this statement, so the text is on
        // disk before a library reads it.
        std::ofstream(folder / (name + ".json")) << text;
    }

    // One entry as a whole model.
    Model Make(std::string_view entry, int32_t seed = 0) {
        // The entry is pasted between the brackets, so a text with several entries separated by
        // commas works too. "one" is overwritten with each call, and the new library makes sure
        // the new text is read.
        Write("one", fmt::format(R"({{"model": [{}]}})", entry));
        return *ModelLibrary(folder).Find("one", "line", seed);
    }

    struct Body {
        float volume = 0;
        Vector3 hole{};  // the area that is missing to a closed surface, with its direction
    };

    // Every triangle must run counter-clockwise round the normal of its corners.
    static Body Measure(const Model& model) {
        Body body;
        for (const ModelPart& part : model.parts) {
            const MeshData& mesh = part.mesh;
            for (size_t i = 0; i < mesh.indices.size(); i += 3) {
                const Vertex* corners[3];
                for (size_t k = 0; k < 3; k++) corners[k] = &mesh.vertices[mesh.indices[i + k]];
                Vector3 a = corners[0]->position, b = corners[1]->position, c = corners[2]->position;
                // Half the cross product is the triangle's area as a vector along its outward
                // side. It may not point against the first corner's normal; the small tolerance
                // lets triangles of no area pass.
                Vector3 area = glm::cross(c - a, b - a) / 2.0f;
                EXPECT_GE(glm::dot(area, corners[0]->normal), -1e-7f);
                // Adds the signed pyramid from the origin to the triangle. For a unit box standing
                // on y = 0 round the origin the top gives 1/3, the four sides 1/6 each and the
                // bottom nothing, together 1. A triangle facing inward would be subtracted.
                body.volume += glm::dot(a, area) / 3;
                // The area vectors of a closed surface cancel out, so whatever remains belongs to
                // a gap.
                body.hole -= area;
            }
        }
        return body;
    }
};

TEST_F(Models, BevelsCutEveryEdgeAndLeaveNoGap) {
    Model box = Make(R"({"box": [1, 1, 1], "closed": true, "bevel": 0.1, "color": "coat"})");
    // Two triangles for each of 6 faces, two for each of 12 edge strips and one for each of 8
    // corners: 44.
    EXPECT_EQ(box.Triangles(), 6 * 2 + 12 * 2 + 8);
    EXPECT_EQ(box.bounds, (Bounds{{0, 0.5f, 0}, {0.5f, 0.5f, 0.5f}}));
    Body body = Measure(box);
    EXPECT_NEAR(glm::length(body.hole), 0, 1e-5f);
    // A wedge takes 0.1 * 0.1 / 2 = 0.005 along an edge of 1. In a corner cube of 0.001 the three
    // wedges count 3/2 of it, while 5/6 is really cut away; the surplus of 2/3 over 8 corners is
    // 0.0053. That leaves 0.9453.
    EXPECT_NEAR(body.volume, 1 - 12 * 0.005f + 0.0053f, 1e-3f);  // twelve wedges that share the corners

    const auto& corners = box.parts[0].mesh.vertices;
    // A face of the box has a normal along an axis, which rounding leaves alone. An edge's (0.71,
    // 0.71, 0) becomes (1, 1, 0) and is 0.41 off.
    auto isPlain = [](const Vertex& corner) {
        return glm::length(glm::round(corner.normal) - corner.normal) < 0.01f;
    };
    // Holds both ways: faces carry the palette's color as it is, and the bevels must carry another
    // paint.
    for (const Vertex& corner : corners)
        EXPECT_EQ(isPlain(corner), corner.paint == ToPaint(*LinearColor("#2e4d80"), 0));

    // The box is 0.04 high and the bevel asks for 0.3, so it has to be cut down; more than 0.03 of
    // the full volume of 0.04 must remain.
    Model thin = Make(R"({"box": [1, 0.04, 1], "closed": true, "bevel": 0.3, "color": "coat"})");
    EXPECT_GT(Measure(thin).volume, 0.03f) << "a bevel never turns a small face round";
}

TEST_F(Models, SolidsLookOutwardAlsoWhenMirrored) {
    // Entries without their outer braces, each with its expected volume. The L of "extrude", for
    // example, has an area of 0.2 + 0.16 = 0.36 and is 0.5 wide, which makes 0.18. Round shapes
    // are made of flat sides and bevels take something away, hence the 12 % allowed below.
    const std::pair<const char*, float> solids[] = {
        {R"("box": [0.4, 0.5, 1], "taper": [0.5, 1], "bevel": 0.02)", 0.15f},
        {R"("prism": [0.5, 1], "sides": 6, "bevel": 0.02)", 0.65f},
        {R"("tube": [0.5, 1], "sides": 12, "top": 0.25)", 0.437f},
        {R"("lathe": [[0.5, 0], [0.5, 1], [0, 1.5]], "long": 1)", 1.8f},
        {R"("ball": 0.5, "sides": 12, "rings": 8)", 0.47f},
        {R"("arc": [0.4, 0.5], "deep": 0.2, "gap": 20)", 0.048f},
        {R"("extrude": [[0, 0], [1, 0], [1, 0.2], [0.2, 0.2], [0.2, 1], [0, 1]], "wide": 0.5, "bevel": 0.02)",
         0.18f},
        {R"("plate": [[0, 0], [1, 0], [0, 1]], "deep": 0.5)", 0.25f},
        {R"("rod": [[0, 0, 0], [0, 1, 0], [1, 1, 0]], "thick": [0.1, 0.1], "closed": true)", 0.034f},
        {R"("drop": [0.6, 0.4, 1])", 0.13f},
        {R"("coil": 0.5)", 0.084f},
        {R"("hull": [[[0, 0, 0], [1, 0, 0], [0, 0, 1]], [[0, 1, 0], [1, 1, 0], [0, 1, 1]]])", 0.5f},
    };
    for (auto [solid, volume] : solids) {
        SCOPED_TRACE(solid);
        Body plain = Measure(Make(fmt::format(R"({{{}, "color": "hull"}})", solid)));
        EXPECT_NEAR(plain.volume, volume, volume * 0.12f);
        Body both =
            Measure(Make(fmt::format(R"({{{}, "color": "hull", "mirrored": true, "yaw": 30}})", solid)));
        // A reflection reverses the order of corners. If the mirrored half kept that order, its
        // volume would count as negative and cancel the first half instead of doubling it.
        EXPECT_NEAR(both.volume, 2 * plain.volume, volume * 0.01f);
    }
    EXPECT_THAT(lines, ElementsAre());
}

TEST_F(Models, PartsHangOnEachOther) {
    // The recipe's own length is 1, but whoever adds it may replace that: with 0.5 the tube
    // becomes 0.5 * 2 = 1 long, and the muzzle moves along to z = 1.
    Write("gun", R"({"numbers": {"length": 1}, "model": [
        {"tube": [0.1, "length * 2"], "color": "gun"}, {"name": "muzzle", "moves": true, "at": [0, 0, "length * 2"]}],
        "colors": {"gun": "#404040"}})");
    Write("broad-foot", R"({"model": [{"box": [1, 0.5, 1], "color": "coat"}]})");
    Model tower = Make(R"({"add": "foot"},
        {"name": "head", "moves": true, "at": [0, 0.5, 0], "yaw": 90, "of": [
            {"name": "barrel", "moves": true, "at": [0, 0.5, 0.5], "pitch": -90, "of": [
                {"add": "gun", "length": 0.5, "paint": {"gun": "hull"}}]}]})");
    EXPECT_THAT(lines, ElementsAre());
    const ModelPart* barrel = tower.Find("barrel");
    // The checks below go through both pointers, so the test must stop here if a part is absent.
    ASSERT_TRUE(barrel && tower.Find("muzzle"));
    EXPECT_EQ(tower.parts[barrel->parent].name, "head");
    // A pivot is measured from the parent part: the barrel's from the head, the muzzle's from the
    // barrel, untouched by yaw and pitch further up.
    EXPECT_NEAR(glm::distance(barrel->pivot, Vector3(0, 0.5f, 0.5f)), 0, 1e-5f);
    EXPECT_NEAR(barrel->mesh.bounds.Max().z, 1, 1e-5f) << "a barrel lies along its own z, however it rests";
    EXPECT_NEAR(glm::distance(tower.Find("muzzle")->pivot, Vector3(0, 0, 1)), 0, 1e-5f);
    EXPECT_EQ(barrel->mesh.vertices[0].paint, ToPaint(*LinearColor("#f0f0f0"), 0));
    // The foot is 0.5 high, the barrel sits another 0.5 above the head's pivot and, pitched by
    // -90, points up with its length of 1: together 2.
    EXPECT_NEAR(tower.bounds.Max().y, 2, 1e-5f);
}

TEST_F(Models, SameSeedSameMesh) {
    // "0.1..0.3" and "-1..1" are ranges from which the seed picks values, so the bounds of the
    // five blades show whether the same choice was made.
    constexpr auto Grass =
        R"({"repeat": 5, "prism": [0.02, "0.1..0.3"], "at": ["-1..1", 0, 0], "color": "coat"})";
    Model one = Make(Grass, 1), again = Make(Grass, 1), other = Make(Grass, 2);
    EXPECT_EQ(one.bounds, again.bounds);
    EXPECT_NE(one.bounds, other.bounds);
}

TEST_F(Models, MistakesNameTheirPlaceAndGetABox) {
    Write("loop", R"({"model": [{"add": "loop"}]})");
    Write("torn", "{\n  \"model\": [}");
    // A place is named by the part's name where it has one, as in model[roof], and by its index
    // otherwise. The last case is a formula that can be read but whose result is no usable number,
    // so it is reported as a shape, not as a formula.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"name": "roof", "of": [{"cone": [1, 2], "color": "hull"}]})",
         "one.json: model[roof].of[0]: unknown solid or property \"cone\""},
        {R"({"box": [1, 1, 1], "color": "hul"})",
         "one.json: model[0].color: the palette has no color \"hul\""},
        {R"({"box": [1, "w * 2", 1], "color": "hull"})",
         "one.json: model[0].box[1]: \"w * 2\" is no formula over this recipe's numbers"},
        {R"({"box": [1, 1], "color": "hull"})", "one.json: model[0].box: 3 numbers expected, 2 found"},
        {R"({"add": "wing"})", "one.json: model[0]: there is no model \"wing\""},
        {R"({"add": "loop"})", "loop.json: is part of itself"},
        {R"({"add": "torn"})", "torn.json"},
        {R"({"rod": [[0, 0, 0], [0, 1, 0], [0, 0, 0]], "thick": [1, 1], "bevel": 0.1, "color": "hull"})",
         "one.json: model[0]: its numbers make no shape"},
        {R"({"box": [1, 1, 1], "color": "hull", "at": ["1 / 0", 0, 0]})",
         "one.json: model[0]: its numbers make no shape"},
    };
    for (auto [entry, line] : cases) {
        // The list goes on growing through the whole test, so the count below would otherwise
        // include earlier cases.
        lines.clear();
        // A sound box follows the faulty entry: one mistake must not cost the rest of the model.
        Model model = Make(std::string(entry) + R"(, {"box": [1, 1, 1], "color": "hull"})");
        ASSERT_EQ(lines.size(), 1u) << entry;
        EXPECT_THAT(lines[0], HasSubstr(line));
        EXPECT_GE(model.Triangles(), 10u);
    }

    lines.clear();
    ModelLibrary library(folder);
    EXPECT_GT(library.Find("nobody", "line")->Triangles(), 0u);
    // Another seed asks for the same absent model again, and the same library must not repeat its
    // complaint.
    library.Find("nobody", "line", 2);
    EXPECT_THAT(lines, ElementsAre("there is no model \"nobody\""));
}

// A folder of the program's models, the palette to build them with, and the limit for their
// average.
struct ModelKind {
    const char *folder, *palette;
    size_t triangles;  // on average: what stands on the board is light enough for a full one
};
constexpr ModelKind ModelKinds[] = {{"headquarters", "line", 2900},  {"towers", "line", 700},
                                    {"allies", "line", 450},         {"foes", "swarm", 450},
                                    {"nature", "line-land", 100},    {"neutral", "ruin", 700},
                                    {"shots", "line", 200},          {"cards", "swarm", 1000},
                                    {"heroes", "line-people", 3000}, {"upgrades", "line", 100}};

TEST_F(Models, ContentIsWhole) {
    const std::filesystem::path content = Folders::Content() / "models";
    ModelLibrary library(content);
    for (const ModelKind& kind : ModelKinds) {
        // The models themselves are dropped; building them is enough to bring their mistakes into
        // lines.
        for (const auto& file : WrittenFiles(content / kind.folder))
            library.Find(file.stem().string(), kind.palette);
    }
    for (const std::string& line : lines) ADD_FAILURE() << line;
}

TEST_F(Models, ContentIsLight) {
    const std::filesystem::path content = Folders::Content() / "models";
    ModelLibrary library(content);
    for (const ModelKind& kind : ModelKinds) {
        std::vector<std::pair<size_t, std::string>> models;
        size_t sum = 0;
        for (const auto& file : WrittenFiles(content / kind.folder)) {
            models.emplace_back(library.Find(file.stem().string(), kind.palette)->Triangles(), file.stem());
            sum += models.back().first;
        }
        // The limit applies to the sum, so a heavy model is allowed if light ones make up for it:
        // ten towers may share 7000 triangles. The message is put together just on failure, so an
        // empty folder passes with 0 <= 0 and max is not asked for the largest of nothing.
        EXPECT_LE(sum, models.size() * kind.triangles)
            << "A full board bears " << kind.triangles << " triangles on average in models/" << kind.folder
            << ". The heaviest there: " << testing::PrintToString(std::ranges::max(models));
    }
}

}  // namespace keepfront
