#pragma once

#include <cstdint>
#include <string>

namespace keepfront {

// Objects lie on one of 32 layers. Rays and cameras choose by them.
class Layers {
public:
    static constexpr int Default = 0, IgnoreRays = 2, UI = 5;

    // A name that is new gets a layer of its own.
    static int Number(const std::string& name);

    static constexpr uint32_t Mask(int number) { return 1u << number; }
    static constexpr uint32_t AllButIgnoreRays = ~(1u << IgnoreRays);
};

}  // namespace keepfront
