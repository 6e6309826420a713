#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "presentation/rendering/BlurPass.h"

namespace keepfront {

class Camera;

// Blurs what the cameras with its tag see, and fades from one profile to another. Off until the first
// Trigger.
class BlurController : public Component {
public:
    static constexpr const char* ShaderName = "KawaseBlur";

    // Nothing happens where there is no controller.
    static void Trigger(float duration, BlurProfile* profile, bool deactivateOnComplete);
    static void Reset();
    static void KeepSharp(const Vector3& place);  // with what stands round it, if the profile has a mask

    void FadeTo(float duration, BlurProfile* target, bool deactivateOnComplete);
    void Activate() { isActive = true; }
    void Deactivate();
    void UpdateProfile(BlurProfile* target);

    bool IsActive() const { return isActive; }
    const BlurSettings& Settings() const { return settings; }
    FIELDS(cameraTag, settings)

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    std::string cameraTag = "MainCamera";
    BlurSettings settings;
    Vector3 sharp{0};
    std::unique_ptr<BlurPass> blurPass;
    std::unique_ptr<Material> material;
    std::unique_ptr<BlurProfile> startProfile, workingProfile;
    bool isActive = false;
    RoutineHandle fade;
    Subscription cameraBegins = 0;

    void LoadMaterial();
    void OnBeginCamera(Camera& camera);
    Routine Fading(float duration, Ref<BlurProfile> target, bool deactivateOnComplete);
};

}  // namespace keepfront
