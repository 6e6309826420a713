#pragma once

#include "engine/models/Model.h"

namespace keepfront {

// What the parts of a model do while it walks or flies, by their names.
class Gait {
public:
    enum class Motion { None, Hand, Head, Legs, Leg, Wing, Rotor };
    struct Part {
        Motion motion = Motion::None;
        float side = 1;      // of two parts with one name the second does the opposite
        bool walks = false;  // moves with every step, or with a part that does
    };

    explicit Gait(const std::vector<ModelPart>& parts);

    const Part& operator[](size_t part) const { return moving[part]; }
    bool Has(Motion motion) const;
    // How a part is moved from its rest so far into the cycle, from 0 to 1, in which it comes `distance`
    // tiles far.
    Matrix Step(size_t part, float cycle, float distance) const;

private:
    std::vector<Part> moving;
};

}  // namespace keepfront
