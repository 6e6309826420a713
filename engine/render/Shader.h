#pragma once

#include "engine/core/Asset.h"
#include "engine/render/OnCard.h"
#include "engine/render/Properties.h"

#include <memory>
#include <string>
#include <vector>

namespace keepfront {

enum class Blend { None, Alpha, Over, Add, Screen, Multiply };
enum class DepthTest { Off, Less, Equal };
enum class Cull { None, Back, Front };

// How a shader's faces meet what is already in the picture.
struct DrawState {
    Blend blend = Blend::None;
    DepthTest test = DepthTest::Less;
    bool writesDepth = true;
    Cull cull = Cull::Back;

    bool operator==(const DrawState&) const = default;
};

// The text of a shader, content/shaders/NAME.glsl. It is compiled once for each pass and choice of keywords
// that is drawn. Lines that speak to the engine:
//
//     #include "Light.glsl"
//     #pragma keywords _INCONSTRUCTION _CLEAR     defined where a material has them
//     #pragma queue 3000
//     #pragma blend alpha                         alpha, over (colours come times their alpha), add, screen,
//                                                 multiply
//     #pragma depth read                          read, off, equal
//     #pragma cull none                           none, front
//
// VERTEX or FRAGMENT is defined, and PASS is the number of the pass. Uniforms named like a property take the
// material's value, or the global one. Vertex inputs named like a property take the value of each single
// renderer, so that many can be drawn at once.
class Shader : public Asset {
public:
    std::string text;
    std::vector<std::string> files;  // as the compiler numbers them
    std::vector<PropertyId> keywords;
    DrawState state;
    int queue = 2000;

    static std::unique_ptr<Shader> LoadAsset(const std::string& path);

    mutable std::unique_ptr<OnCard> card;

private:
    void Append(const std::string& file, int depth);
    void Obey(const std::string& line, const std::string& place);
};

}  // namespace keepfront
