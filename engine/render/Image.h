#pragma once

#include "engine/core/Math.h"

#include <cstdint>
#include <filesystem>
#include <optional>
#include <vector>

namespace keepfront {

// A picture in memory: four bytes a pixel, the top row first.
struct Image {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;

    Image() = default;
    Image(int width, int height) : width(width), height(height), pixels(size_t(width) * height * 4) {}

    Color At(int x, int y) const;

    // PNG files. Nothing when there is none; a file that is no picture raises an error, and so does a failed
    // write.
    static std::optional<Image> Read(const std::filesystem::path& path);
    void Write(const std::filesystem::path& path) const;
};

}  // namespace keepfront
