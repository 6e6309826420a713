#pragma once

#include "engine/ui/Graphic.h"

namespace keepfront {

// Effects beside a graphic write parameters for its shader into the corners of its mesh, each time that it is
// filled. So many elements differ and still share one material.
class UiMeshEffect : public UiBehaviour, public IMeshModifier {
protected:
    void OnEnable() override { SetVerticesDirty(); }
    void OnDisable() override { SetVerticesDirty(); }

    Graphic* GetGraphic() const { return Get<Graphic>(); }
    void SetVerticesDirty() const {
        if (Graphic* graphic = GetGraphic()) graphic->SetVerticesDirty();
    }
    template <class T>
    void Set(T& field, const T& value) {
        field = value;
        SetVerticesDirty();
    }
};

}  // namespace keepfront
