#include "presentation/effects/VisualEffectPool.h"

#include "engine/core/ProcessState.h"
#include "presentation/effects/VisualEffectController.h"

namespace keepfront {

static ProcessState<std::map<const Template*, Ref<VisualEffectController>>> controllers;

void VisualEffectPool::SendEvent(Template& effect, const Vector3& place, const Quaternion& turn, float size) {
    Ref<VisualEffectController>& controller = (*controllers)[&effect];
    if (!controller) controller = effect.Instantiate()->Get<VisualEffectController>();
    controller->SendEvent(place, turn, size);
}

}  // namespace keepfront
