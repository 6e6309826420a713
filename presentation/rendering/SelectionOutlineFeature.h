#pragma once

#include "engine/core/Event.h"
#include "engine/render/FramePass.h"
#include "engine/scene/SceneObject.h"

namespace keepfront {

class Camera;

// A line round the buildings that are pointed at, selected, or meant as neighbours. Their renderers carry a
// mark of its kind.
struct SelectionOutlineSettings {
    uint32_t hoveredRenderingLayer = 4, selectedRenderingLayer = 8;
    uint32_t adjacentEnableRenderingLayer = 16, adjacentDisableRenderingLayer = 32,
             adjacentIncludeRenderingLayer = 64;
    float sensitivity = 1, threshold = 1;
    int32_t width = 1;  // in pixels of a screen that is 1080 high
    Color hoveredColor{0.5f, 0.5f, 0.5f, 1}, selectedColor, adjacentEnableColor, adjacentDisableColor,
        adjacentIncludeColor;
    FIELDS(hoveredRenderingLayer, selectedRenderingLayer, adjacentEnableRenderingLayer,
           adjacentDisableRenderingLayer, adjacentIncludeRenderingLayer, sensitivity, threshold, width,
           hoveredColor, selectedColor, adjacentEnableColor, adjacentDisableColor, adjacentIncludeColor)

    uint32_t AllLayers() const {
        return hoveredRenderingLayer | selectedRenderingLayer | adjacentEnableRenderingLayer |
               adjacentDisableRenderingLayer | adjacentIncludeRenderingLayer;
    }
};

// Notes which part of the picture is marked, and how.
class SelectionMaskPass final : public FramePass {
public:
    explicit SelectionMaskPass(const SelectionOutlineSettings& settings);
    void Draw(Painter& painter) override;

private:
    Material material{"SelectionMask"};
    uint32_t layers;
};

// Draws the lines round it.
class SelectionOutlinePass final : public FramePass {
public:
    explicit SelectionOutlinePass(const SelectionOutlineSettings& settings);
    void Draw(Painter& painter) override;

private:
    Material material{"SelectionOutline"};
    Vector3 parameters;
};

// Costs nothing while nobody is marked.
class SelectionOutlineFeature final : public Component {
public:
    std::string cameraTag = "MainCamera";
    SelectionOutlineSettings settings;
    FIELDS(cameraTag, settings)

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::unique_ptr<SelectionMaskPass> maskPass;
    std::unique_ptr<SelectionOutlinePass> outlinePass;
    Subscription cameraBegins = 0;

    void AddRenderPasses(Camera& camera);
};

}  // namespace keepfront
