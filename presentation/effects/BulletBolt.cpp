#include "presentation/effects/BulletBolt.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/Solids.h"

namespace keepfront {

COMPONENT(BulletBolt)

// It strikes anew twenty times a second.
void BulletBolt::AddTo(DrawList& list) const {
    if (!bullet->weaponTransform || bullet->isDummy) return;
    constexpr int Pieces = 7;
    Random random(bullet->selfId + static_cast<int32_t>(Time::Now() * 20) * 977);
    auto off = [&] { return random.Range(-jitter, jitter); };
    Vector3 from = bullet->weaponTransform->transform.Position(),
            way = bullet->currentGoal + Up * 0.15f - from;
    Vector3 last = from;
    for (int i = 1; i <= Pieces; i++) {
        Vector3 next = from + way * (static_cast<float>(i) / Pieces);
        if (i < Pieces) next += Vector3(off(), off(), off());
        list.items.push_back({.mesh = StickMesh(),
                              .material = &GetMaterial(),
                              .place = Span(last, next, width),
                              .tint = color,
                              .layers = LayerBit(),
                              .renderingLayers = renderingLayers});
        last = next;
    }
}

}  // namespace keepfront
