#pragma once

#include <filesystem>
#include <string>

namespace keepfront {

// A program that paints the running game into docs/pictures/, or into the folder that it is told. What leads
// to the first picture is played without drawing.
class PictureStudio {
public:
    PictureStudio(int count, char** arguments);
    ~PictureStudio();

    void Draw(const std::string& name);  // the next frame

private:
    std::filesystem::path folder, saves;
};

}  // namespace keepfront
