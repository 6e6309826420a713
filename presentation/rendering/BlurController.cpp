/*
 * Holds the one blur that the static calls reach, and adds its pass to each matching camera as
 * that camera begins. Trigger takes effect at once or starts a routine that blends frame by frame;
 * a new look comes in through settings.profileOverride, which the pass reads when it draws. A
 * material must be there before cameras are listened to.
 */
#include "presentation/rendering/BlurController.h"

#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"

namespace keepfront {

COMPONENT(BlurController)

static ProcessState<Ref<BlurController>> instance;

void BlurController::Trigger(float duration, BlurProfile* profile, bool deactivateOnComplete) {
    if (*instance) (*instance)->FadeTo(duration, profile, deactivateOnComplete);
}

void BlurController::Reset() {
    if (*instance) (*instance)->Deactivate();
}

void BlurController::KeepSharp(const Vector3& place) {
    if (*instance) (*instance)->sharp = place;
}

void BlurController::OnWake() { *instance = this; }

void BlurController::OnEnable() {
    // OnDisable gives the place up, so a controller that is enabled again takes it back here if
    // nobody else has.
    if (!*instance) *instance = this;
    if (!blurPass) blurPass = std::make_unique<BlurPass>();
    LoadMaterial();
    if (!material) {
        return Log::Error(
            "{}.AddRenderPasses(): Missing material. {} render pass will not be added. Check for missing "
            "reference in the renderer resources.",
            ClassName(), GetObject().name);
    }
    cameraBegins = Camera::OnBegin().Add(this, [this](Camera& camera) { OnBeginCamera(camera); });
}

void BlurController::LoadMaterial() {
    Shader* shader = material ? nullptr : Assets::Load<Shader>(ShaderName);
    if (shader) material = std::make_unique<Material>(shader);
}

void BlurController::OnDisable() {
    // Another controller may have taken the place since, and keeps it.
    if (*instance == this) *instance = nullptr;
    Deactivate();
    fade.Stop();
    blurPass.reset();
    material.reset();
    Camera::OnBegin().Remove(cameraBegins);
}

void BlurController::OnBeginCamera(Camera& camera) {
    if (!isActive || !material || camera.tag != cameraTag) return;
    // A part of the picture instead of pixels: 480 of 1920 across becomes 0.25.
    const Vector2 seen = Vector2(camera.WorldToScreen(sharp)) / Vector2(camera.PixelSize());
    material->SetVector("_Sharp", Vector4(seen, 0, 0));
    blurPass->Setup(material.get(), settings);
    camera.AddPass(*blurPass);
}

// -- profiles -----------------------------------------------------------------------------

void BlurController::Deactivate() {
    isActive = false;
    settings.profileOverride = nullptr;
}

void BlurController::UpdateProfile(BlurProfile* target) {
    if (target) settings.profileOverride = target;
}

void BlurController::FadeTo(float duration, BlurProfile* target, bool deactivateOnComplete) {
    Activate();
    if (duration > 0) {
        fade.Stop();
        // Without a target a fade goes to the default profile, while the instant way below keeps
        // the override as it is.
        fade = Start(Fading(duration, target ? target : BlurProfile::DefaultProfile(), deactivateOnComplete));
    } else if (deactivateOnComplete) {
        Deactivate();
    } else {
        UpdateProfile(target);
    }
}

Routine BlurController::Fading(float duration, Ref<BlurProfile> target, bool deactivateOnComplete) {
    // A copy of what shows now, perhaps the half-blended profile of a fade that was cut short. It
    // is taken before workingProfile is replaced, as the override may point there.
    startProfile = settings.profileOverride ? BlurProfile::CreateFrom(*settings.profileOverride)
                                            : BlurProfile::CreateFrom(settings);
    workingProfile = BlurProfile::CreateFrom(*startProfile);
    settings.profileOverride = workingProfile.get();
    for (float time = 0; time < duration && target;) {
        time += Time::RealDelta();
        // Blended from the start each time, so steps don't add up. With 0.5 seconds and frames of
        // 0.2 the parts are 0.4, 0.8 and 1, as 1.2 is clamped.
        workingProfile->Lerp(*startProfile, *target, std::clamp(time / duration, 0.0f, 1.0f));
        co_await FrameEnd();
    }
    // The override must leave workingProfile before that is freed.
    settings.profileOverride = target;
    startProfile.reset();
    workingProfile.reset();
    if (deactivateOnComplete) Deactivate();
}

}  // namespace keepfront
