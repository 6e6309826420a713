/*
 * Turns the ordered graphics into vertices, indices and batches, with one sheet for each camera.
 * An update first tries to write what has changed into the room it had in its sheet (LayAgain); as
 * soon as something doesn't fit, or the order or a mask has changed, LayAll builds the sheets
 * anew. Both use Prepare, which fills the mesh of a graphic that is seen, and Place, which copies
 * it into world coordinates with its colour and mask. The entries of laid match the ordered
 * graphics by index, so they hold only for the order they were made from.
 */
#include "engine/ui/CanvasPainter.h"

#include "engine/core/ProcessState.h"
#include "engine/render/Renderer.h"
#include "engine/render/UiSheet.h"
#include "engine/text/Font.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasOrder.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Sprite.h"

namespace keepfront {

// What a mask leaves to see, along the screen's own axes.
struct Clip {
    Vector2 low{-1e9f}, high{1e9f};
    float cut = 0;
};

struct KnownMask {
    const RectMask* mask;
    uint32_t version;  // of its transform
    Vector2 size;
    float cut;
    Clip clip;
};

// A graphic as it stands in its camera's sheet.
struct Laid {
    uint32_t version = 0;  // of its transform
    size_t sheet = 0, first = 0, count = 0;
    int mask = 0;
};

struct CameraSheet {
    Ref<Camera> camera;
    std::unique_ptr<UiSheet> sheet = std::make_unique<UiSheet>();
};

struct PainterState {
    Material plain{"Ui"};
    std::vector<CameraSheet> sheets;
    std::vector<KnownMask> masks;  // counted from 1 on
    std::vector<Laid> laid;        // one for each ordered graphic
    uint32_t order = 0;
    uint32_t filling = 0;  // what was filled before this one finds its pictures elsewhere
    glm::ivec3 rows{0};    // of the shared textures, which may grow, and the edition of the pictures
    CanvasPainter::Work work;

    void Update() {
        work = {};
        const std::vector<OrderedGraphic>& all = CanvasOrder::Get();
        // The order is compared first: only while it stands do laid and the graphics match by
        // index, and only then are the remembered masks asked.
        bool isSame = order == CanvasOrder::Version() && !MasksHaveMoved();
        for (size_t i = 0; isSame && i < all.size(); i++) isSame = LayAgain(*all[i].graphic, laid[i]);
        if (!isSame) LayAll(all);
        // Letters that moved with their texture must be found again.
        const Atlas& pictures = Sprite::Pictures();
        // Read after the laying, so that a texture that grew while meshes were filled is noticed
        // in the same update. Then the meshes count as unfilled and everything is laid once more.
        glm::ivec3 nowRows(Font::Letters().texture.height, pictures.texture.height, pictures.Edition());
        if (std::exchange(rows, nowRows) != nowRows) {
            filling++;
            LayAll(all);
        }
        order = CanvasOrder::Version();
    }

    // -- one graphic --------------------------------------------------------------------

    static bool IsSeen(const Graphic& graphic) {
        return graphic.IsWorking() && graphic.groupAlpha * graphic.fade.a > 0;
    }

    bool IsFilled(const Graphic& graphic) const { return graphic.isFilled && graphic.filling == filling; }

    void Prepare(Graphic& graphic) {
        // Comes before IsSeen, which multiplies by it. A graphic that is still placed keeps the
        // alpha it had.
        if (!graphic.isPlaced) graphic.groupAlpha = CanvasGroup::Of(graphic.GetTransform()).alpha;
        if (IsFilled(graphic) || !IsSeen(graphic)) return;
        graphic.mesh.Clear();
        graphic.Fill(graphic.mesh);
        for (Component* one : graphic.GetObject().Components()) {
            if (auto* modifier = dynamic_cast<IMeshModifier*>(one)) modifier->ModifyMesh(graphic.mesh);
        }
        graphic.isFilled = true;
        graphic.filling = filling;
        work.filled++;
    }

    // Answers whether it still has the room that it had.
    bool LayAgain(Graphic& graphic, Laid& place) {
        uint32_t version = graphic.GetTransform().Version();
        if (graphic.isPlaced && IsFilled(graphic) && place.version == version) return true;
        if (place.mask > 0) {
            if (IsCutOff(graphic, place.mask) != (place.count == 0)) return false;
            if (place.count == 0) return true;
        }
        Prepare(graphic);
        size_t count = IsSeen(graphic) ? graphic.mesh.vertices.size() : 0;
        // Sheets are packed without gaps, so another number of vertices has no room here: 4 that
        // become 8 would run into the next graphic. Going out of sight counts as 0 and needs a new
        // laying too.
        if (count != place.count) return false;
        place.version = version;
        graphic.isPlaced = true;
        if (count == 0) return true;
        const UiSheet& sheet = *sheets[place.sheet].sheet;
        Place(graphic, place);
        // Equal ends mean that nothing has changed yet. From 0 and 0, a graphic at 40 to 44 and
        // then one at 12 to 16 make it 12 to 44, one stretch that covers both.
        bool isFirst = sheet.changedFrom == sheet.changedTo;
        sheet.changedFrom = isFirst ? place.first : std::min(sheet.changedFrom, place.first);
        sheet.changedTo = std::max(sheet.changedTo, place.first + count);
        return true;
    }

    void Place(const Graphic& graphic, const Laid& place) {
        const Matrix& matrix = graphic.GetTransform().ToWorld();
        Vector2 x(matrix[0]), y(matrix[1]), origin(matrix[3]);
        const Color& fade = graphic.fade;
        Vector4 cover(0);
        float cut = 0;
        if (place.mask > 0) {
            const Clip& clip = masks[place.mask - 1].clip;
            // The mask goes along as its middle and half its size: 10 to 50 becomes 30 and 20. The
            // half stays above 0 even where nested masks leave nothing; only a graphic without a
            // mask has 0 there.
            Vector2 half = glm::max((clip.high - clip.low) / 2.0f, 1e-3f);
            cover = Vector4((clip.low + clip.high) / 2.0f, half);
            cut = clip.cut;
        }
        UiVertex* to = &sheets[place.sheet].sheet->vertices[place.first];
        for (const UiVertex& from : graphic.mesh.vertices) {
            *to = from;
            to->position = origin + x * from.position.x + y * from.position.y;
            to->color = {from.color.r * fade.r, from.color.g * fade.g, from.color.b * fade.b,
                         from.color.a * fade.a * graphic.groupAlpha};
            to->mask = cover;
            to->maskCut = cut;
            to++;
        }
        work.placed++;
    }

    // -- all of them --------------------------------------------------------------------

    void LayAll(const std::vector<OrderedGraphic>& all) {
        work.laidAll = true;
        for (CameraSheet& one : sheets) {
            if (one.camera) one.camera->sheet = nullptr;
            one.sheet->vertices.clear();
            one.sheet->indices.clear();
            one.sheet->batches.clear();
            one.sheet->isNew = true;
        }
        // Sheets whose camera is gone are dropped. The others are held by pointer, so the
        // addresses given to the cameras below stay good when the list itself moves.
        std::erase_if(sheets, [](const CameraSheet& one) { return !one.camera; });
        masks.clear();
        laid.assign(all.size(), {});
        for (size_t i = 0; i < all.size(); i++) {
            Camera* camera = all[i].canvas ? all[i].canvas->GetCamera() : nullptr;
            if (camera) Lay(*all[i].graphic, SheetOf(*camera), MaskOf(all[i].mask), laid[i]);
        }
        for (CameraSheet& one : sheets) one.camera->sheet = one.sheet.get();
    }

    void Lay(Graphic& graphic, size_t number, int mask, Laid& place) {
        UiSheet& sheet = *sheets[number].sheet;
        place = {graphic.GetTransform().Version(), number, sheet.vertices.size(), 0, mask};
        // What is cut off takes no room, and its mesh isn't filled for this laying.
        if (mask > 0 && IsCutOff(graphic, mask)) return;
        Prepare(graphic);
        graphic.isPlaced = true;
        if (!IsSeen(graphic) || graphic.mesh.vertices.empty()) return;
        place.count = graphic.mesh.vertices.size();
        // The room must be there before Place writes into it; first was the end of the sheet until
        // now.
        sheet.vertices.resize(place.first + place.count);
        Place(graphic, place);

        const Material* material = graphic.material ? graphic.material.Get() : &plain;
        const Texture* texture = graphic.mesh.texture;
        // Only the last batch can take more, or the drawing order would break. A batch without a
        // texture takes the first one that comes: with one material, the textures none, A, none, B
        // make two batches, the first three graphics with A and the last with B.
        UiSheet::Batch* batch = sheet.batches.empty() ? nullptr : &sheet.batches.back();
        // Who needs no texture of its own is drawn with any.
        if (!batch || batch->material != material || (texture && batch->texture && batch->texture != texture))
            batch = &sheet.batches.emplace_back(UiSheet::Batch{sheet.indices.size(), 0, material, nullptr});
        if (texture) batch->texture = texture;
        // A mesh counts its indices from its own first vertex: 2 becomes 42 for a graphic that
        // starts at 40.
        for (uint16_t index : graphic.mesh.indices)
            sheet.indices.push_back(static_cast<uint32_t>(place.first + index));
        batch->count += graphic.mesh.indices.size();
    }

    // Answers a place in the list rather than a pointer, since another camera may make the list
    // grow.
    size_t SheetOf(Camera& camera) {
        auto known =
            std::ranges::find(sheets, &camera, [](const CameraSheet& one) { return one.camera.Get(); });
        if (known == sheets.end()) known = sheets.insert(known, CameraSheet{&camera});
        return known - sheets.begin();
    }

    // -- masks --------------------------------------------------------------------------

    int MaskOf(const RectMask* mask) {
        if (!mask) return 0;
        auto known = std::ranges::find(masks, mask, &KnownMask::mask);
        if (known != masks.end()) return static_cast<int>(known - masks.begin()) + 1;
        const RectTransform& rect = mask->GetRectTransform();
        // Starts inside out, so that the first corner sets both ends. A turned mask gets the
        // upright box around its corners.
        Clip clip{Vector2(1e9f), Vector2(-1e9f), mask->cut};
        for (const Vector3& corner : rect.WorldCorners()) {
            clip.low = glm::min(clip.low, Vector2(corner));
            clip.high = glm::max(clip.high, Vector2(corner));
        }
        const RectTransform* above = rect.Parent();
        while (above && !(above->Parts().mask && above->Parts().mask->IsWorking())) above = above->Parent();
        // A mask within another leaves only what both show: 0 to 100 within 20 to 60 becomes 20 to
        // 60. The outer one stands in the list as well, so MasksHaveMoved also notices when only
        // that one moves.
        if (int outer = above ? MaskOf(above->Parts().mask) : 0) {
            clip.low = glm::max(clip.low, masks[outer - 1].clip.low);
            clip.high = glm::min(clip.high, masks[outer - 1].clip.high);
        }
        masks.push_back({mask, rect.GetTransform().Version(), rect.Size(), mask->cut, clip});
        return static_cast<int>(masks.size());
    }

    bool MasksHaveMoved() const {
        return std::ranges::any_of(masks, [](const KnownMask& one) {
            const RectTransform& rect = one.mask->GetRectTransform();
            return rect.GetTransform().Version() != one.version || rect.Size() != one.size ||
                   one.mask->cut != one.cut;
        });
    }

    // Elements may reach beyond their rectangle: shadows, rings.
    bool IsCutOff(const Graphic& graphic, int mask) const {
        constexpr float Around = 40;
        const Clip& clip = masks[mask - 1].clip;
        Vector2 low(1e9f), high(-1e9f);
        for (const Vector3& corner : graphic.GetRectTransform().WorldCorners()) {
            low = glm::min(low, Vector2(corner));
            high = glm::max(high, Vector2(corner));
        }
        // With a clip that ends at 500, a graphic that begins at 530 is still laid, one that
        // begins at 541 isn't.
        return glm::any(glm::greaterThan(low - Around, clip.high)) ||
               glm::any(glm::lessThan(high + Around, clip.low));
    }
};
static ProcessState<PainterState> painter;

void CanvasPainter::Update() {
    // With a silent renderer nothing is laid, and LastWork still answers for the update before.
    if (Renderer::Current().IsSilent()) return;
    Globals().SetTexture("_Letters", &Font::Letters().texture);
    Globals().SetTexture("_Pictures", &Sprite::Pictures().texture);
    painter->Update();
}

const CanvasPainter::Work& CanvasPainter::LastWork() { return painter->work; }

}  // namespace keepfront
