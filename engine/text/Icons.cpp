/*
 * Reads icons from a narrow kind of SVG and draws them as distance pictures into the same atlas as
 * the letters. IconDrawing parses a file and throws at the first thing it can't handle; Draw moves
 * the shape into picture space and adds it to the atlas. Icon::Find does both once per name and
 * keeps the outcome, while Icon::Mistakes only parses, to collect what is wrong in the folder.
 */
#include "engine/text/Icons.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/text/DistanceField.h"
#include "engine/text/Font.h"

#include <pugixml.hpp>
#include <sstream>

namespace keepfront {

// What an icon's file says, and throws what can't be drawn.
struct IconDrawing {
    Vector2 corner{}, size{};
    FlatShape shape;

    explicit IconDrawing(const std::string& text) {
        pugi::xml_document document;
        if (auto result = document.load_string(text.c_str()); !result)
            throw std::runtime_error(result.description());
        std::istringstream box(document.child("svg").attribute("viewBox").value());
        if (!(box >> corner.x >> corner.y >> size.x >> size.y))
            throw std::runtime_error("there is no viewBox");
        for (pugi::xml_node part : document.child("svg").children()) {
            if (part.type() != pugi::node_element) continue;
            if (part.name() != std::string("path"))
                throw std::runtime_error(fmt::format("<{}> can't be drawn, only <path>", part.name()));
            ReadPath(part.attribute("d").value());
        }
        // Fewer than three points enclose nothing, and an empty way, left by an M without numbers,
        // has no first point for the nesting test.
        std::erase_if(shape.ways, [](const auto& way) { return way.size() < 3; });
    }

private:
    // Moves and straight lines between places of the whole picture.
    void ReadPath(const std::string& path) {
        // Parts orders from numbers: "M3,4L5 6Z" becomes the words M, 3, 4, L, 5, 6, Z. A number
        // such as 1e3 is split too and refused at its "e".
        std::string spaced;
        for (char letter : path) {
            bool isWord = std::isalpha(static_cast<unsigned char>(letter));
            spaced += isWord ? std::string{' ', letter, ' '} : std::string(1, letter == ',' ? ' ' : letter);
        }
        std::istringstream words(spaced);
        std::string word;
        char order = 'M';
        Vector2 at(0);
        while (words >> word) {
            if (std::isalpha(static_cast<unsigned char>(word[0]))) {
                order = word[0];
                if (std::string_view("MLHVZz").find(order) == std::string_view::npos)
                    throw std::runtime_error(
                        fmt::format("'{}' can't be drawn, only M, L, H, V and Z", order));
                // Only the letter M opens a way; further pairs after it extend the same one, as L
                // would. Z adds no point, since AddEdges closes each way itself.
                if (order == 'M') shape.ways.emplace_back();
                continue;
            }
            const auto value = ReadNumber(word);
            if (!value) throw std::runtime_error(fmt::format("'{}' is no number", word));
            if (order == 'V') {
                at.y = static_cast<float>(*value);
            } else {
                at.x = static_cast<float>(*value);
                if (order != 'H') words >> at.y;
            }
            if (!shape.ways.empty()) shape.ways.back().push_back(at);
        }
    }
};

static Icon Draw(IconDrawing drawing) {
    Icon icon{.size = drawing.size};
    constexpr float Edge = DistanceField::Reach + 1;
    for (auto& way : drawing.shape.ways) {
        for (Vector2& point : way) {
            // Turns y upward and adds the margin. In a viewBox of 0 0 24 24 the point (3,4) goes
            // to (8, 24 - 4 + 5 = 25).
            point = Vector2(point.x - drawing.corner.x, drawing.corner.y + icon.size.y - point.y) + Edge;
        }
    }
    // Only after the flip, which mirrors the shape and so reverses the direction of each way.
    drawing.shape.TurnByNesting();
    glm::ivec2 size = glm::ceil(icon.size + 2 * Edge);
    Image picture(size.x, size.y);
    picture.pixels = DistanceField(drawing.shape, size.x, size.y).pixels;
    Rect all = Font::Letters().Add(picture);
    // Leaves the margin out. It is reckoned from the bottom, where the shape stands exactly Edge
    // pixels up; what ceil added lies at the top.
    icon.picture = {all.x + Edge, all.y + all.height - Edge - icon.size.y, icon.size.x, icon.size.y};
    return icon;
}

static std::filesystem::path IconFolder() { return Folders::Content() / "icons"; }

const Icon* Icon::Find(const std::string& name) {
    static ProcessState<std::unordered_map<std::string, std::optional<Icon>>> icons;
    auto [known, isNew] = icons->try_emplace(name);
    // A name is tried once: a missing or faulty icon stays as an empty entry and gives null from
    // then on, without another read or message.
    if (isNew) {
        auto text = ReadFile(IconFolder() / (name + ".svg"));
        try {
            if (text) known->second = Draw(IconDrawing(*text));
        } catch (const std::runtime_error& error) {
            Log::Error("icons/{}.svg: {}", name, error.what());
        }
    }
    return known->second ? &*known->second : nullptr;
}

std::vector<std::string> Icon::Mistakes() {
    std::vector<std::string> mistakes;
    for (auto& file : WrittenFiles(IconFolder(), ".svg")) {
        try {
            IconDrawing(ReadFile(file).value_or(""));
        } catch (const std::runtime_error& error) {
            mistakes.push_back(fmt::format("icons/{}: {}", file.filename().string(), error.what()));
        }
    }
    return mistakes;
}

}  // namespace keepfront
