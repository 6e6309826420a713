/*
 * Renders the game's camera, and on request the UI's over it, into a small texture and blurs that
 * into a second one, which BlurredPicture shows. Trigger, or the application getting its focus
 * back, leads to Capture. If there is no BlurScreen, or either camera can't be found, no still is
 * taken.
 */
#include "ui/toolkit/effects/BlurScreen.h"

#include "engine/render/Camera.h"
#include "ui/toolkit/UICamera.h"

namespace keepfront {

COMPONENT(BlurScreen)
COMPONENT(BlurredPicture)

void BlurScreen::Trigger(int /*blurPasses*/, int /*downSample*/, bool captureUI) {
    if (BlurScreen* screen = Instance()) screen->Capture(captureUI);
}

static void Fit(RenderTexture& texture, glm::ivec2 size) {
    if (texture.width != size.x || texture.height != size.y) texture.Resize(size.x, size.y);
}

void BlurScreen::Capture(bool captureUI) {
    if (!mainCamera) mainCamera = Camera::Main();
    if (!uiCamera) {
        const UICamera* known = World::Find<UICamera>();
        uiCamera = known ? known->Get<Camera>() : nullptr;
    }
    if (!mainCamera || !uiCamera) return;
    constexpr int Part = 5;
    // A screen of 1920 x 1080 gives 384 x 216. The lower bound of 1 keeps a tiny screen from
    // giving a size of 0.
    glm::ivec2 size = glm::max(uiCamera->PixelSize() / Part, 1);
    Fit(sourceTexture, size);
    Fit(resultTexture, size);
    blur.result = &resultTexture;

    auto draw = [&](Camera& camera, bool isLast) {
        if (isLast) camera.AddPass(blur);
        // The camera's own target is put back after the render; otherwise it would go on drawing
        // into the still.
        RenderTexture* before = std::exchange(camera.target, &sourceTexture);
        camera.Render();
        camera.target = before;
    };
    draw(*mainCamera, !captureUI);
    if (captureUI) draw(*uiCamera, true);  // over the game's picture
}

// Some drivers lose it while the machine sleeps, and what the world is drawn with: that comes first.
Routine BlurScreen::TakeAnew() {
    co_await NextFrame();
    Capture(false);
}

void BlurScreen::Blur::Draw(Painter& painter) {
    // The first step goes into a temporary texture, which the second one reads, each with its own
    // offset and shader pass.
    RenderTexture& between = painter.Temporary("_BlurScreen", painter.Width(), painter.Height());
    Globals().SetFloat("_BlurOffset", 1.5f);
    painter.Blit(painter.CameraColor(), between, &material, 0);
    Globals().SetFloat("_BlurOffset", 0.5f);
    painter.Blit(between, *result, &material, 1);
}

void BlurredPicture::OnEnable() {
    RawPicture::OnEnable();
    if (takesStill) BlurScreen::Trigger(6, 3, false);
    BlurScreen* screen = BlurScreen::Instance();
    // The pointer stays good for later stills, since Capture resizes and redraws this same
    // texture.
    SetTexture(screen ? &screen->ResultTexture() : nullptr);
}

void BlurredPicture::Fill(UiMesh& mesh) const {
    if (GetTexture() && GetTexture()->width > 0) RawPicture::Fill(mesh);
}

}  // namespace keepfront
