/*
 * A large flat quad is the sea, and the same object is also a render pass that joins each camera
 * while enabled. On each draw the pass publishes the fog colours, and if the zones have changed it
 * measures the coast into a texture for all shaders. The list of zones seen last decides this, so
 * clearing it asks for a new measurement.
 */
#include "presentation/world/FogSea.h"

namespace keepfront {

COMPONENT(FogSea)

constexpr float Reach = 300, Depth = 0.02f;

static MeshData Surface() {
    MeshData mesh;
    for (Vector2 corner : {Vector2(-1, -1), Vector2(-1, 1), Vector2(1, 1), Vector2(1, -1)}) {
        mesh.vertices.push_back({.position = {corner.x * Reach, Depth, corner.y * Reach}});
    }
    // Both triangles turn the same way and so face the same side.
    mesh.indices = {0, 2, 1, 0, 3, 2};
    mesh.bounds = {{0, Depth, 0}, {Reach, 0, Reach}};
    return mesh;
}

void FogSea::OnWake() {
    point = FramePoint::BeforeOpaques;
    surface.queue = 2400;  // last of what is solid: most of it lies behind something
    GetObject().Add<MeshRenderer>([this](MeshRenderer& renderer) {
        renderer.SetOwnMesh(Surface());
        renderer.shadow = Shadow::None;
        renderer.renderingLayers = Mark;
        renderer.SetSharedMaterial(&surface);
    });
}

void FogSea::OnEnable() {
    // An emptied list differs from any zones there are, so the next draw measures again. With no
    // zones at all it matches, and nothing is measured.
    seen.clear();
    subscription = Camera::OnBegin().Add(this, [this](Camera& camera) { camera.AddPass(*this); });
}

void FogSea::OnDisable() { Camera::OnBegin().Remove(subscription); }

void FogSea::SetColors() {
    auto linear = [](PropertyId id) { return glm::pow(Globals().GetVector(id), Vector4(2.2f)); };
    Globals().SetVector("_FogNear", linear("_FogOfWarColorTop"));
    Globals().SetVector("_FogFar", linear("_FogOfWarColorBottom"));
}

// What is measured: its middle and how wide it is. It begins round the headquarters and grows with the land.
static Vector4 CoastArea(const std::vector<Vector4>& zones) {
    // A zone at x = 60, z = 0 pushes the right edge from 48 to 72: the area is then 120 wide with
    // its middle at (12, 0). A zone at the origin changes nothing, as 12 lies within 48.
    constexpr float Least = 48, Coast = 12;  // from a zone's middle to where the fog is the same everywhere
    Vector2 low(-Least), high(Least);
    for (const Vector4& zone : zones) {
        low = glm::min(low, Vector2(zone.x, zone.z) - Coast);
        high = glm::max(high, Vector2(zone.x, zone.z) + Coast);
    }
    // The longer side serves for both directions, so the area is a square that covers every zone.
    const Vector2 size = high - low;
    return {(low + high) / 2.0f, std::max(size.x, size.y), 0};
}

void FogSea::Draw(Painter& painter) {
    // This comes before the early return, so that changed colours show even while the land stays
    // the same.
    SetColors();
    const std::vector<Vector4>& zones = Globals().GetVectors("_ZonePositions");
    if (zones == seen) return;
    seen = zones;
    // A negative count becomes 0 and one that is too large becomes the list's size, so the search
    // below stays inside the list.
    size_t count =
        std::min(seen.size(), static_cast<size_t>(std::max(Globals().GetInt("_ZonePositionsCount"), 0)));
    // One counted zone with w below 1 is enough to turn the keyword on.
    Globals().EnableKeyword("_REVEALING",
                            std::any_of(seen.begin(), seen.begin() + static_cast<ptrdiff_t>(count),
                                        [](const Vector4& zone) { return zone.w < 1; }));
    Globals().SetVector("_CoastArea", CoastArea(seen));
    RenderTexture& between = painter.Temporary("_CoastBetween", Size, Size, PixelFormat::RgbaHalf);
    // The passes go back and forth between two textures, since a pass shouldn't read the one it
    // writes.
    painter.Blit(between, coast, &measure, 0);
    painter.Blit(coast, between, &measure, 1);
    painter.Blit(between, coast, &measure, 2);
    Globals().SetTexture("_Coast", &coast);
}

}  // namespace keepfront
