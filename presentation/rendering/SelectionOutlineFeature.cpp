/*
 * Draws outlines round marked buildings in two passes. The feature listens for cameras and adds
 * the passes only if the camera has its tag and some building carries one of the marks. The first
 * pass writes the marks into a mask texture, published as a global; the second reads it from there
 * and draws onto the camera's picture, so the mask has to come first.
 */
#include "presentation/rendering/SelectionOutlineFeature.h"

#include "engine/render/Camera.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

COMPONENT(SelectionOutlineFeature)

static const PropertyId MaskTexture = "_SelectionMaskTexture";

// The values are copied here, so changed settings count only when OnEnable builds the pass again.
// With the default layers the filter is 4 + 8 + 16 + 32 + 64 = 124.
SelectionMaskPass::SelectionMaskPass(const SelectionOutlineSettings& settings)
    : layers(settings.AllLayers()) {
    point = FramePoint::AfterOpaques;
    auto set = [this](const char* name, uint32_t layer) {
        material.SetInt(name, static_cast<int32_t>(layer));
    };
    set("_Hovered", settings.hoveredRenderingLayer);
    set("_Selected", settings.selectedRenderingLayer);
    set("_AdjacentEnable", settings.adjacentEnableRenderingLayer);
    set("_AdjacentDisable", settings.adjacentDisableRenderingLayer);
    set("_AdjacentInclude", settings.adjacentIncludeRenderingLayer);
}

void SelectionMaskPass::Draw(Painter& painter) {
    RenderTexture& mask =
        painter.Temporary(MaskTexture, painter.Width(), painter.Height(), PixelFormat::Red8, false);
    painter.Fill(mask, {0, 0, 0, 0});
    // Equal depth lets through only surfaces that the opaque pass left in front, so a building
    // gets no mark where something opaque hides it.
    painter.DrawRenderers({.renderingLayers = layers}, mask, &material, DepthTest::Equal);
    Globals().SetTexture(MaskTexture, &mask);
}

SelectionOutlinePass::SelectionOutlinePass(const SelectionOutlineSettings& settings)
    : parameters(settings.sensitivity, settings.threshold, settings.width) {
    material.SetColor("_HoveredColor", settings.hoveredColor);
    material.SetColor("_SelectedColor", settings.selectedColor);
    material.SetColor("_AdjacentEnableColor", settings.adjacentEnableColor);
    material.SetColor("_AdjacentDisableColor", settings.adjacentDisableColor);
    material.SetColor("_AdjacentIncludeColor", settings.adjacentIncludeColor);
}

void SelectionOutlinePass::Draw(Painter& painter) {
    // A width of 1 is 2 pixels at a height of 2160; at 720 it would be 0.67 and is raised to 1.
    float width = std::max(parameters.z * static_cast<float>(painter.Height()) / 1080, 1.0f);
    material.SetVector("_MaskParams", {parameters.x, parameters.y, width, 0});
    painter.Blit(*Globals().GetTexture(MaskTexture), painter.CameraColor(), &material);
}

void SelectionOutlineFeature::OnEnable() {
    maskPass = std::make_unique<SelectionMaskPass>(settings);
    outlinePass = std::make_unique<SelectionOutlinePass>(settings);
    cameraBegins = Camera::OnBegin().Add(this, [this](Camera& camera) { AddRenderPasses(camera); });
}

void SelectionOutlineFeature::OnDisable() { Camera::OnBegin().Remove(cameraBegins); }

void SelectionOutlineFeature::AddRenderPasses(Camera& camera) {
    if (camera.tag != cameraTag || EntityManager::IsInstanceNull()) return;
    bool isAnybodyMarked =
        std::ranges::any_of(EntityManager::Instance()->Buildings(), [this](const BuildingEntity* building) {
            // One common bit is enough: with the default layers 9 & 124 is 8, so a building with 9
            // counts as marked.
            return building->RenderingLayers() & settings.AllLayers();
        });
    if (!isAnybodyMarked) return;
    camera.AddPass(*maskPass);
    camera.AddPass(*outlinePass);
}

}  // namespace keepfront
