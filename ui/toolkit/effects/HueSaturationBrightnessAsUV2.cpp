/*
 * Writes hue, saturation, brightness and a brightness colour into the fourth texture coordinate of
 * each vertex, for the material to use. OnEnable sees to the material and ModifyMesh to the
 * vertices, while the fades are routines that call the setters frame by frame.
 */
#include "ui/toolkit/effects/HueSaturationBrightnessAsUV2.h"

#include "engine/core/Gradient.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "ui/toolkit/effects/ColorExtensions.h"

namespace keepfront {

COMPONENT(HueSaturationBrightnessAsUV2)

void HueSaturationBrightnessAsUV2::OnEnable() {
    UiMeshEffect::OnEnable();
    SetMaterial();
}

void HueSaturationBrightnessAsUV2::SetMaterial() {
    Graphic* graphic = GetGraphic();
    if (!graphic) return Log::Error("Please attach component to a Graphical UI component");
    const Material* own = graphic->GetMaterial();
    // A material of the graphic's own is left as it is; only a missing or the default one is
    // replaced.
    if (own && own->name != "Default UI Material") return;
    graphic->SetMaterial(Assets::Load<Material>("materials/UI-HueSaturationBrightness"));
}

void HueSaturationBrightnessAsUV2::ModifyMesh(UiMesh& mesh) {
    if (!IsWorking()) return;
    // The colour is packed into one float, so that all four settings fit one Vector4. Its alpha is
    // dropped.
    Vector4 tone(hue, saturation, brightness, ColorExtensions::PackRGBToFloat(brightnessColor));
    for (UiVertex& vertex : mesh.vertices) vertex.uv[3] = tone;
}

// -- fades ----------------------------------------------------------------------------

void HueSaturationBrightnessAsUV2::FadeHueTo(float value, float duration) {
    Fade([this, from = hue, value](float part) { SetHue(glm::mix(from, value, part)); }, duration);
}

void HueSaturationBrightnessAsUV2::FadeSaturationTo(float value, float duration) {
    Fade([this, from = saturation, value](float part) { SetSaturation(glm::mix(from, value, part)); },
         duration);
}

void HueSaturationBrightnessAsUV2::FadeBrightnessTo(float value, const Color& color, float duration) {
    // Value and colour both start from what is set at the time of the call.
    auto show = [this, from = brightness, value, begun = brightnessColor, color](float part) {
        brightnessColor = Mixed(begun, color, part);
        SetBrightness(glm::mix(from, value, part));
    };
    Fade(show, duration);
}

void HueSaturationBrightnessAsUV2::Fade(std::function<void(float)> show, float duration) {
    // While the component isn't working the call is dropped, and the value stays as it was.
    if (IsWorking()) Start(Fading(std::move(show), duration));
}

Routine HueSaturationBrightnessAsUV2::Fading(std::function<void(float)> show, float duration) {
    for (float time = 0; time <= duration;) {
        time += Time::RealDelta();
        // A duration of 0 passes the loop once and would divide by 0 here. With 0.1 and frames of
        // 0.04 s the parts are 0.4, 0.8 and 1, cut from 1.2.
        show(duration > 0 ? std::clamp(time / duration, 0.0f, 1.0f) : 1);
        co_await FrameEnd();
    }
    show(1);
}

}  // namespace keepfront
