#pragma once

#include "engine/render/FramePass.h"
#include "engine/ui/Picture.h"
#include "framework/util/MonoSingleton.h"

namespace keepfront {

class Camera;

// Keeps a blurred still of the game, which menus show behind themselves: see BlurredPicture.
class BlurScreen : public MonoSingleton<BlurScreen> {
public:
    // The still is always a fifth of the screen's size, and blurred once.
    static void Trigger(int blurPasses, int downSample, bool captureUI);

    const RenderTexture& SourceTexture() const { return sourceTexture; }
    RenderTexture& ResultTexture() { return resultTexture; }
    FIELDS(uiCamera)

protected:
    void OnInitialize() override {}
    void OnApplicationFocus(bool isFocused) override {
        if (isFocused) Start(TakeAnew());
    }

private:
    // Blurs what the last camera has drawn.
    struct Blur : FramePass {
        RenderTexture* result = nullptr;
        Material material{"KawaseBlur"};
        void Draw(Painter& painter) override;
    };

    Ref<Camera> uiCamera;  // or the one that there is
    Ref<Camera> mainCamera;
    RenderTexture sourceTexture, resultTexture;
    Blur blur;

    void Capture(bool captureUI);
    Routine TakeAnew();
};

// Shows the still, and nothing as long as there is none. It takes a new one each time that it appears, unless
// somebody else sees to that.
class BlurredPicture : public RawPicture {
public:
    bool takesStill = true;
    FIELDS_OF(RawPicture, takesStill)

    void Fill(UiMesh& mesh) const override;

protected:
    void OnEnable() override;
};

}  // namespace keepfront
