/*
 * Checks what the mesh effects write into vertices for shaders to read, and how one of them fades
 * over time. A test hands component text to the stage, which builds an element from it, fills its
 * mesh and runs it through the modifiers found on the same object. The results are compared
 * exactly, corner by corner. The fade test adds its components in code instead, since it has to
 * keep hold of the effect while time runs.
 */
#include "dormant/ui/SDFImage.h"
#include "engine/core/Time.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "tests/Stage.h"
#include "ui/toolkit/effects/ColorExtensions.h"
#include "ui/toolkit/effects/HueSaturationBrightnessAsUV2.h"

namespace keepfront {

// A picture of 200 x 100 units with an effect beside it, as templates write it.
struct EffectStage : Stage {
    Canvas* canvas = Add<Canvas>();

    // The text goes into a JSON array behind the RectTransform, so it must be one or more objects
    // parted by commas, with none at the end. Each call makes a new element under the canvas.
    UiMesh Mesh(const std::string& components) {
        auto made = Template::FromText(R"({"name": "Element", "components": [
            {"type": "RectTransform", "sizeDelta": [200, 100]}, )" +
                                           components + "]}",
                                       "element");
        Graphic* graphic = made->Instantiate(&canvas->GetTransform())->Get<Graphic>();
        UiMesh mesh;
        graphic->Fill(mesh);
        for (auto* effect : graphic->GetObject().GetAll<IMeshModifier>()) effect->ModifyMesh(mesh);
        return mesh;
    }
};

TEST(MeshEffects, PackColours) {
    // Red is the lowest byte, then green, then blue: 255 + 255 * 256 + 255 * 65536 = 16777215. A
    // float holds whole numbers of this size exactly.
    EXPECT_EQ(ColorExtensions::PackRGBToFloat({1, 1, 1, 1}), 16777215);
    EXPECT_EQ(ColorExtensions::PackRGBToFloat({1, 0, 0, 1}), 255);
    EXPECT_EQ(ColorExtensions::PackRGBToFloat({0, 0, 1, 1}), 255 * 65536);
    // Unpacking divides by 256, so white comes back as 255 / 256 and not as 1.
    EXPECT_EQ(ColorExtensions::UnpackToColorRGB(16777215),
              (Color{255 / 256.0f, 255 / 256.0f, 255 / 256.0f, 1}));
}

TEST(MeshEffects, WriteWhatShadersRead) {
    EffectStage stage;
    // The first corner is the lower left, the third the upper right.
    const std::string picture = R"({"type": "Picture", "sprite": "icons/threat"}, )";
    struct Case {
        std::string effect;
        int corner, set;
        Vector4 expected;
    };
    // Each case names a corner and a texture coordinate set. In the second, x = 7 stays out
    // because just overwriteY is set. The range from 2 to 2 leaves the random value no choice, and
    // pure red packs to 255.
    for (
        const Case& one : {
            Case{R"({"type": "CustomVectorAsUV"})", 0, 1, {0, 0, 0, 0}},
            Case{R"({"type": "CustomVectorAsUV", "uvChannel": "UV2", "overwriteY": true, "x": 7, "y": 3})",
                 1,
                 2,
                 {0, 3, 0, 0}},
            Case{R"({"type": "BlurParametersAsUV1", "weight": 1, "blurRadius": 4})", 3, 1, {1, 0, 4, 0}},
            Case{R"({"type": "NormalizedPositionInRectAsUV1"})", 0, 1, {0, 0, 0, 0}},
            Case{R"({"type": "NormalizedPositionInRectAsUV1"})", 2, 1, {0, 0, 1, 1}},
            Case{R"({"type": "SpriteSizeAsUV"})", 0, 1, {0, 0, 64, 64}},
            Case{R"({"type": "RandomValueAsUV1", "range": [2, 2]})", 0, 1, {2, 2, 0, 0}},
            Case{
                R"({"type": "HueSaturationBrightnessAsUV2", "saturation": -1, "brightnessColor": "#FF0000"})",
                0,
                3,
                {0, -1, 0, 255}},
        }) {
        EXPECT_EQ(stage.Mesh(picture + one.effect).vertices.at(one.corner).uv[one.set], one.expected)
            << one.effect;
    }
    UiMesh leaning =
        stage.Mesh(picture + R"({"type": "ShearRect", "horizontalShear": 10, "verticalShear": 20})");
    // The upper right corner starts at (100, 50). Its x gains 10% of 50 and becomes 105, then its
    // y gains 20% of that new x, 21. Taken from the old x it would end at 70.
    EXPECT_EQ(leaning.vertices[2].position, Vector2(105, 71)) << "upward from where it leans to";

    UiMesh field = stage.Mesh(R"({"type": "SDFImage", "outlineWidth": 0.2, "outlineColor": "#FFFFFF"})");
    // Without useOutline the given width of 0.2 is replaced by -1, while the white still goes out
    // packed. In the next mesh the width comes through.
    EXPECT_EQ(field.vertices[3].uv[1], Vector4(0, 0.001f, -1, 16777215)) << "no outline";
    field = stage.Mesh(R"({"type": "SDFImage", "useOutline": true, "outlineWidth": 0.2, "fadeOut": 0.5})");
    EXPECT_EQ(field.vertices[3].uv[1], Vector4(0, 0.001f, 0.2f, 0));
    EXPECT_EQ(field.vertices[0].uv[2], Vector4(0, 0.5f, 1, 1));
}

TEST(MeshEffects, ToneFadesInRealTime) {
    EffectStage stage;
    SceneObject* object = SceneObject::Create("key", &stage.canvas->GetTransform());
    object->Add<Picture>();
    auto* tone = object->Add<HueSaturationBrightnessAsUV2>();
    // Adding the effect must have given the picture its material. An assertion, because the next
    // line reads through the pointer.
    ASSERT_TRUE(object->Get<Picture>()->GetMaterial());
    EXPECT_EQ(object->Get<Picture>()->GetMaterial()->name, "UI-HueSaturationBrightness");
    // Game time stands still from here, so whatever moves below runs on real time.
    Time::SetScale(0);
    tone->FadeSaturationTo(-1, 0.5f);
    tone->FadeBrightnessTo(0.4f, {1, 0, 0, 1}, 0);
    stage.Run(0.25f);
    // Half of the 0.5 s has gone, so the fade must be well under way but not done. The brightness
    // was given no duration and is already at its goal.
    EXPECT_LT(tone->Saturation(), -0.4f);
    EXPECT_GT(tone->Saturation(), -1);
    EXPECT_EQ(tone->Brightness(), 0.4f);
    // One second in all, twice the length of the fade: it must stop at exactly -1 and not run past
    // it.
    for (int i = 0; i < 3; i++) stage.Run(0.25f);
    EXPECT_EQ(tone->Saturation(), -1);
}

}  // namespace keepfront
