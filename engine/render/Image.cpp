/*
 * Reads and writes PNG files through libpng's simplified interface, always as four bytes a pixel,
 * whatever the file itself holds.
 */
#include "engine/render/Image.h"

#include "engine/core/Files.h"

#include <png.h>

namespace keepfront {

static png_image Header(uint32_t width = 0, uint32_t height = 0) {
    png_image header{};
    header.version = PNG_IMAGE_VERSION;
    header.width = width;
    header.height = height;
    header.format = PNG_FORMAT_RGBA;
    return header;
}

Color Image::At(int x, int y) const {
    // x and y must lie inside the picture. In one 10 wide, pixel (3, 2) begins at byte (2 * 10 +
    // 3) * 4 = 92.
    const uint8_t* p = &pixels[(size_t(y) * width + x) * 4];
    return {p[0] / 255.0f, p[1] / 255.0f, p[2] / 255.0f, p[3] / 255.0f};
}

std::optional<Image> Image::Read(const std::filesystem::path& path) {
    auto bytes = ReadFile(path);
    if (!bytes) return {};
    png_image header = Header();
    if (png_image_begin_read_from_memory(&header, bytes->data(), bytes->size())) {
        // Beginning to read puts the file's own format into the header. Set back, it makes libpng
        // convert to the four bytes that `pixels` has room for.
        header.format = PNG_FORMAT_RGBA;
        Image image(header.width, header.height);
        if (png_image_finish_read(&header, nullptr, image.pixels.data(), 0, nullptr)) return image;
    }
    throw std::runtime_error(fmt::format("{}: {}", path.string(), header.message));
}

void Image::Write(const std::filesystem::path& path) const {
    png_image header = Header(width, height);
    png_alloc_size_t size = 0;
    std::string bytes;
    // Without a buffer this only finds out the size; the second call writes the bytes.
    bool good = png_image_write_to_memory(&header, nullptr, &size, 0, pixels.data(), 0, nullptr);
    if (good) {
        bytes.resize(size);
        good = png_image_write_to_memory(&header, bytes.data(), &size, 0, pixels.data(), 0, nullptr);
    }
    if (!good) throw std::runtime_error(fmt::format("{}: {}", path.string(), header.message));
    WriteFile(path, bytes);
}

}  // namespace keepfront
