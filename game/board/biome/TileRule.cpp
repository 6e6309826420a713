/*
 * Decides whether a piece of ground fits between four nodes, and how it must be turned for that.
 * Match reduces each node to a state at one height step and compares the four with the rule's own,
 * first as authored, then in each placing from PlacingsOf. TransformStates moves the states while
 * Match builds the matrix, so both must mirror first and turn afterwards. UpdateRuleIDs walks the
 * same placings, but Match doesn't read its ids.
 */
#include "game/board/biome/TileRule.h"

#include <glm/gtc/matrix_transform.hpp>
#include <span>

namespace keepfront {

namespace {
struct Placing {
    int angle;
    bool mirrorX, mirrorZ;
};
}  // namespace

// The ways besides the authored one, in the order in which they are tried.
static std::span<const Placing> PlacingsOf(TransformVariant variant) {
    static constexpr Placing Turned[] = {{90, false, false}, {180, false, false}, {270, false, false}};
    static constexpr Placing Mirrored[] = {{0, true, true}, {0, true, false}, {0, false, true}};
    // A mirror in Z equals one in X and half a turn, so it needs no entry: with the authored way,
    // these seven make all eight placings of a square.
    static constexpr Placing Both[] = {{0, true, false},    {90, false, false}, {90, true, false},
                                       {180, false, false}, {180, true, false}, {270, false, false},
                                       {270, true, false}};
    switch (variant) {
        case TransformVariant::Rotated:
            return Turned;
        case TransformVariant::MirrorX:
            return std::span(Mirrored).subspan(1, 1);
        case TransformVariant::MirrorZ:
            return std::span(Mirrored).subspan(2, 1);
        case TransformVariant::MirrorXZ:
            return Mirrored;
        case TransformVariant::RotatedMirror:
            return Both;
        default:
            return {};
    }
}

static NodeState StateByHeight(const SectionNode& node, int step) {
    // The state tells how the step compares with the node, so `Greater` means that the node lies
    // lower: at step 2, height 1 gives `Greater` and height 3 gives `Less`.
    if (node.height == step) return NodeState::Equal;
    return node.height < step ? NodeState::Greater : NodeState::Less;
}

static NodeState StateOf(const SectionNode& node, HeightValidity validity, int step,
                         BorderInterpretation border) {
    if (validity != HeightValidity::Path) {
        bool isBorder = border == BorderInterpretation::Border && node.state == NodeState::Border;
        return isBorder ? NodeState::Border : StateByHeight(node, step);
    }
    // On a path layer the height counts only for nodes marked `Equal`.
    if (node.state == NodeState::Equal) return StateByHeight(node, step);
    if (node.state != NodeState::Border) return node.state;
    bool roadMayLeave = node.position.x == 3 || node.position.z == 3;
    return roadMayLeave ? NodeState::Border : NodeState::Less;
}

std::optional<Matrix> TileRule::Match(const CornerNodes& corners, HeightValidity validity, int step,
                                      BorderInterpretation border) const {
    CornerStates found;
    for (size_t i = 0; i < corners.size(); i++) found[i] = StateOf(*corners[i], validity, step, border);
    if (found == nodeStates) return Matrix(1);
    // The first placing that fits wins, so a symmetrical rule keeps the earliest one.
    for (auto [angle, mirrorX, mirrorZ] : PlacingsOf(transformVariant)) {
        if (found != TransformStates(nodeStates, angle, mirrorX, mirrorZ)) continue;
        Vector3 scale{mirrorX ? -1 : 1, 1, mirrorZ ? -1 : 1};
        return glm::mat4_cast(Yaw(static_cast<float>(angle))) * glm::scale(Matrix(1), scale);
    }
    return std::nullopt;
}

CornerStates TileRule::TransformStates(const CornerStates& states, int angle, bool mirrorX, bool mirrorZ) {
    CornerStates result = states;
    // {A, B, C, D} becomes {B, A, D, C}; with the second mirror as well it ends as {C, D, A, B},
    // which is half a turn.
    if (mirrorX) result = {result[1], result[0], result[3], result[2]};
    if (mirrorZ) result = {result[3], result[2], result[1], result[0]};
    if (angle == 90 || angle == 180 || angle == 270) {
        std::rotate(result.begin(), result.begin() + angle / RotationAngle, result.end());
    }
    return result;
}

int32_t TileRule::ComputeRuleID(const CornerStates& states) {
    int32_t id = 0;
    // {Greater, Equal, Greater, Less} gives 1 + 4 = 5. `Equal` and `Less` both leave their bit at
    // 0, so different rules can share an id.
    for (size_t i = 0; i < states.size(); i++) id |= (states[i] == NodeState::Greater) << i;
    return id;
}

void TileRule::UpdateRuleIDs() {
    ruleIds = {ComputeRuleID(nodeStates)};
    for (auto [angle, mirrorX, mirrorZ] : PlacingsOf(transformVariant)) {
        ruleIds.push_back(ComputeRuleID(TransformStates(nodeStates, angle, mirrorX, mirrorZ)));
    }
}

}  // namespace keepfront
