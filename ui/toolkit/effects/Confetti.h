#pragma once

#include "engine/ui/Graphic.h"

#include <array>

namespace keepfront {

// Scraps of paper that fly up from an element and fall. Nothing is there before and after.
class Confetti : public Graphic {
public:
    int count = 24;
    float power = 1;  // how far they fly
    bool playsAtOnce = false;
    FIELDS_OF(Graphic, count, power, playsAtOnce)
    ACTIONS(Play)

    Confetti() { raycastTarget = false; }
    void Play();
    void Fill(UiMesh& mesh) const override;

protected:
    void OnEnable() override;
    void OnUpdate() override;

private:
    static constexpr float Length = 1.4f;  // seconds
    float time = Length;
    int32_t seed = 0;
    std::array<Color, 5> papers;
};

}  // namespace keepfront
