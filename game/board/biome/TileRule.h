#pragma once

#include "engine/core/Fields.h"
#include "game/data/zones/Section.h"

#include <optional>

namespace keepfront {

using CornerStates = std::array<NodeState, 4>;
using CornerNodes = std::array<const SectionNode*, 4>;

// What the nodes round a cell must be for a piece of ground to lie there, and how the piece may be turned to
// fit.
struct TileRule {
    CornerStates nodeStates{NodeState::Equal, NodeState::Equal, NodeState::Equal, NodeState::Equal};
    TransformVariant transformVariant = TransformVariant::Fixed;
    std::vector<int32_t> ruleIds;  // for authors, see UpdateRuleIDs
    FIELDS(nodeStates, transformVariant, ruleIds)

    // How the piece must be turned or mirrored at this height step. Nothing when it doesn't fit.
    std::optional<Matrix> Match(const CornerNodes& corners, HeightValidity validity, int step,
                                BorderInterpretation border) const;

    // Mirrors first, then turns by a multiple of 90 degrees, as the piece does.
    static CornerStates TransformStates(const CornerStates& states, int angle, bool mirrorX, bool mirrorZ);

    // One bit for each corner that is `Greater`.
    static int32_t ComputeRuleID(const CornerStates& states);
    // The ids of the rule and of all its variants.
    void UpdateRuleIDs();
};

}  // namespace keepfront
