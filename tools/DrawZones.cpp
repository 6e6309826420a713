// Draws all zones from above, as authors want to see them side by side: docs/pictures/zones.png.

#include "engine/core/Files.h"
#include "engine/render/Image.h"
#include "game/data/zones/ZoneRootData.h"

using namespace keepfront;

// Paints every zone pattern as a small map and puts them all into one picture. main gathers the
// patterns into rows, sizes the image to the longest row and has Draw fill a square for each zone.
// Draw averages several samples per pixel; each goes to ColorAt, which asks HeightAt for the
// ground at that point and around it to find shadows and rims. Points are measured in tiles from
// the zone's centre.
constexpr int TileSize = 20, Gap = 12, ZoneSize = 5 * TileSize;
constexpr int Samples = 3;  // a pixel's side, for smooth edges

constexpr Vector3 Fog{0.11f, 0.29f, 0.35f}, Nest{0.24f, 0.16f, 0.32f}, NestGlow{0.79f, 1.0f, 0.29f};
// Indexed by a tile's height, which must lie between 0 and 4.
constexpr std::array<Vector3, 5> Ground{{{0.95f, 0.89f, 0.80f},
                                         {0.48f, 0.39f, 0.56f},
                                         {0.75f, 0.46f, 0.47f},
                                         {0.92f, 0.64f, 0.48f},
                                         {0.98f, 0.85f, 0.63f}}};

// Terraces have round corners. The zone's centre is 0.
static int HeightAt(const Section& section, Vector2 point) {
    constexpr float round = 0.3f;
    glm::ivec2 tile(glm::round(point));
    Vector2 within = point - Vector2(tile);
    auto height = [&](int x, int y) {
        // The middle tile has index 3, so the five tiles of a zone are 1 to 5 and their outer
        // neighbours 0 and 6. Where there is no node, the ground counts as 0.
        const SectionNode* node = section[{tile.x + x + 3, 0, tile.y + y + 3}];
        return node ? node->height : 0;
    };
    int own = height(0, 0);
    // Measured from the centre of the corner's arc, 0.2 from the tile's middle on both axes. At
    // (0.45, 0.45) this is (0.25, 0.25), 0.35 long and so beyond the arc of 0.3.
    Vector2 outward = glm::abs(within) - (0.5f - round);
    if (outward.x < 0 || outward.y < 0 || glm::length(outward) < round) return own;

    // In the very corner the neighbours decide: a lone corner is cut off, a notch between two is filled.
    int x = within.x < 0 ? -1 : 1, y = within.y < 0 ? -1 : 1;
    int beside = height(x, 0), below = height(0, y), across = height(x, y);
    // A lone 2 among zeros gives max(min(2, 0), 0) = 0 and is cut off; a 0 between two 2s gives
    // max(0, 2) = 2 and is filled. A 2 that meets another 2 only across the corner stays 2, so the
    // two keep touching.
    return std::max(std::min(own, std::max({beside, below, across})), std::min(beside, below));
}

static Vector3 ColorAt(const Section& section, Vector2 point) {
    int height = HeightAt(section, point);
    glm::ivec2 tile(glm::round(point));
    // Nests come before light and rims, so they keep their flat colors: a glowing core within 0.16
    // of the middle and a dark ring up to 0.35.
    if (const SectionNode* node = section.Tile(tile.x, tile.y); node && node->isEntryPoint) {
        float distance = glm::distance(point, Vector2(tile));
        if (distance < 0.35f) return distance < 0.16f ? NestGlow : Nest;
    }
    float light = 1;
    for (float way = 0.04f; way < 0.2f; way += 0.04f) {
        // way is taken from x and y alike, so shadows fall away from higher ground on the side of
        // smaller x and y. The more steps meet it, the darker the point.
        if (HeightAt(section, point - way) > height) light -= 0.08f;
    }
    // The rim of a terrace catches the light.
    for (Vector2 side : {Vector2(1, 0), Vector2(-1, 0), Vector2(0, 1), Vector2(0, -1)}) {
        // 0.06 of a tile is 1.2 pixels. A rim returns at once, so no shadow darkens it.
        if (HeightAt(section, point + side * 0.06f) < height)
            return glm::mix(Ground[height], Vector3(1), 0.35f);
    }
    return Ground[height] * light;
}

static void SetPixel(Image& image, int x, int y, const Vector3& color) {
    uint8_t* pixel = &image.pixels[(size_t(y) * image.width + x) * 4];
    for (int i = 0; i < 3; i++) pixel[i] = uint8_t(color[i] * 255);
    pixel[3] = 255;
}

static void Draw(const Section& section, Image& image, int left, int top) {
    for (int y = 0; y < ZoneSize; y++) {
        for (int x = 0; x < ZoneSize; x++) {
            Vector3 color(0);
            for (int i = 0; i < Samples * Samples; i++) {
                Vector2 within = (Vector2(i % Samples, i / Samples) + 0.5f) / float(Samples);
                // Pixel 0 begins at -2.5 and pixel 50 at 0, the middle of the zone. The half step
                // puts each sample into the middle of its ninth of the pixel.
                color += ColorAt(section, (Vector2(x, y) + within) / float(TileSize) - 2.5f);
            }
            SetPixel(image, left + x, top + y, color / float(Samples * Samples));
        }
    }
}

int main() {
    // A row for each family of zones, then the nests, the headquarters and the uncharted land.
    std::vector<std::vector<const SectionPattern*>> rows;
    std::string family;
    for (auto& [id, zone] : ZoneRootData::Load().zonePatterns) {
        std::string own = id.ToString().substr(0, id.ToString().find('_'));
        // Stores the new family and compares the one before, so a row begins whenever the part
        // before the underscore changes. Zones of a family must follow each other in the map to
        // share a row.
        if (std::exchange(family, own) != own) rows.emplace_back();
        rows.back().push_back(zone.sectionPattern);
    }
    auto addRow = [&](const auto& zones) {
        rows.emplace_back();
        for (auto& [id, zone] : zones) rows.back().push_back(zone.sectionPattern);
    };
    addRow(ZoneRootData::Load().nestZonePatterns);
    addRow(ZoneRootData::Load().hqPatterns);
    addRow(ZoneRootData::Load().unchartedPatterns);

    size_t longest = 0;
    for (auto& row : rows) longest = std::max(longest, row.size());
    constexpr int step = ZoneSize + Gap;
    // Each zone takes 112 pixels with its gap, and one more gap closes the far side: 6 zones make
    // 684.
    Image image(int(longest) * step + Gap, int(rows.size()) * step + Gap);
    // Fills everything first, since gaps and the ends of shorter rows are not painted again.
    for (int y = 0; y < image.height; y++) {
        for (int x = 0; x < image.width; x++) SetPixel(image, x, y, Fog);
    }
    for (size_t y = 0; y < rows.size(); y++) {
        for (size_t x = 0; x < rows[y].size(); x++)
            Draw(rows[y][x]->section, image, Gap + int(x) * step, Gap + int(y) * step);
    }
    image.Write(Folders::Content().parent_path() / "docs/pictures/zones.png");
}
