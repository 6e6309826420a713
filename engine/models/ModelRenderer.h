#pragma once

#include "engine/models/Model.h"
#include "engine/render/Drawable.h"

namespace keepfront {

// Shows a model of content/models as one thing, without an object for each of its parts: for what comes in
// great numbers.
class ModelRenderer : public Drawable {
public:
    std::string model, palette;
    Ref<Material> material;
    Color tint;
    Shadow shadow = Shadow::Moving;
    FIELDS(model, palette, material, tint, shadow, renderingLayers)

    void SetModel(std::string_view name);
    void AddTo(DrawList& list) const override { Draw(list, tint); }

protected:
    void OnWake() override;
    void Draw(DrawList& list, const Color& color) const;

    const std::vector<ModelPart>& Parts() const { return shown->parts; }
    // How a part lies on its parent now; the first one carries all others.
    virtual Matrix PlaceOf(size_t part) const;

private:
    const Model* shown = nullptr;
    std::vector<const Mesh*> meshes;      // of its parts; some have none
    std::vector<Matrix> rest;             // how they lie on their parents when nothing moves them,
    mutable std::vector<Matrix> inWorld;  // and where they are now
};

}  // namespace keepfront
