/*
 * Shows whether a neutral building is awake, and where its range lies. Activation starts the Glow
 * routine, which moves light towards its goal and passes it to SetLight for the whole model.
 * Selection, pointing and placing each set a flag and then call ShowRange, which alone decides
 * from all of them whether the projector is seen.
 */
#include "presentation/buildings/NeutralBuildingDisplay.h"

#include "engine/core/Gradient.h"
#include "engine/core/Time.h"
#include "framework/audio/AudioManager.h"
#include "game/board/ZoneManager.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/buildings/PlatformEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(NeutralBuildingDisplay)

void NeutralBuildingDisplay::OnWake() {
    // The model may be new, so the present light is laid on it again.
    buildingEntity->OnInitiliazed.Add(this, [this] { SetLight(light); });
    buildingEntity->OnSetNeutralBuildingActive.Add(this, [this](bool active) {
        if (std::exchange(isActive, active) == active) return;  // it is asked for each tile on the way
        if (active && !RunningGame::Get().isLoading()) PlaySound(AudioID::NeutralBuildingActivationSound1);
        // Only one routine may move the light. The new one starts from where the old one left it,
        // so a change half way doesn't jump.
        glow.Stop();
        glow = Start(Glow(active));
    });
    buildingEntity->OnBuildingSelected.Add(this, [this](bool value) {
        isSelected = value;
        ShowRange();
    });
    ZoneManager& board = *ZoneManager::Instance();
    // Makes the handlers for both pointer events. The board reports every building, hence the
    // comparison with its own.
    auto point = [this](bool value) {
        return [this, value](BuildingEntity& pointed) {
            if (&pointed != buildingEntity) return;
            isPointed = value;
            ShowRange();
        };
    };
    board.onBuildingHoverInCallback.Add(this, point(true));
    board.onBuildingHoverOutCallback.Add(this, point(false));
    board.onBuildingPlacementPhaseBegin.Add(this, [this](BuildingEntity& inHand) {
        // A platform in hand doesn't count as placing here.
        isPlacing = !dynamic_cast<PlatformEntity*>(&inHand);
        ShowRange();
    });
    board.onBuildingPlacementPhaseEnd.Add(this, [this](BuildingEntity&) {
        isPlacing = false;
        ShowRange();
    });
}

// The board is shared and holds callbacks that capture this object, so they must go with it. At
// the end the board itself may be gone already.
void NeutralBuildingDisplay::OnDestroy() {
    auto* board = ZoneManager::Instance();
    if (!board) return;
    board->onBuildingHoverInCallback.RemoveAll(this);
    board->onBuildingHoverOutCallback.RemoveAll(this);
    board->onBuildingPlacementPhaseBegin.RemoveAll(this);
    board->onBuildingPlacementPhaseEnd.RemoveAll(this);
}

AdjacentRangeProjector& NeutralBuildingDisplay::Projector() {
    if (!neutralAdjacentRangeProjector) {
        auto& made =
            AdjacentRangeProjector::MakeFor(*buildingEntity->data, buildingEntity->rootAnchor->transform);
        made.UpdateState(AdjacentRangeProjector::EnableColor, Assets::Load<Sprite>("icons/upgrades"), 1);
        neutralAdjacentRangeProjector = &made;
    }
    return *neutralAdjacentRangeProjector;
}

void NeutralBuildingDisplay::ShowRange() {
    constexpr float Faint = 0.25f;
    bool isShown = isSelected || (!buildingEntity->isActive && (isPlacing || isPointed));
    // Keeps the projector from being made merely to be hidden.
    if (!isShown && !neutralAdjacentRangeProjector) return;
    // While something is in hand the range is faint, even round a selected building.
    Projector().SetOpacity(isPlacing ? Faint : 1);
    Projector().Show(isShown);
}

Routine NeutralBuildingDisplay::Glow(bool active) {
    constexpr float ActivationDuration = 0.5f;
    for (float end = active ? 1 : 0; light != end;) {
        float step = Time::Delta() / ActivationDuration;
        // The clamp lands on the end instead of passing it, which lets the loop finish. A frame of
        // 0.02 s moves the light by 0.04, so the full way takes about 25 frames.
        SetLight(light + std::clamp(end - light, -step, step));
        co_await NextFrame{};
    }
    // Only an awake building goes on from here, sending the effect from each window until glow is
    // stopped.
    while (active && activeEffect) {
        for (MeshRenderer* one : Windows())
            VisualEffectPool::SendEvent(*activeEffect, one->GetTransform().Position(),
                                        LookRotation(Up, Forward));
        co_await Seconds(0.8f);
    }
}

static bool IsWindow(MeshRenderer* one) { return one->GetObject().name == "window"; }

std::vector<MeshRenderer*> NeutralBuildingDisplay::Windows() const {
    std::vector<MeshRenderer*> windows = GetObject().GetAllInChildren<MeshRenderer>(true);
    std::erase_if(windows, std::not_fn(IsWindow));
    return windows;
}

void NeutralBuildingDisplay::SetLight(float value) {
    constexpr Vector3 ActiveEmissionColor{0.8f, 0.42f, 0.14f};
    constexpr Color Asleep{0.4f, 0.38f, 0.5f, 1};
    light = value;
    // Windows keep a quarter of their paint when dark: light 0.5 gives 0.625, with the light
    // itself as alpha. Other pieces pass from the sleeping color to the plain one.
    float paint = 0.25f + 0.75f * light;
    for (MeshRenderer* one : GetObject().GetAllInChildren<MeshRenderer>(true)) {
        one->OwnMaterial().SetVector("_EmissionColor", Vector4(light * ActiveEmissionColor, 0));
        one->tint = IsWindow(one) ? Color{paint, paint, paint, light} : Mixed(Asleep, Color(), light);
    }
}

}  // namespace keepfront
