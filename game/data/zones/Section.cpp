/*
 * Builds the ground of a zone from its written map and answers what lies at a place. ReadJson lays
 * out a flat grid, fills in the heights and then derives roads, ring and exits from them, in that
 * order. Lookups by position go through operator[], which gives null while the grid is empty, so a
 * section that could not be read has no tiles and no exits.
 */
#include "game/data/zones/Section.h"

#include "engine/core/Json.h"

namespace keepfront {

Section::Section(const Section& other) : resolution(other.resolution), nodes(other.nodes) {
    // A node may lose its road here but never gains one: height 0 without isPath stays as it is.
    for (SectionNode& node : nodes) node.isPath = node.isPath && node.height == 0;
    FindExits();
}

void Section::FindExits() {
    constexpr std::array<glm::ivec2, 4> middles{{{0, -2}, {-2, 0}, {0, 2}, {2, 0}}};
    for (size_t side = 0; side < middles.size(); side++) {
        const SectionNode* middle = Tile(middles[side].x, middles[side].y);
        exitPoints[side] = middle && middle->isPath;
    }
}

void Section::Initialize() {
    nodes.clear();
    // Row by row, because operator[] finds a node at x + z * NodeResolution(): with 7 nodes per
    // side, {3, 0, 2} is number 17.
    for (int z = 0; z < NodeResolution(); z++) {
        for (int x = 0; x < NodeResolution(); x++) {
            nodes.push_back(
                {.position = {x, 0, z}, .state = IsBorderNode(x, z) ? NodeState::Border : NodeState::Equal});
        }
    }
}

bool Section::IsBorderNode(int x, int z) const {
    return x == 0 || x == resolution + 1 || z == 0 || z == resolution + 1;
}

const SectionNode* Section::operator[](const glm::ivec3& position) const {
    return const_cast<Section&>(*this)[position];
}

SectionNode* Section::operator[](const glm::ivec3& position) {
    auto inside = [this](int at) { return at >= 0 && at < NodeResolution(); };
    // Both coordinates are checked before the index is formed, or x = 7 in row 0 would give the
    // first node of row 1.
    if (!Initialized() || !inside(position.x) || !inside(position.z)) return nullptr;
    SectionNode& node = nodes[position.x + position.z * NodeResolution()];
    // Nodes lie at y = 0, so a position at another height finds nothing.
    return node.position == position ? &node : nullptr;
}

std::array<const SectionNode*, 4> Section::GetCornerNodes(const glm::ivec3& position) const {
    std::array<const SectionNode*, 4> corners;
    for (size_t i = 0; i < corners.size(); i++) corners[i] = (*this)[position + CornerOffsets[i]];
    return corners;
}

const SectionNode* Section::Tile(int x, int y) const {
    // Moves the centre from (0, 0) to node {3, 0, 3}: (0, -2) becomes {3, 0, 1}, while (-3, 0)
    // lands on the ring and is refused.
    const SectionNode* node = (*this)[{x + 3, 0, y + 3}];
    return node && node->state != NodeState::Border ? node : nullptr;
}

void Section::ResetPath() {
    for (SectionNode& node : nodes) node.isPath = node.height == 0;
}

void Section::ResetBorderNodes() {
    for (SectionNode& node : nodes) {
        if (IsBorderNode(node.position.x, node.position.z)) node.height = -1;
    }
}

void Section::BleedHeightToBorderNodes() {
    for (SectionNode& node : nodes) {
        glm::ivec3 inner =
            glm::clamp(node.position, glm::ivec3{1, 0, 1}, glm::ivec3{resolution, 0, resolution});
        // A corner of the ring touches no side of a tile, so it gets height 1. Others copy the
        // nearest tile: {0, 0, 3} takes the height of {1, 0, 3}.
        bool corner = inner.x != node.position.x && inner.z != node.position.z;
        if (inner != node.position) node.height = corner ? 1 : (*this)[inner]->height;
    }
}

void Section::ResetVisibility() {
    for (SectionNode& node : nodes) node.isVisible = true;
}

void ReadJson(const JsonReader& from, Section& section) {
    section.Initialize();
    if (from.Elements() != 5) {
        from.Mistake("expected five rows");
        return section.Clear();
    }
    bool readable = true;
    for (int z = 1; z <= 5; z++) {
        JsonReader line = from[z - 1];
        std::string row;
        line.Read(row);
        if (row.size() != 5 || row.find_first_not_of("1234.*") != row.npos) {
            line.Mistake(fmt::format("'{}' is no row of five tiles: 1 to 4, '.' or '*'", row));
            // Goes on to the next row, so that one reading reports every bad row before the
            // section is cleared.
            readable = false;
            continue;
        }
        for (int x = 1; x <= 5; x++) {
            SectionNode& node = *section[{x, 0, z}];
            char tile = row[x - 1];
            node.height = tile == '.' || tile == '*' ? 0 : tile - '0';
            node.isEntryPoint = tile == '*';
        }
    }
    if (!readable) return section.Clear();
    // Roads come before the ring: beside an exit the ring takes height 0, and ResetPath would then
    // make it a road too.
    section.ResetPath();
    section.BleedHeightToBorderNodes();
    section.FindExits();
}

}  // namespace keepfront
