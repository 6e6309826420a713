#pragma once

#include "engine/core/Random.h"

#include <map>
#include <vector>

namespace keepfront {

class BlueprintData;
class SkillData;

// What one card of a reinforcement holds.
struct Crate {
    std::vector<const BlueprintData*> blueprints;
    std::vector<const SkillData*> doctrines;
    float supply = 0, reconnaissance = 0;
    float worth = 0;  // about, in supply
};

// Draws the reinforcements by the design's weights, as long as the game has none.
class Depot {
public:
    explicit Depot(Random& random) : random(random) {}

    std::vector<Crate> Offer(int32_t crates, int32_t items);
    void Open(const Crate& crate);

private:
    Random& random;
    std::map<const SkillData*, int32_t> doctrines;  // that the run has

    void AddItem(Crate& crate);
    const BlueprintData* DrawBlueprint();
    const SkillData* DrawDoctrine();
};

}  // namespace keepfront
