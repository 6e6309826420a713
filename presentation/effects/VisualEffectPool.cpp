/*
 * Hands each effect event to the one controller that draws its kind, making that controller on
 * first use. Both ways to send end in the same call, with a size or destination filled in where
 * the caller gave none. Whether effects are wanted in full is a separate question, answered from
 * the settings.
 */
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
    // Without settings the choice is -1, which leaves it to the machine; 0 means on and any other
    // number off.
    int32_t choice = settings ? settings->SaveData().VFXIndex : -1;
    return choice == -1 ? VFXWasEnabledOnBoot() : choice == 0;
}

static VisualEffectController& ControllerOf(Template& effect) {
    Ref<VisualEffectController>& controller = (*controllers)[&effect];
    if (!controller) controller = effect.Instantiate()->Get<VisualEffectController>();
    return *controller;
}

void VisualEffectPool::SendEvent(Template& effect, const Vector3& place, const Quaternion& turn, float size) {
    ControllerOf(effect).SendEvent(place, turn, size, place);
}

void VisualEffectPool::SendEvent(Template& effect, const Vector3& place, const Vector3& destination) {
    ControllerOf(effect).SendEvent(place, LookRotation(destination - place), 1, destination);
}

}  // namespace keepfront
