#pragma once

#include "engine/core/Asset.h"

namespace keepfront {

struct BlurSettings;

// One value of a profile, which only counts when it is said. In content it stands as the value alone.
template <class T>
struct ProfileParameter {
    bool isOverridden = false;
    T value{};

    const T& Or(const T& otherwise) const { return isOverridden ? value : otherwise; }
    void Override(const T& with) {
        isOverridden = true;
        value = with;
    }
};
template <class T>
void ReadJson(const JsonReader& from, ProfileParameter<T>& parameter) {
    Read(from, parameter.value);
    parameter.isOverridden = true;
}
template <class T>
void WriteJson(const ProfileParameter<T>& parameter, Json& to) {
    parameter.isOverridden ? Write(parameter.value, to) : WriteNull(to);
}
using FloatParameter = ProfileParameter<float>;
using ColorParameter = ProfileParameter<Color>;

// How the blur looks, from content/blur.
class BlurProfile : public Asset {
public:
    FloatParameter blurWeight, blurMaskRadius, blurMaskSmoothness;
    FloatParameter saturation{.value = 1};
    ColorParameter color;
    FIELDS(blurWeight, blurMaskRadius, blurMaskSmoothness, saturation, color)

    static std::unique_ptr<BlurProfile> LoadAsset(const std::string& path);
    // Overrides nothing.
    static BlurProfile* DefaultProfile();

    static std::unique_ptr<BlurProfile> CreateFrom(const BlurProfile& profile);
    static std::unique_ptr<BlurProfile> CreateFrom(const BlurSettings& settings);  // overrides everything

    // Moves what this profile overrides to a place between two others.
    void Lerp(const BlurProfile& start, const BlurProfile& end, float part);
};

}  // namespace keepfront
