#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace keepfront {

// Objects lie on one of 32 numbered layers, some of which have names. Rays and cameras choose by them.
class Layers {
public:
    static constexpr int Default = 0, IgnoreRays = 2, UI = 5;

    // -1 without such a layer.
    static int Number(std::string_view name);
    static const std::string& Name(int number);
    static void SetName(int number, std::string name);

    static constexpr uint32_t Mask(int number) { return 1u << number; }
    static constexpr uint32_t AllButIgnoreRays = ~(1u << IgnoreRays);
};

}  // namespace keepfront
