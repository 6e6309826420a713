#include "engine/text/Icons.h"

#include "engine/core/Files.h"
#include "engine/core/ProcessState.h"
#include "engine/text/DistanceField.h"
#include "engine/text/Font.h"

#include <sstream>

namespace keepfront {

static std::string Quoted(const std::string& text, const std::string& name) {
    size_t start = text.find(" " + name + "=\"");
    if (start == text.npos) return {};
    start += name.size() + 3;
    return text.substr(start, text.find('"', start) - start);
}

// Moves and straight lines, as the icons are drawn.
static FlatShape ReadPath(const std::string& path) {
    FlatShape shape;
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
            if (order == 'M') shape.ways.emplace_back();
            continue;
        }
        float value = std::strtof(word.c_str(), nullptr);
        if (order == 'V') {
            at.y = value;
        } else {
            at.x = value;
            if (order != 'H') words >> at.y;
        }
        if (!shape.ways.empty()) shape.ways.back().push_back(at);
    }
    std::erase_if(shape.ways, [](const auto& way) { return way.size() < 3; });
    return shape;
}

static Icon Draw(const std::string& text) {
    Icon icon;
    std::istringstream box(Quoted(text, "viewBox"));
    float left = 0, top = 0;
    box >> left >> top >> icon.size.x >> icon.size.y;
    constexpr float Edge = DistanceField::Reach + 1;
    FlatShape shape = ReadPath(Quoted(text, "d"));
    for (auto& way : shape.ways) {
        for (Vector2& point : way) point = Vector2(point.x - left, top + icon.size.y - point.y) + Edge;
    }
    shape.TurnByNesting();
    glm::ivec2 size = glm::ceil(icon.size + 2 * Edge);
    Image picture(size.x, size.y);
    picture.pixels = DistanceField(shape, size.x, size.y).pixels;
    Rect all = Font::Letters().Add(picture);
    icon.picture = {all.x + Edge, all.y + all.height - Edge - icon.size.y, icon.size.x, icon.size.y};
    return icon;
}

const Icon* Icon::Find(const std::string& name) {
    static ProcessState<std::unordered_map<std::string, std::optional<Icon>>> icons;
    auto [known, isNew] = icons->try_emplace(name);
    if (isNew) {
        if (auto text = ReadFile(Folders::Content() / "icons" / (name + ".svg"))) known->second = Draw(*text);
    }
    return known->second ? &*known->second : nullptr;
}

}  // namespace keepfront
