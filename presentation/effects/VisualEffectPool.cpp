#include "presentation/effects/VisualEffectPool.h"

#include "engine/core/ProcessState.h"
#include "engine/platform/Device.h"
#include "framework/save/SaveSystem.h"
#include "game/meta/SettingsSaveComponent.h"
#include "presentation/effects/VisualEffectController.h"

namespace keepfront {

static ProcessState<std::map<const Template*, Ref<VisualEffectController>>> controllers;

bool VisualEffectPool::VFXWasEnabledOnBoot() {
    static const int32_t memory = Device::Memory();
    return memory > 4095;
}

bool VisualEffectPool::IsVFXEnabled() {
    auto* settings = SaveSystem::GetComponent<SettingsSaveComponent>();
    int32_t choice = settings ? settings->SaveData().VFXIndex : -1;
    return choice == -1 ? VFXWasEnabledOnBoot() : choice == 0;
}

void VisualEffectPool::SendEvent(Template& effect, const Vector3& place, const Quaternion& turn, float size) {
    Ref<VisualEffectController>& controller = (*controllers)[&effect];
    if (!controller) controller = effect.Instantiate()->Get<VisualEffectController>();
    controller->SendEvent(place, turn, size);
}

}  // namespace keepfront
