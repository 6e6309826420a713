#pragma once

#include "engine/core/Routine.h"
#include "ui/toolkit/effects/UiMeshEffect.h"

namespace keepfront {

// Changes the tone of an element: keys grow brighter under the pointer, what is locked loses its colour.
class HueSaturationBrightnessAsUV2 : public UiMeshEffect {
public:
    float Hue() const { return hue; }
    float Saturation() const { return saturation; }
    float Brightness() const { return brightness; }
    const Color& BrightnessColor() const { return brightnessColor; }
    void SetHue(float value) { Set(hue, value); }
    void SetSaturation(float value) { Set(saturation, value); }
    void SetBrightness(float value) { Set(brightness, value); }
    void SetBrightnessColor(const Color& value) { Set(brightnessColor, value); }

    // In real time. A new fade doesn't stop one under way.
    void FadeHueTo(float value, float duration);
    void FadeSaturationTo(float value, float duration);
    void FadeBrightnessTo(float value, const Color& color, float duration);

    void SetMaterial();
    void ModifyMesh(UiMesh& mesh) override;
    FIELDS(hue, saturation, brightness, brightnessColor)

protected:
    void OnEnable() override;

private:
    float hue = 0, saturation = 0, brightness = 0;
    Color brightnessColor{0, 0, 0, 1};

    void Fade(std::function<void(float)> show, float duration);
    static Routine Fading(std::function<void(float)> show, float duration);
};

}  // namespace keepfront
