/*
 * Turns each view and its list into a picture: shadows, solid things, decals, things seen through,
 * glow and the sheet, with passes hooked in between. Things reach the card through one queue, and
 * SeeFrom has to fill the view block before they are drawn, as maps and views replace it in turn.
 * Views without a target land in world or screen; a waiting world is copied to screen before
 * another view draws there, and EndFrame copies screen to the window.
 */
#include "engine/render/gl/GlRenderer.h"

#include "engine/core/Time.h"
#include "engine/render/Quality.h"
#include "engine/render/gl/GlPainter.h"

#include <glm/gtc/matrix_access.hpp>

namespace keepfront {

// The block View that all shaders share.
struct ViewBlock {
    // Just matrices and vectors of four, so the fields lie without gaps, as std140 places them: 2
    // * 64 + 5 * 16 = 208 bytes.
    Matrix viewProjection, toSunMap;
    Vector4 eye, sun, screen, sunMap, skyMap;
};

// The context must be current before the body runs, as the queue among the members calls GL while
// it is built.
GlRenderer::GlRenderer(std::function<glm::ivec2()> windowSize) : windowSize(std::move(windowSize)) {
    GlContext::Begin();
    glGenBuffers(1, &viewBlock);
    glGetIntegerv(GL_MAX_SAMPLES, &mostSamples);
}

GlRenderer::~GlRenderer() {
    glDeleteBuffers(1, &viewBlock);
    GlContext::End();
}

void GlRenderer::Draw(const View& view, const DrawList& list) {
    const Quality& quality = Quality::Now();
    RenderTexture& target = TargetOf(view);
    const GlTarget& card = GlTarget::Of(target);
    light = view.isAlone ? &ownShadows : &shadows;
    if (view.isAlone) {
        DrawOwnShadows(list);
    } else if (!hasShadows) {
        DrawShadows(view, list);
    }

    // What draws over an earlier picture goes on in its pixels.
    int samples = std::min(quality.samples, mostSamples);
    bool isSoft = samples > 1 && !view.isOverlay && view.clear == Clear::Color;
    if (isSoft && (!card.soft || card.soft->samples != samples)) {
        card.soft = std::make_unique<GlSoftTarget>(target.width, target.height, samples);
    }
    auto toPicture = [&] {
        glBindFramebuffer(GL_FRAMEBUFFER, isSoft ? card.soft->frame : card.frame);
        glViewport(0, 0, target.width, target.height);
    };

    toPicture();
    // GL clears depth only while depth writes are on, and the last batch may have turned them off.
    glDepthMask(GL_TRUE);
    glClearColor(view.background.r, view.background.g, view.background.b, view.background.a);
    if (view.clear != Clear::Nothing) {
        glClear(GL_DEPTH_BUFFER_BIT | (view.clear == Clear::Color ? GL_COLOR_BUFFER_BIT : 0));
    }
    // Shadow drawing left its own matrix in the block and its own limit in the queue; these two
    // calls replace both.
    SeeFrom(view.projection * view.view, &view, target.width, target.height);
    FindVisible(view, list, target.height);

    GlPainter painter(*this, view, target);
    painter.Run(FramePoint::BeforeOpaques);
    toPicture();
    DrawItems({.fromQueue = 0, .toQueue = Material::LastSolidQueue});
    DrawDecals(list, view, {target.width, target.height});
    if (painter.Has(FramePoint::AfterOpaques)) {
        // Brings just the depth into the plain target before the passes run; the colour follows
        // once the things seen through are drawn.
        if (isSoft) ResolveInto(target, GL_DEPTH_BUFFER_BIT);
        painter.Run(FramePoint::AfterOpaques);
        toPicture();
    }
    DrawItems({.fromQueue = Material::LastSolidQueue + 1, .toQueue = 10000});
    if (isSoft) ResolveInto(target, GL_COLOR_BUFFER_BIT);
    if (isSoft && painter.Has(FramePoint::AfterTransparents)) ResolveInto(target, GL_DEPTH_BUFFER_BIT);
    // Glow reads the plain target, so it follows the resolve; the sheet comes later and gets no
    // glow.
    if (quality.glow && !view.isOverlay) AddGlow(target);
    if (view.sheet) {
        glBindFramebuffer(GL_FRAMEBUFFER, card.frame);
        glViewport(0, 0, target.width, target.height);
        queue.Draw(*view.sheet);
    }
    painter.Run(FramePoint::AfterTransparents);
}

RenderTexture& GlRenderer::TargetOf(const View& view) {
    if (view.target) return *view.target;
    FitScreen();
    bool isWorld = !view.isOverlay && view.clear == Clear::Color && !view.sheet;
    // With several samples the world goes straight to the screen, at full size.
    if (isWorld && Quality::Now().samples == 1) {
        isWorldPending = true;
        return world;
    }
    ShowWorld();
    return screen;
}

void GlRenderer::ShowWorld() {
    // The exchange lowers the flag, so a world is copied once though both TargetOf and EndFrame
    // ask.
    if (std::exchange(isWorldPending, false)) Blit(world, screen, enlarge);
}

// Later views of the frame find hasShadows set, so the place and reach of this one decide what
// throws shadows.
void GlRenderer::DrawShadows(const View& view, const DrawList& list) {
    hasShadows = true;
    still.clear();
    moving.clear();
    // What waits far away from all that is seen would only blur the map.
    Vector3 middle = glm::inverse(view.view)[3];
    for (const DrawItem& item : list.items) {
        if (item.shadow == Shadow::None || glm::distance(middle, Vector3(item.place[3])) > view.reach)
            continue;
        (item.shadow == Shadow::Still ? still : moving).push_back(&item);
    }
    const Quality& quality = Quality::Now();
    auto draw = [&](const SomeItems& items, const Matrix& toMap, int size, float tiles) {
        SeeFrom(toMap, nullptr, size, size);
        // Compares addresses, so the lists must be passed by reference. Moving things, and maps
        // with under 30 pixels per unit of width, take the coarse meshes: 2048 pixels over 80 make
        // 25.6, coarse; over 60, about 34, full.
        queue.afar = &items == &moving || static_cast<float>(size) < tiles * 30 ? 0 : 1e9f;
        for (const DrawItem* item : items) queue.Add(*item, depth);
        queue.Draw();
    };
    // Still things are drawn anew when Follow says so; otherwise that step is skipped for both
    // maps. The sky map gets no moving things.
    if (shadows.Follow(still, moving, quality.shadowSize)) {
        shadows.BeginStill();
        draw(still, shadows.ToMap(), shadows.Size(), shadows.Width());
        sky.Begin(still);
        draw(still, sky.ToMap(), OpenSky::Size, 1 / sky.Place().z);
        openSky.SetFloat("_Depth", sky.Depth());
        openSky.SetFloat("_Bottom", sky.Place().w);
        openSky.SetFloat("_Width", 1 / sky.Place().z);
        sky.Finish([&](int pass) { queue.DrawFull(openSky, pass); });
    }
    shadows.BeginMoving();
    draw(moving, shadows.ToMap(), shadows.Size(), shadows.Width());
    shadows.Bind();
    sky.Bind();
}

void GlRenderer::DrawOwnShadows(const DrawList& list) {
    constexpr int Size = 1024;
    // The shared map gets unbound below, so the next view that isn't alone has to make and bind it
    // again, even within the same frame.
    hasShadows = false;
    moving.clear();
    for (const DrawItem& item : list.items) moving.push_back(&item);
    ownShadows.Follow({}, moving, Size);
    ownShadows.BeginStill();
    ownShadows.BeginMoving();
    SeeFrom(ownShadows.ToMap(), nullptr, Size, Size);
    queue.afar = 1e9f;
    for (const DrawItem* item : moving) queue.Add(*item, depth);
    queue.Draw();
    ownShadows.Bind();
}

void GlRenderer::SeeFrom(const Matrix& viewProjection, const View* view, int width, int height) {
    // A map has no view: eye and depthOf become zero, so Add finds distance 0 and the limit set by
    // the caller picks the meshes.
    Vector3 eye = view ? Vector3(glm::inverse(view->view)[3]) : Vector3(0);
    queue.depthOf = view ? glm::row(view->view, 2) : Vector4(0);
    ViewBlock block{viewProjection,
                    light->ToMap(),
                    Vector4(eye, static_cast<float>(Time::Now())),
                    Vector4(Sun::Current().direction, 0),
                    {width, height, 1.0f / width, 1.0f / height},
                    {1.0f / light->Size(), light->Width(), light->Depth(), 0},
                    sky.Place()};
    glBindBuffer(GL_UNIFORM_BUFFER, viewBlock);
    glBufferData(GL_UNIFORM_BUFFER, sizeof block, &block, GL_STREAM_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, viewBlock);
}

// From which distance on a tile is too small for its details.
static float DistanceOfSmallTiles(const View& view, int height) {
    // Pixels that one unit covers at distance 1, or at any distance without perspective. With
    // projection[1][1] = 2 and 1080 rows that is 1080; if wholeTile is 30, tiles are too small
    // from 36 on.
    float pixels = view.projection[1][1] * static_cast<float>(height) / 2;
    bool isOrthographic = view.projection[3][3] == 1;
    float whole = static_cast<float>(Quality::Now().wholeTile);
    return isOrthographic ? (pixels < whole ? 0 : 1e9f) : pixels / whole;
}

// From the camera to the ground in the middle of the picture.
static float DistanceOfLand(const View& view) {
    // The ground is taken at height 0. A camera 10 high whose camera[2].y is 0.5 is 20 away from
    // it. A level or upward look doesn't meet it and gives 0.
    Matrix camera = glm::inverse(view.view);
    return camera[2].y > 0.01f ? std::max(0.0f, camera[3].y / camera[2].y) : 0;
}

void GlRenderer::FindVisible(const View& view, const DrawList& list, int height) {
    queue.afar = DistanceOfSmallTiles(view, height);
    queue.land = DistanceOfLand(view);
    Matrix rows = glm::transpose(view.projection * view.view);
    std::array<Vector4, 6> planes;
    // A point is in the picture if x, y and z lie between -w and w. Each plane is the fourth row
    // plus or minus one of the others: i = 0 gives w + x >= 0, i = 1 gives w - x >= 0.
    for (int i = 0; i < 6; i++) planes[i] = rows[3] + rows[i / 2] * (i % 2 ? -1.0f : 1.0f);

    visible.clear();
    for (const DrawItem& item : list.items) {
        if (!(item.layers & view.layers)) continue;
        Bounds box = Placed(item.mesh->GetBounds(), item.place);
        // Adds the box's half size along the plane's direction to the distance of its middle, so a
        // box partly inside stays: 0.5 outside with half size 0.7 gives 0.2. The planes need no
        // unit length, as just the sign counts.
        bool inside = std::ranges::all_of(planes, [&](const Vector4& plane) {
            Vector3 side(plane);
            return glm::dot(side, box.center) + plane.w + glm::dot(glm::abs(side), box.extents) >= 0;
        });
        if (inside) visible.push_back(&item);
    }
}

void GlRenderer::DrawItems(const DrawFilter& filter, const Material* instead, std::optional<DepthTest> test) {
    for (const DrawItem* item : visible) {
        // The turn is that of the thing's own material, also when another is drawn instead; both
        // ends of the range count.
        int turn = item->material->queue;
        if (turn < filter.fromQueue || turn > filter.toQueue) continue;
        if (item->layers & filter.layers && item->renderingLayers & filter.renderingLayers) {
            queue.Add(*item, instead ? *instead : *item->material);
        }
    }
    queue.Draw(test);
}

// Nothing is painted outside of what a box covers in the picture.
static void CutTo(const Matrix& box, glm::ivec2 size) {
    // Starts inside out, so that corners widen it. If they lie beyond the right edge, low.x stays
    // 1 and the cut is empty.
    Vector2 low(1), high(-1);
    for (int i = 0; i < 8; i++) {
        Vector4 corner = box * Vector4(i % 2 - 0.5f, i / 2 % 2 - 0.5f, i / 4 - 0.5f, 1);
        if (corner.w <= 0) return glDisable(GL_SCISSOR_TEST);  // partly behind the viewer
        low = glm::min(low, Vector2(corner) / corner.w);
        high = glm::max(high, Vector2(corner) / corner.w);
    }
    // Rounds outwards so that pixels partly covered stay: -0.5 to 0.5 across 800 becomes 200 to
    // 600.
    glm::ivec2 from = glm::floor((glm::max(low, -1.0f) * 0.5f + 0.5f) * Vector2(size));
    glm::ivec2 to = glm::ceil((glm::min(high, 1.0f) * 0.5f + 0.5f) * Vector2(size));
    glEnable(GL_SCISSOR_TEST);
    glScissor(from.x, from.y, std::max(to.x - from.x, 0), std::max(to.y - from.y, 0));
}

// A decal is painted by drawing once more the faces that it may lie on.
void GlRenderer::DrawDecals(const DrawList& list, const View& view, glm::ivec2 size) {
    for (const DrawDecal& decal : list.decals) {
        if (!(decal.layers & view.layers)) continue;
        Bounds reach = Placed({{}, Vector3(0.5f)}, decal.place);
        for (const DrawItem* item : visible) {
            if (!(item->renderingLayers & decal.renderingLayers) || !item->material->IsSolid()) continue;
            Bounds box = Placed(item->mesh->GetBounds(), item->place);
            // The gap along each axis, below zero where the boxes overlap; they meet if that holds
            // for all three.
            Vector3 apart = glm::abs(box.center - reach.center) - box.extents - reach.extents;
            if (apart.x < 0 && apart.y < 0 && apart.z < 0) queue.Add(*item, *decal.material);
        }
        // Use sends one matrix per batch, so each decal is drawn before the next one sets its own.
        queue.toDecal = glm::inverse(decal.place);
        CutTo(view.projection * view.view * decal.place, size);
        queue.Draw(DepthTest::Equal);
    }
    glDisable(GL_SCISSOR_TEST);
}

void GlRenderer::Blit(Texture& source, const RenderTexture& target, const Material& material, int pass) {
    GLuint from = GlTexture::Of(source);
    glBindFramebuffer(GL_FRAMEBUFFER, GlTarget::Of(target).frame);
    glViewport(0, 0, target.width, target.height);
    glActiveTexture(GL_TEXTURE0 + SourceTexture);
    glBindTexture(GL_TEXTURE_2D, from);
    queue.DrawFull(material, pass);
}

// Needs the soft target to exist, and leaves the plain frame bound for drawing. ES 3.0 wants equal
// rectangles when samples are merged, and GL_NEAREST for depth.
void GlRenderer::ResolveInto(const RenderTexture& target, GLbitfield what) {
    const GlTarget& card = GlTarget::Of(target);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, card.soft->frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, card.frame);
    glBlitFramebuffer(0, 0, target.width, target.height, 0, 0, target.width, target.height, what, GL_NEAREST);
}

// What is brighter than white shines beyond its edges: in steps of half the size down, and up again.
void GlRenderer::AddGlow(RenderTexture& target) {
    std::array<RenderTexture, 5>& steps = GlTarget::Of(target).glow;
    // A width in the last step tells that the sizes are set. For 1920 x 1080 they run from 480 x
    // 270 down to 30 x 16; the lower limit of 1 keeps small targets from reaching 0.
    for (size_t i = 0; steps.back().width == 0 && i < steps.size(); i++) {
        steps[i].hasDepth = false;
        steps[i].Resize(std::max(target.width >> (i + 2), 1), std::max(target.height >> (i + 2), 1),
                        PixelFormat::RgbaHalf);
    }
    Blit(target, steps[0], glow, 0);
    for (size_t i = 1; i < steps.size(); i++) Blit(steps[i - 1], steps[i], glow, 1);
    for (size_t i = steps.size() - 1; i > 0; i--) Blit(steps[i], steps[i - 1], glowSpread);
    Blit(steps[0], target, glowOver);
}

void GlRenderer::FitScreen() {
    // Rounded up, so half of 1281 gives 641 and a tiny window still leaves the world a pixel.
    glm::ivec2 window = windowSize(), part = glm::ceil(Vector2(window) * Quality::Now().worldSize);
    if (world.width != part.x || world.height != part.y) world.Resize(part.x, part.y);
    if (screen.width == window.x && screen.height == window.y) return;
    screen.Resize(window.x, window.y);
    glBindFramebuffer(GL_FRAMEBUFFER, GlTarget::Of(screen).frame);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

void GlRenderer::EndFrame() {
    FitScreen();
    // A world that no later view has brought to the screen is still waiting here.
    ShowWorld();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, GlTarget::Of(screen).frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, screen.width, screen.height, 0, 0, screen.width, screen.height,
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
    hasShadows = false;
    drawn = std::exchange(queue.count, {});
}

Image GlRenderer::Read(const RenderTexture* source) {
    const RenderTexture& from = source ? *source : screen;
    Image image(from.width, from.height);
    Image upward = image;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, GlTarget::Of(from).frame);
    glReadPixels(0, 0, from.width, from.height, GL_RGBA, GL_UNSIGNED_BYTE, upward.pixels.data());
    size_t row = size_t(from.width) * 4;
    // GL hands over the lowest row first, while the image starts at the top: with 3 rows, row 0
    // comes from row 2.
    for (int y = 0; y < from.height; y++) {
        std::copy_n(&upward.pixels[(from.height - 1 - y) * row], row, &image.pixels[y * row]);
    }
    return image;
}

}  // namespace keepfront
