#pragma once

#include "engine/scene/Template.h"

#include <algorithm>

namespace keepfront {

// Templates that code asks for by paths of its own:
//
//     NeededTemplate::Get<"kit/Canvas">().Instantiate();
//
// All of these paths are known from the start, so nobody has to meet a gap in the middle of a game.
class NeededTemplate {
    template <size_t N>
    struct Literal {
        char text[N];
        consteval Literal(const char (&from)[N]) { std::copy_n(from, N, text); }
    };
    static bool Remember(const char* path);
    template <Literal path>
    static inline const bool isKnown = Remember(path.text);
    static const Template& Find(const std::string& path);

public:
    // Raises an error when it is gone since then.
    template <Literal path>
    static const Template& Get() {
        return Find(isKnown<path> ? path.text : "");
    }
    static const std::vector<std::string>& Paths();
};

}  // namespace keepfront
