#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Math.h"

#include <array>
#include <vector>

namespace keepfront {

class JsonReader;

// How the ground sees a node: beyond the zone, or lower than, as high as, higher than the step being laid.
ENUM(NodeState, Border, Less, Equal, Greater)
// What a tile of the ground makes of nodes beyond the zone.
ENUM(BorderInterpretation, Border, Empty)
// Which height steps a kind of ground covers.
ENUM(HeightValidity, All, Path, Ground)
// The ways in which a piece of ground may be turned to fit.
ENUM(TransformVariant, Fixed, Rotated, MirrorX, MirrorZ, MirrorXZ, RotatedMirror)

constexpr int MaxNodeHeight = 5;  // steps, the road's included
constexpr int MaxNodeState = 4;
constexpr int RotationAngle = 90;
constexpr int RotationCount = 4;

// Takes a cell of the ground from the grid to its place around the zone's centre.
constexpr Vector3 SectionCenterOffset{2.5f, 0, 2.5f};
// The nodes at the corners of a cell, in turn around it.
constexpr std::array<glm::ivec3, 4> CornerOffsets{{{0, 0, 0}, {1, 0, 0}, {1, 0, 1}, {0, 0, 1}}};
// A node and those around it, top row first.
constexpr std::array<glm::ivec2, 9> NeighborOffsets{
    {{-1, 1}, {0, 1}, {1, 1}, {-1, 0}, {0, 0}, {1, 0}, {-1, -1}, {0, -1}, {1, -1}}};

// One tile of a zone, or of the ring around it.
struct SectionNode {
    glm::ivec3 position{};  // in the grid; y is always 0
    NodeState state = NodeState::Equal;
    int32_t height = 1;  // in steps; roads lie at 0
    bool isPath = false;
    bool isVisible = true;
    bool isEntryPoint = false;  // foes come out of the ground here
};

// The ground of a zone: its 5 x 5 tiles and a ring around them that tells how the land goes on.
class Section {
public:
    int32_t resolution = 5;  // tiles per side
    std::vector<SectionNode> nodes;
    std::array<int32_t, 4> exitPoints{};  // 1 where a road leaves: north, west, south, east

    Section() = default;
    // Only what lies at height 0 stays a road, and the exits are read anew.
    Section(const Section& other);
    Section& operator=(const Section&) = delete;

    int NodeResolution() const { return resolution + 2; }
    int NodeCount() const { return NodeResolution() * NodeResolution(); }
    int TileResolution() const { return resolution + 1; }
    int TileCount() const { return TileResolution() * TileResolution(); }
    bool Initialized() const { return static_cast<int>(nodes.size()) == NodeCount(); }

    // A flat grid without a road.
    void Initialize();
    void Clear() { nodes.clear(); }

    bool IsBorderNode(int x, int z) const;

    // Nothing outside the grid.
    const SectionNode* operator[](const glm::ivec3& position) const;
    SectionNode* operator[](const glm::ivec3& position);
    std::array<const SectionNode*, 4> GetCornerNodes(const glm::ivec3& position) const;

    // The node of a tile of the zone itself, from -2 to 2; north is y = -2. Nothing beyond the zone.
    const SectionNode* Tile(int x, int y) const;

    void FindExits();

    // For authors: every node at height 0 becomes a road, and no other.
    void ResetPath();
    void ResetBorderNodes();
    // The ring continues the tiles beside it.
    void BleedHeightToBorderNodes();
    void ResetVisibility();
};

// A section is written as a map: five rows from north to south, with heights from 1 to 4, '.' for a road
// and '*' for a nest at its end. One that cannot be read stays empty.
void ReadJson(const JsonReader& from, Section& section);

}  // namespace keepfront
