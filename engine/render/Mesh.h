#pragma once

#include "engine/core/Asset.h"
#include "engine/render/MeshData.h"
#include "engine/render/OnCard.h"

#include <functional>
#include <span>
#include <utility>

namespace keepfront {

// A mesh that can be drawn. Many renderers may share it.
class Mesh : public Asset {
public:
    Mesh() = default;
    explicit Mesh(MeshData data) : data(std::move(data)) {}
    // Made when somebody first looks at it, and its look from far away when that is needed: if nothing is
    // said, from the mesh itself.
    using Make = std::function<MeshData()>;
    explicit Mesh(Make make, Make makeFromAfar = nullptr)
        : make(std::move(make)), makeFromAfar(std::move(makeFromAfar)) {}

    const MeshData& Data() const {
        if (make) data = std::exchange(make, nullptr)();
        return data;
    }
    const Bounds& GetBounds() const { return Data().bounds; }
    bool IsEmpty() const { return !make && data.indices.empty(); }
    void SetData(MeshData data);

    // The same without what nobody sees from far away.
    const Mesh& FromAfar() const;

    mutable std::unique_ptr<OnCard> card;

private:
    mutable Make make;
    Make makeFromAfar;
    mutable MeshData data;
    mutable std::unique_ptr<Mesh> fromAfar;
};

// One mesh of many, each at its place.
struct PlacedMesh {
    const MeshData* mesh;
    Matrix place;
};
MeshData Merge(std::span<const PlacedMesh> parts);

// Draws corners together that lie within the same grain of space: bevels and small parts close up, and the
// rest stays without gaps.
MeshData Coarser(const MeshData& mesh, float grain);

// The box round a mesh that was put somewhere.
Bounds Placed(const Bounds& bounds, const Matrix& place);

}  // namespace keepfront
