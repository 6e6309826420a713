/*
 * Loads a walk cycle from JSON, and records where the baked frames of a cycle lie in a texture.
 */
#include "presentation/characters/AnimationMapData.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"

namespace keepfront {

std::unique_ptr<AnimationMapData> AnimationMapData::LoadAsset(const std::string& path) {
    std::string file = "animations/" + path + ".json";
    auto text = ReadFile(Folders::Content() / file);
    // A file that can't be read gives null silently; one with mistakes gives null too, but is
    // logged.
    if (!text) return nullptr;
    auto made = std::make_unique<AnimationMapData>();
    try {
        ReadText(*text, *made, file);
    } catch (const JsonError& mistake) {
        Log::Error("{}", mistake.what());
        return nullptr;
    }
    // Even means the same keys as the default straight line, so this has to wait until the file's
    // keys are in.
    made->isEven = made->normalizedTimeCurve.keys == AnimationMapData().normalizedTimeCurve.keys;
    return made;
}

void AnimationMapData::SetData(Texture& texture, int32_t positionStart, int32_t normalStart,
                               int32_t frameCount, float frameRate, bool isLooping) {
    this->texture = &texture;
    positionStartOffset = positionStart;
    normalStartOffset = normalStart;
    this->frameCount = frameCount;
    this->frameRate = frameRate;
    this->isLooping = isLooping;
}

}  // namespace keepfront
