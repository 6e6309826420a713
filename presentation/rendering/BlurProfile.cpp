/*
 * Loads blur profiles, copies them and blends between them. A copy carries over which values are
 * overridden, one made from settings overrides all, and Lerp moves only overridden ones, so the
 * way a profile was made decides what a fade can change.
 */
#include "presentation/rendering/BlurProfile.h"

#include "engine/core/Files.h"
#include "engine/core/Gradient.h"
#include "engine/core/Log.h"
#include "presentation/rendering/BlurSettings.h"

namespace keepfront {

std::unique_ptr<BlurProfile> BlurProfile::LoadAsset(const std::string& path) {
    std::string file = path + ".json";
    auto profile = std::make_unique<BlurProfile>();
    try {
        auto text = ReadFile(Folders::Content() / file);
        // No file gives null; a problem while reading is logged and still gives a profile, with
        // whatever was read before it.
        if (!text) return nullptr;
        ReadText(*text, *profile, file);
    } catch (const std::exception& problem) {
        Log::Error("{}", problem.what());
    }
    return profile;
}

BlurProfile* BlurProfile::DefaultProfile() {
    constexpr const char* Path = "blur/default";
    BlurProfile* known = Assets::Load<BlurProfile>(Path);
    return known ? known : Assets::Put(Path, std::make_unique<BlurProfile>());
}

std::unique_ptr<BlurProfile> BlurProfile::CreateFrom(const BlurProfile& profile) {
    auto copy = std::make_unique<BlurProfile>();
    EachField([&](const char*, auto get) { get(*copy) = get(profile); });
    return copy;
}

std::unique_ptr<BlurProfile> BlurProfile::CreateFrom(const BlurSettings& settings) {
    auto made = std::make_unique<BlurProfile>();
    // A field added to the profile must be added here by hand; the copy above goes through
    // EachField.
    made->blurWeight.Override(settings.blurWeight);
    made->blurMaskRadius.Override(settings.blurMaskRadius);
    made->blurMaskSmoothness.Override(settings.blurMaskSmoothness);
    made->saturation.Override(settings.saturation);
    made->color.Override(settings.color);
    return made;
}

static float Between(float from, float to, float part) { return glm::mix(from, to, part); }
static Color Between(const Color& from, const Color& to, float part) { return Mixed(from, to, part); }

void BlurProfile::Lerp(const BlurProfile& start, const BlurProfile& end, float part) {
    EachField([&](const char*, auto get) {
        auto& mine = get(*this);
        // The values count whether start and end override them or not: from 1 to 0 at part 0.25
        // gives 0.75.
        if (mine.isOverridden) mine.value = Between(get(start).value, get(end).value, part);
    });
}

}  // namespace keepfront
