#pragma once

#include "engine/animation/Curve.h"
#include "engine/core/Asset.h"
#include "engine/render/Texture.h"

namespace keepfront {

// One cycle of a way of walking, content/animations/NAME.json: how long it takes, how far it leads, and how
// the way is spread over the time.
class AnimationMapData : public Asset {
public:
    Ref<Texture> texture;  // once it is baked: where each corner is and how it looks, frame by frame
    int32_t positionStartOffset = 0, normalStartOffset = 0;  // in it
    int32_t frameCount = 0;
    float frameRate = 0;  // frames a second
    AnimationCurve normalizedTimeCurve = AnimationCurve::Linear(0, 0, 1, 1);
    bool isEven = false;  // known when it is loaded
    bool isLooping = true;
    float distance = 1;  // tiles
    FIELDS(frameCount, frameRate, normalizedTimeCurve, isLooping, distance)

    void SetData(Texture& texture, int32_t positionStart, int32_t normalStart, int32_t frameCount,
                 float frameRate, bool isLooping);

    float Length() const { return static_cast<float>(frameCount) / frameRate; }  // seconds
    float Speed() const { return distance / Length(); }

    static std::unique_ptr<AnimationMapData> LoadAsset(const std::string& path);
};

}  // namespace keepfront
