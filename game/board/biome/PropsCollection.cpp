/*
 * Places props at random. TryAddProp rolls for whether a place gets one, and SpawnProp draws it
 * from `pool`, a copy of `props` that loses what was drawn and is filled again once it is empty.
 */
#include "game/board/biome/PropsCollection.h"

#include "engine/core/Random.h"
#include "game/board/biome/BoardContent.h"

namespace keepfront {

std::unique_ptr<PropsCollection> PropsCollection::LoadAsset(const std::string& path) {
    return ReadBoardContent<PropsCollection>(path);
}

SectionObject* PropsCollection::TryAddProp(const Vector3& position, Transform& parent) {
    // At 100 percent no random number is drawn.
    if (props.empty() || (probablity < 100 && Random::Cosmetic().Range(0, 101) >= probablity)) return nullptr;
    return SpawnProp(position, parent, shouldCombine);
}

SectionObject* PropsCollection::SpawnProp(Vector3 position, Transform& parent, bool unparentChild) {
    // `props` must not be empty here; TryAddProp sees to that, other callers have to do so
    // themselves.
    if (pool.empty()) pool = props;
    auto drawn = pool.begin() + Random::Cosmetic().Integer(static_cast<int32_t>(pool.size()));
    Transform& prop = (*drawn)->Instantiate(&parent)->transform;
    // Comes after the prop is made, as erasing ends the iterator.
    pool.erase(drawn);
    if (overwriteYPosition) position.y = newYPosition;
    prop.SetLocalPosition(position);
    prop.SetLocalRotation(GetRotation());
    prop.SetLocalScale(Vector3(GetScale()));
    while (unparentChild && prop.ChildCount()) prop.Child(0)->SetParent(&parent);
    return prop.object.Get<SectionObject>();
}

float PropsCollection::GetScale() const { return Random::Cosmetic().Range(scaleRange.x, scaleRange.y); }
Quaternion PropsCollection::GetRotation() const {
    return Yaw(90.0f * static_cast<float>(Random::Cosmetic().Integer(3)));
}

}  // namespace keepfront
