/*
 * Turns a JSON recipe into a model. Build starts an Assembly, whose Add walks the entries of a
 * recipe and is called again for recipes that others add; groups hand down a Place with the
 * matrix, part and plainness that hold inside them. Solids are shaped, painted, beveled and stored
 * as facets in the model's space. Finish then triangulates the facets, measures how open their
 * corners lie and moves them into the space of their parts, so it comes last and once. Random
 * numbers come from one generator, so the order of evaluation decides what a seed grows into.
 */
#include "engine/models/ModelRecipe.h"

#include "engine/models/ModelLibrary.h"
#include "engine/models/Occlusion.h"
#include "engine/models/Shapes.h"

#include <glm/gtx/transform.hpp>
#include <nlohmann/json.hpp>

namespace keepfront {

namespace {

// What an entry may say besides its solid.
const std::set<std::string_view> Words = {
    "add",    "arc",   "around", "at",      "bevel", "both",    "closed", "color",    "colors",
    "deep",   "edge",  "from",   "gap",     "glow",  "hollow",  "long",   "mirrored", "moves",
    "name",   "nose",  "of",     "outline", "paint", "palette", "pitch",  "plain",    "plates",
    "repeat", "rings", "roll",   "scale",   "sharp", "shift",   "sides",  "squash",   "stripes",
    "taper",  "thick", "top",    "turns",   "wide",  "yaw",
};

// Where an entry stands, and what it takes from the groups round it.
struct Place {
    Matrix matrix{1};
    // Counts in model.parts and frames alike.
    size_t part = 0;
    bool plain = false;  // without bevels
};

// The turn of a place, without its scale and mirroring.
Quaternion TurnOf(const Matrix& matrix) {
    glm::mat3 turn(matrix);
    // A quaternion can't mirror. Turning the first axis round makes a proper rotation again, so a
    // place that is merely mirrored in x has no turn at all.
    if (glm::determinant(turn) < 0) turn[0] = -turn[0];
    for (int i = 0; i < 3; i++) turn[i] = glm::normalize(turn[i]);
    return glm::normalize(glm::quat_cast(turn));
}

// Counter-clockwise triangles of a polygon that may be hollow on one side.
void Triangulate(std::span<const Vector3> corners, const Vector3& normal, std::vector<uint32_t>& triangles) {
    // Cuts off one ear after another, a corner whose triangle holds none of the others, until
    // three corners are left. A square gives 0, 1, 2 and then 0, 2, 3. It takes at least three
    // corners, in an order that fits the normal.
    std::vector<uint32_t> left(corners.size());
    for (uint32_t i = 0; i < left.size(); i++) left[i] = i;
    auto turns = [&](uint32_t a, uint32_t b, uint32_t c) {
        return glm::dot(glm::cross(corners[c] - corners[a], corners[b] - corners[a]), normal);
    };
    auto ear = [&](uint32_t a, uint32_t b, uint32_t c) {
        // Hollow and straight corners are no ears; a straight one would give a triangle without
        // area.
        if (turns(a, b, c) <= 1e-9f) return false;
        return std::ranges::none_of(left, [&](uint32_t p) {
            return p != a && p != b && p != c && turns(a, b, p) >= 0 && turns(b, c, p) >= 0 &&
                   turns(c, a, p) >= 0;
        });
    };
    while (left.size() > 3) {
        // If no ear is found, corner 1 is cut all the same, so that each pass removes a corner and
        // the loop ends.
        size_t count = left.size(), cut = 1;
        for (size_t i = 1; i <= count; i++) {
            if (ear(left[i - 1], left[i % count], left[(i + 1) % count])) {
                cut = i % count;
                break;
            }
        }
        triangles.insert(triangles.end(),
                         {left[(cut + count - 1) % count], left[cut], left[(cut + 1) % count]});
        left.erase(left.begin() + static_cast<ptrdiff_t>(cut));
    }
    triangles.insert(triangles.end(), left.begin(), left.end());
}

class Assembly {
public:
    Assembly(ModelLibrary& library, int32_t seed) : library(library), random(seed) {
        // Part 0 is the root and has its frame at the origin. A default Place refers to it.
        model.parts.emplace_back().name = "body";
        frames.push_back({});
    }

    // `caller` is the entry that adds this recipe to another one.
    void Add(const ModelRecipe& recipe, Palette palette, const RecipeEntry* caller, const Place& place) {
        // Counts the recipes that are open inside each other. A recipe that adds itself would
        // otherwise never end.
        if (depth == 12) return library.Report(recipe.file + ": is part of itself");
        depth++;
        std::vector<std::string> mistakes;
        JsonReader::Options options;
        options.file = recipe.file;
        options.mistakes = &mistakes;
        JsonReader json(*recipe.json, options);
        // Each recipe has its own names, so those of the caller don't leak in, but the generator
        // is shared.
        Formula formula(random);
        RecipeEntry whole(json, formula, palette);
        ReadNames(whole, formula, palette, caller);
        if (auto entries = json.Find("model")) {
            // The scale multiplies from the right, so it works in the recipe's own space and also
            // moves its entries closer together or further apart.
            Matrix scaled = glm::scale(place.matrix, Vector3(whole.Number("scale", 1)));
            AddAll(*entries, formula, palette, {scaled, place.part, place.plain});
        } else {
            json.Mistake("has no \"model\"");
        }
        for (const std::string& mistake : mistakes) library.Report(mistake);
        depth--;
    }

    Model Finish() {
        std::vector<std::vector<uint32_t>> triangles(facets.size());
        std::vector<Vector3> solid;
        for (size_t i = 0; i < facets.size(); i++) {
            Triangulate(Corners(facets[i]), facets[i].normal, triangles[i]);
            if (facets[i].paint.glow >= 32) continue;  // light throws no shade
            for (uint32_t corner : triangles[i]) solid.push_back(Corners(facets[i])[corner]);
        }
        // Needs the triangles of the whole model, since parts shade each other. That is why no
        // mesh is made while entries are still being added.
        Occlusion occlusion(solid);
        for (size_t i = 0; i < facets.size(); i++) AddMesh(facets[i], triangles[i], occlusion);
        SetBounds();
        return std::move(model);
    }

private:
    // A painted polygon, in the model's own space until the end.
    struct Facet {
        // Positions in corners and not pointers, because that list moves its content as it grows.
        size_t part, first, count;
        Vector3 normal;
        Paint paint;
    };
    struct Frame {
        Vector3 pivot{};
        Quaternion turn = NoTurn;
    };

    ModelLibrary& library;
    Random random;
    Model model;
    std::vector<Frame> frames;  // of the parts, in the model's space
    std::vector<Facet> facets;
    std::vector<Vector3> corners;
    int depth = 0;

    std::span<const Vector3> Corners(const Facet& facet) const {
        return {&corners[facet.first], facet.count};
    }

    // The recipe's own colors serve where the palette lacks them; what the caller says comes before both.
    void ReadNames(const RecipeEntry& recipe, Formula& formula, Palette& palette, const RecipeEntry* caller) {
        if (recipe.Has("palette")) {
            // Replaces all that was handed down, unlike "colors" below, which only fill gaps.
            if (const Palette* own = library.FindPalette(recipe.Text("palette"))) palette = *own;
        }
        EachColor(recipe, "colors", [&](const std::string& name, const Color& color) {
            palette.colors.try_emplace(name, color);
        });
        if (caller) {
            EachColor(*caller, "paint",
                      [&](const std::string& name, const Color& color) { palette.colors[name] = color; });
        }
        if (auto numbers = recipe.json.Find("numbers")) {
            for (size_t i = 0; i < numbers->Members(); i++) {
                std::string name(numbers->Name(i));
                bool given = caller && caller->Has(name);
                // Names are added one by one, so a number can build on those that were read before
                // it. What the caller gives is worked out by the caller's own entry.
                formula.names[name] =
                    given ? caller->Number(name) : RecipeEntry(*numbers, formula, palette).Number(name);
            }
        }
    }

    template <class Use>
    void EachColor(const RecipeEntry& entry, std::string_view key, Use use) {
        auto list = entry.json.Find(key);
        if (!list) return;
        RecipeEntry colors(*list, entry.formula, entry.palette);
        for (size_t i = 0; i < list->Members(); i++)
            use(std::string(list->Name(i)), *colors.FindColor(list->Name(i)));
    }

    void AddAll(const JsonReader& entries, const Formula& formula, const Palette& palette,
                const Place& place) {
        for (size_t i = 0; i < entries.Elements(); i++) {
            JsonReader json = entries[i];
            if (!json.IsObject()) {
                json.Mistake("an entry is expected in braces");
                continue;
            }
            RecipeEntry entry(json, formula, palette);
            int times = entry.Has("repeat") ? RoundToInt(entry.Number("repeat")) : 1;
            // The entry is read anew in each round, so a range such as "0.1..0.3" can give every
            // repetition another size or place. Zero or less adds nothing.
            for (int k = 0; k < times; k++) {
                for (const Matrix& copy : Copies(entry)) {
                    AddOne(entry, {place.matrix * copy, place.part, place.plain || entry.Flag("plain")});
                }
            }
        }
    }

    // Mirrored, repeated round the upright axis, and set to one or several places: in this order.
    std::vector<Matrix> Copies(const RecipeEntry& entry) {
        // Matrices work from right to left: a solid is scaled, then turned, moved to its place,
        // carried round the axis and at last mirrored. The mirror being outermost, a copy at x 0.2
        // gets its twin at -0.2, with its turn mirrored too.
        Matrix own = glm::mat4_cast(Euler(entry.Number("pitch"), entry.Number("yaw"), entry.Number("roll")));
        auto scale = entry.json.Find("scale");
        bool uneven = scale && scale->json.is_array();
        own = glm::scale(own, uneven ? entry.Point("scale") : Vector3(entry.Number("scale", 1)));

        std::vector<Vector3> places;
        auto at = entry.json.Find("at");
        // A list of lists means several places, a plain list of numbers a single one.
        if (at && at->json.is_array() && !at->json.empty() && at->json[0].is_array()) {
            for (const auto& row : entry.Rows("at", 3)) places.emplace_back(row[0], row[1], row[2]);
        } else {
            places.push_back(entry.Point("at"));
        }

        int around = entry.Has("around") ? std::clamp(RoundToInt(entry.Number("around")), 1, 64) : 1;
        std::vector<Matrix> copies;
        for (float side : {1.0f, -1.0f}) {
            if (side < 0 && !entry.Flag("mirrored")) break;
            for (int i = 0; i < around; i++) {
                // With "around" 3 and "from" 30 the copies stand at 30, 150 and 270 degrees.
                float turn = entry.Number("from") + 360 * static_cast<float>(i) / static_cast<float>(around);
                Matrix round = glm::scale(Vector3(side, 1, 1)) * glm::mat4_cast(Yaw(turn));
                for (const Vector3& place : places) copies.push_back(round * glm::translate(place) * own);
            }
        }
        return copies;
    }

    void AddOne(const RecipeEntry& entry, Place place) {
        // The new part comes first, so that all the entry holds goes into it. Place is a copy, so
        // the entries that follow keep the old part.
        if (entry.Flag("moves")) place.part = AddPart(entry.Text("name"), place);
        if (auto of = entry.json.Find("of")) {
            CheckWords(entry, nullptr);
            AddAll(*of, entry.formula, entry.palette, place);
        } else if (entry.Has("add")) {
            AddOther(entry, place);
        } else if (!entry.Flag("moves")) {
            AddSolid(entry, place);
        }
    }

    size_t AddPart(const std::string& name, const Place& place) {
        // The frame leaves out scale and mirroring. They are already in the corners, which
        // AddFacets stores after the full matrix.
        Frame frame{Vector3(place.matrix[3]), TurnOf(place.matrix)};
        const Frame& parent = frames[place.part];
        Quaternion back = glm::conjugate(parent.turn);
        // Under an unturned parent at height 1, a part at height 1.5 gets a pivot of 0.5. The
        // parent is read before frames grows, since push_back may move it and leave the reference
        // dangling.
        model.parts.push_back(
            {name, static_cast<int>(place.part), back * (frame.pivot - parent.pivot), back * frame.turn, {}});
        frames.push_back(frame);
        return frames.size() - 1;
    }

    void AddOther(const RecipeEntry& entry, const Place& place) {
        std::string name = entry.Text("add");
        // The palette can put another shape behind a word, so one recipe can look different in
        // each palette. It is looked up once, not in a chain.
        auto own = entry.palette.shapes.find(name);
        if (own != entry.palette.shapes.end()) name = own->second;
        const ModelRecipe* recipe = library.Recipe(name);
        if (!recipe) {
            entry.json.Mistake(fmt::format("there is no model \"{}\"", name));
            return AddSubstitute(place);
        }
        CheckWords(entry, recipe);
        Palette palette = entry.palette;
        if (entry.Has("palette")) {
            if (const Palette* other = library.FindPalette(entry.Text("palette"))) palette = *other;
        }
        Add(*recipe, palette, &entry, place);
    }

    void AddSolid(const RecipeEntry& entry, const Place& place) {
        Shape shape = nullptr;
        for (size_t i = 0; i < entry.json.Members() && !shape; i++) shape = FindShape(entry.json.Name(i));
        // CheckWords stands first so that it runs even when a shape was found. If it has already
        // reported an unknown word, which may be the misspelled solid, a second message would add
        // nothing.
        if (!CheckWords(entry, nullptr) && !shape) return AddSubstitute(place);
        if (!shape) {
            entry.json.Mistake("names no solid");
            return AddSubstitute(place);
        }
        Solid solid = shape(entry);
        // Painting comes before beveling, because the new faces derive their color from the
        // painted ones unless "edge" gives one.
        PaintSolid(entry, solid);
        if (!place.plain) {
            Bevel(solid, entry.Number("bevel"), entry.Number("sharp", 24), entry.FindColor("edge"));
        }
        AddFacets(entry, solid, place);
    }

    // Every word must mean something: a solid, a property, or a number of the recipe that is added.
    bool CheckWords(const RecipeEntry& entry, const ModelRecipe* added) {
        // Goes on after the first unknown word, so that all of them are reported at once.
        bool known = true;
        for (size_t i = 0; i < entry.json.Members(); i++) {
            std::string_view word = entry.json.Name(i);
            if (Words.contains(word) || FindShape(word)) continue;
            if (added && added->json->contains("numbers") && (*added->json)["numbers"].contains(word))
                continue;
            entry.json.Mistake(fmt::format("unknown solid or property \"{}\"", word));
            known = false;
        }
        return known;
    }

    // "colors" go from band to band, "stripes" round the sides.
    void PaintSolid(const RecipeEntry& entry, Solid& solid) {
        std::vector<Color> bands = entry.Colors("colors"), stripes = entry.Colors("stripes");
        if (auto color = entry.FindColor("color")) bands = {*color};
        if (bands.empty() && stripes.empty()) {
            entry.json.Mistake("has no color");
            // At least one color is needed, or the index below would reach into an empty list.
            bands = {Color{}};
        }
        for (Face& face : solid.faces) {
            // Bands past the last color keep it: with two colors, band 2 takes the second. Stripes
            // start over instead, so with three of them side 4 takes the one at 1.
            face.color = stripes.empty() ? bands[std::min<size_t>(face.band, bands.size() - 1)]
                                         : stripes[face.side % stripes.size()];
        }
    }

    void AddFacets(const RecipeEntry& entry, const Solid& solid, const Place& place) {
        const float glow = entry.Number("glow");
        // Mirroring turns the order of the corners round. Without reversing them the normals would
        // point into the solid.
        bool mirrored = glm::determinant(glm::mat3(place.matrix)) < 0;
        Solid placed{solid.points, {}};
        for (Vector3& point : placed.points) {
            point = Vector3(place.matrix * Vector4(point, 1));
            // One infinite or undefined coordinate spoils the sum. All points are tested before
            // the first facet is stored, so a solid goes in whole or not at all.
            if (!std::isfinite(point.x + point.y + point.z))
                return entry.json.Mistake("its numbers make no shape");
        }
        for (Face face : solid.faces) {
            if (mirrored) std::reverse(face.corners.begin(), face.corners.end());
            // The normal is taken from the placed points, which keeps it right under uneven scale.
            // The facet notes the size of corners before its own are appended.
            facets.push_back({place.part, corners.size(), face.corners.size(), placed.Normal(face),
                              ToPaint(face.color, glow)});
            for (uint32_t corner : face.corners) corners.push_back(placed.points[corner]);
        }
    }

    void AddSubstitute(const Place& place) { Add(ModelRecipe::Substitute(), {}, nullptr, place); }

    void AddMesh(const Facet& facet, const std::vector<uint32_t>& triangles, const Occlusion& occlusion) {
        MeshData& mesh = model.parts[facet.part].mesh;
        const Frame& frame = frames[facet.part];
        Quaternion back = glm::conjugate(frame.turn);
        // Facets of a part share one mesh, so their indices are shifted: if it already holds 8
        // vertices, corner 2 becomes 10. Corners aren't shared between facets, which keeps the
        // faces flat.
        uint32_t first = static_cast<uint32_t>(mesh.vertices.size());
        Vector3 middle{};
        for (const Vector3& corner : Corners(facet)) middle += corner / static_cast<float>(facet.count);
        const Vector3* measured = nullptr;
        uint8_t open = 255;
        for (const Vector3& corner : Corners(facet)) {
            // Neighbors share what they see. Glowing faces need no sky.
            if (facet.paint.glow < 32 && !(measured && glm::distance(corner, *measured) < 0.06f)) {
                // A little inside the face, so that what it leans on doesn't swallow the corner.
                Vector3 inside = glm::mix(corner, middle, 0.1f) + facet.normal * 0.004f;
                // Adding 0.5 rounds to the nearest step: 0.5 becomes 128. The value then serves
                // the following corners that lie within 0.06 of this measured one, not of each
                // other, so it can't creep along a long row.
                open = static_cast<uint8_t>(occlusion.Open(inside, facet.normal) * 255 + 0.5f);
                measured = &corner;
            }
            mesh.vertices.push_back(
                {back * (corner - frame.pivot), back * facet.normal, facet.paint, open, {}});
        }
        for (uint32_t corner : triangles) mesh.indices.push_back(first + corner);
    }

    void SetBounds() {
        auto around = [](const auto& points, auto position) {
            Bounds bounds;
            // Starting at the first point keeps the bounds from depending on where the origin
            // lies.
            if (!points.empty()) bounds.center = position(points[0]);
            for (const auto& point : points) bounds.Enclose(position(point));
            return bounds;
        };
        // The corners are still in the model's space, while the vertices below are relative to
        // their part's pivot.
        model.bounds = around(corners, [](const Vector3& corner) { return corner; });
        for (ModelPart& part : model.parts) {
            part.mesh.bounds =
                around(part.mesh.vertices, [](const Vertex& vertex) { return vertex.position; });
        }
    }
};

}  // namespace

ModelRecipe::ModelRecipe(std::string_view text, std::string file)
    : file(std::move(file)), json(std::make_shared<Json>(ParseJson(text, this->file))) {}

const ModelRecipe& ModelRecipe::Substitute() {
    // Made once and kept to the end of the program, so references and pointers to it stay good.
    static const ModelRecipe box(R"({"model": [{"box": [0.3, 0.3, 0.3], "color": "#ff3d6e"}]})",
                                 "substitute");
    return box;
}

Model ModelRecipe::Build(ModelLibrary& library, std::string_view palette, int32_t seed) const {
    Assembly assembly(library, seed);
    // With a palette of its own the recipe doesn't need the requested one, so a wrong name isn't
    // reported either.
    const Palette* colors = json->contains("palette") ? nullptr : library.FindPalette(palette);
    assembly.Add(*this, colors ? *colors : Palette(), nullptr, {});
    return assembly.Finish();
}

}  // namespace keepfront
