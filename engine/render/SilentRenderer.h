/*
 * Stands in for a renderer without drawing: sizes come from plain fields that can be set from
 * outside, and drawing calls do nothing.
 */
#pragma once

#include "engine/render/Renderer.h"

namespace keepfront {

// Answers where there is no screen.
class SilentRenderer : public Renderer {
public:
    glm::ivec2 screenSize{1280, 720};
    std::optional<Rect> safeArea;

    glm::ivec2 ScreenSize() const override { return screenSize; }
    Rect SafeArea() const override { return safeArea.value_or(Renderer::SafeArea()); }
    bool IsSilent() const override { return true; }
    void Draw(const View&, const DrawList&) override {}
    void EndFrame() override {}
    void Finish() override {}
    // The picture has the size of the source but nothing that was drawn; without a source it is a
    // single pixel.
    Image Read(const RenderTexture* source) override {
        return source ? Image(source->width, source->height) : Image(1, 1);
    }
    Count Drawn() const override { return {}; }
};

}  // namespace keepfront
