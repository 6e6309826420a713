/*
 * Turns the camera's picture into a blurred one, for the screen or for other shaders. Setup only
 * keeps what it is given; Draw copies the effective values to the material and passes the picture
 * back and forth between two textures, before a last step makes the full-size result.
 */
#include "presentation/rendering/BlurPass.h"

#include "engine/core/Log.h"

namespace keepfront {

void BlurPass::Setup(Material* newMaterial, const BlurSettings& newSettings) {
    material = newMaterial;
    // A pointer, not a copy: changes made during a fade still count when drawing, and the settings
    // must live until then.
    settings = &newSettings;
    point = newSettings.renderPassEvent;
}

void BlurPass::OnCameraSetup() const {
    material->SetFloat("_Weight", settings->BlurWeight());
    material->SetFloat("_BlurMaskRadius", settings->BlurMaskRadius());
    material->SetFloat("_BlurMaskSmoothness", settings->BlurMaskSmoothness());
    material->SetFloat("_Saturation", settings->Saturation());
    material->SetColor("_Color", settings->GetColor());
}

void BlurPass::Draw(Painter& painter) {
    if (!material) {
        return Log::Error(
            "BlurPass.Execute(): Missing material. BlurPass render pass will not execute. Check for missing "
            "reference in the renderer resources.");
    }
    OnCameraSetup();
    // A downSample of 4 makes 1920 by 1080 into 480 by 270; below 1 it counts as 1, and no side
    // falls under one pixel.
    int width = std::max(painter.Width() / std::max(settings->downSample, 1), 1),
        height = std::max(painter.Height() / std::max(settings->downSample, 1), 1);
    RenderTexture *from = &painter.Temporary("_BlurPass0ID", width, height),
                  *to = &painter.Temporary("_BlurPass1ID", width, height),
                  &result = painter.Temporary("_SatLumPassID", painter.Width(), painter.Height());
    auto step = [&](Texture& source, RenderTexture& target, float offset, int pass) {
        Globals().SetFloat("_BlurOffset", offset);
        painter.Blit(source, target, material, pass);
    };
    step(painter.CameraColor(), *from, 1.5f, 0);
    // With 4 passes the offsets are 1.5, 1.5, 2.5 and 3.5; with 2 the loop is skipped. After each
    // swap `from` holds the newest picture.
    for (int i = 1; i < settings->blurPasses - 1; i++) {
        step(*from, *to, static_cast<float>(i) + 0.5f, 0);
        std::swap(from, to);
    }
    step(*from, *to, static_cast<float>(settings->blurPasses) - 0.5f, 1);
    Globals().SetTexture("_CameraPicture", &painter.CameraColor());
    painter.Blit(*to, result, material, 2);
    Globals().SetTexture("_CameraBlurTexture", &result);
    if (settings->pushToCamera) painter.Blit(result, painter.CameraColor());
}

}  // namespace keepfront
