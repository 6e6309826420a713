#pragma once

#include "engine/core/Asset.h"
#include "engine/scene/Template.h"
#include "game/board/biome/SectionObject.h"

namespace keepfront {

// Things of one sort that may stand on a biome's land, for tools that scatter them.
class PropsCollection : public Asset {
public:
    std::string materialID;
    glm::ivec2 validHeight{0, 4};
    Vector2 scaleRange{0.9f, 1.1f};
    int32_t probablity = 100;  // in percent
    bool shouldCombine = true;
    bool excludeCheckerPattern = false;
    bool overwriteYPosition = false;
    float newYPosition = 0.5f;
    std::vector<glm::ivec2> exludePositions;
    std::vector<Ref<Template>> props;  // each with a SectionObject
    FIELDS(materialID, validHeight, scaleRange, probablity, shouldCombine, excludeCheckerPattern,
           overwriteYPosition, newYPosition, exludePositions, props)

    static std::unique_ptr<PropsCollection> LoadAsset(const std::string& path);

    // Nothing when the dice leave the place empty.
    SectionObject* TryAddProp(const Vector3& position, Transform& parent);

    // Each prop comes once before any comes again. Its parts may become children of `parent` themselves.
    SectionObject* SpawnProp(Vector3 position, Transform& parent, bool unparentChild);

    float GetScale() const;
    Quaternion GetRotation() const;

private:
    std::vector<Ref<Template>> pool;
};

}  // namespace keepfront
