/*
 * Draws a picture whose vertices also carry its shape, outline, fade and noise values in uv[1] and
 * uv[2]. The setters store a value and mark the vertices dirty; Fill then writes it.
 */
#include "dormant/ui/SDFImage.h"

#include "ui/toolkit/effects/ColorExtensions.h"

namespace keepfront {

COMPONENT(SDFImage)

void SDFImage::OnEnable() {
    Picture::OnEnable();
    // A material that was chosen before is kept.
    if (!GetMaterial()) SetMaterial(Assets::Load<Material>("materials/UI-SDFImage"));
}

void SDFImage::SetDilate(float value) {
    dilate = value;
    SetVerticesDirty();
}

void SDFImage::SetSmoothness(float value) {
    smoothness = value;
    SetVerticesDirty();
}

void SDFImage::SetUseOutline(bool value) {
    useOutline = value;
    SetVerticesDirty();
}

void SDFImage::SetOutlineColor(const Color& value) {
    outlineColor = value;
    SetVerticesDirty();
}

void SDFImage::SetOutlineWidth(float value) {
    outlineWidth = value;
    SetVerticesDirty();
}

void SDFImage::Fill(UiMesh& mesh) const {
    size_t first = mesh.vertices.size();
    Picture::Fill(mesh);
    // A width of -1 says that there is no outline. The colour is packed into one float because
    // only one component is left.
    Vector4 shape(dilate, smoothness, useOutline ? outlineWidth : -1,
                  ColorExtensions::PackRGBToFloat(outlineColor));
    // Starts at the first vertex that Picture added, so that earlier ones in the mesh stay
    // untouched.
    for (size_t i = first; i < mesh.vertices.size(); i++) {
        mesh.vertices[i].uv[1] = shape;
        mesh.vertices[i].uv[2] = {fadeIn, fadeOut, noiseStrength, noiseScale};
    }
}

}  // namespace keepfront
