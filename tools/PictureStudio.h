#pragma once

#include "engine/render/Image.h"

#include <filesystem>
#include <string>

namespace keepfront {

// A program that paints the running game: [FOLDER [LANGUAGE [WIDTH HEIGHT]]], or else into build/pictures/,
// in English. What happens between the pictures is played without drawing.
class PictureStudio {
public:
    PictureStudio(int count, char** arguments);
    ~PictureStudio();

    // The next frame. Raises an error when the game has told of one.
    void Draw(const std::string& name) { Take().Write(folder / name); }
    Image Take();

    const std::filesystem::path& Folder() const { return folder; }

private:
    std::filesystem::path folder, saves;
    std::string language;
    glm::ivec2 size{1920, 1080};
    std::string error;  // the first that the game has told
};

}  // namespace keepfront
