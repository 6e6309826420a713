/*
 * Gives each part of a model a motion by its name, and works out how far that motion has moved it
 * at a point of the walk cycle. The constructor fills one entry for each part in the model's
 * order, so Step and the index operator take the model's own part numbers.
 */
#include "presentation/characters/Gait.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

Gait::Gait(const std::vector<ModelPart>& parts) {
    static const std::map<std::string_view, Motion> motions{
        {"legs", Motion::Legs}, {"leg", Motion::Leg},   {"wing", Motion::Wing}, {"rotor", Motion::Rotor},
        {"gun", Motion::Hand},  {"tool", Motion::Hand}, {"head", Motion::Head}};
    std::map<std::string_view, int> seen;
    for (const ModelPart& part : parts) {
        auto known = motions.find(part.name);
        Motion motion = known == motions.end() ? Motion::None : known->second;
        // Looks up an entry made earlier in this loop, so a parent must come before its children.
        bool isCarried = part.parent >= 0 && moving[part.parent].walks;
        // The comparison leans on the order of Motion: whatever stands from Legs on moves with the
        // step. Sides alternate by name, so a third wing goes with the first.
        moving.push_back(
            {motion, seen[part.name]++ % 2 == 0 ? 1.0f : -1.0f, motion >= Motion::Legs || isCarried});
    }
}

bool Gait::Has(Motion motion) const { return std::ranges::count(moving, motion, &Part::motion) > 0; }

Matrix Gait::Step(size_t part, float cycle, float distance) const {
    float angle = 2 * Pi * cycle, side = moving[part].side;
    switch (moving[part].motion) {
        case Motion::Legs:
            // Each way a quarter of the distance: with 0.8 tiles to a cycle the legs swing 0.2
            // forward and 0.2 back.
            return glm::translate(Matrix(1), side * distance / 4 * Vector3(0, 0, std::sin(angle)));
        case Motion::Leg:
            return glm::rotate(Matrix(1), side * 0.5f * std::sin(angle), Right);
        case Motion::Wing:
            // Four beats here and eight turns below are whole numbers, so the pose meets itself
            // where the cycle starts over.
            return glm::rotate(Matrix(1), side * 0.35f * std::sin(4 * angle), Forward);
        case Motion::Rotor:
            return glm::rotate(Matrix(1), 8 * angle, Up);
        default:
            return Matrix(1);
    }
}

}  // namespace keepfront
