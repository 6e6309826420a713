/*
 * Tries a set of unrelated helpers, each in a test of its own: number codes and formats, walks
 * over the scene tree, angles, asset loading, curves, component lookup, collisions and camera
 * rays. Expected values are largely written out, so a changed rule shows as a changed number.
 * Tests that need a scene make a stage first and let frames run where an effect takes time.
 */
#include "dormant/util/AssemblyHelper.h"
#include "dormant/util/CameraUtils.h"
#include "dormant/util/CollisionHandler.h"
#include "dormant/util/ValueExtensions.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "framework/util/ActionExtensions.h"
#include "framework/util/AssetAddressUtils.h"
#include "framework/util/ComponentUtils.h"
#include "framework/util/CurveUtil.h"
#include "framework/util/CustomTextNumberConverter.h"
#include "framework/util/FormatNumber.h"
#include "framework/util/TransformExtensions.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

TEST(CustomTextNumberConverter, WritesAndReadsSixCharacters) {
    using Code = CustomTextNumberConverter;
    // Six digits to the base 35, highest first, with A to Z for 0 to 25 and 1 to 9 for 26 to 34.
    // So 34 is the last single digit, 35 carries over to "BA", and 35^6 - 1 = 1838265624 is the
    // greatest value that fits.
    const std::pair<int32_t, const char*> codes[] = {
        {0, "AAAAAA"},         {1, "AAAAAB"},          {34, "AAAAA9"},         {35, "AAAABA"},
        {123456789, "CMJQB4"}, {1838265624, "999999"}, {1364100037, "Z9A1B2"},
    };
    for (auto& [value, text] : codes) {
        EXPECT_EQ(Code::EncodeIntToString(value), text);
        EXPECT_EQ(Code::DecodeStringToInt(text), value);
    }
    // The first is too short, the second has a small letter and the third a 0, which isn't among
    // the digits.
    for (const char* wrong : {"AAAAA", "aAAAAA", "AAAA0A"})
        EXPECT_THROW(Code::DecodeStringToInt(wrong), std::invalid_argument) << wrong;
    EXPECT_THROW(Code::EncodeIntToString(-1), std::invalid_argument);
    EXPECT_EQ(Code::FormatValue(-1), 1);
    // The magnitude of INT32_MIN doesn't fit an int32_t, so it has to be taken in a wider type:
    // 2147483648 - 1838265625 = 309218023.
    EXPECT_EQ(Code::FormatValue(INT32_MIN), 309218023);
    EXPECT_EQ(Code::FormatValue(1838265625), 0);
}

TEST(FormatNumber, ShortensFromTheLimitOnAndGroupsByLanguage) {
    EXPECT_EQ(FormatNumber::FormatIntByK(99999, 100000), "99999");
    // Whole numbers lose their rest, 100999 to 100K, while the float version rounds, 123600 to
    // 124K. A small negative rounds to 0 without a minus sign.
    EXPECT_EQ(FormatNumber::FormatIntByK(100999, 100000), "100K");
    EXPECT_EQ(FormatNumber::FormatLongByK(-5, 100000), "-5");
    EXPECT_EQ(FormatNumber::FormatFloatByK(123600, 100000), "124K");
    EXPECT_EQ(FormatNumber::FormatFloatByK(-0.2f, 100000), "0");

    auto write = [](float number, const char* code, bool decimals = false) {
        return FormatNumber::FormatLongNumber(number, Culture::Of(code), decimals);
    };
    // These numbers are exact as floats, so no digit is lost before they are formatted.
    EXPECT_EQ(write(1234567, "en"), "1,234,567");
    EXPECT_EQ(write(-999, "en"), "\u2212999");
    EXPECT_EQ(write(-1000.5f, "de", true), "\u22121.000,50");
    EXPECT_EQ(write(1000, "FRP"), "1\u202F000");
}

TEST(SceneObjectExtensions, WalkTheTree) {
    Stage stage;
    SceneObject* root = SceneObject::Create("root");
    SceneObject* arm = SceneObject::Create("arm", &root->transform);
    SceneObject* hand = SceneObject::Create("hand", &arm->transform);
    SceneObject::Create("arm", &root->transform);

    EXPECT_EQ(GetNameRecursively(*hand), "root.arm.hand");
    EXPECT_EQ(HierarchyToString(hand->transform), "root.arm.hand.");
    EXPECT_EQ(ComponentUtils::GetSceneObjectFullname(nullptr), "");
    // Only direct children are looked through, so the hand below the arm isn't found.
    EXPECT_EQ(FindChildByName(root->transform, "hand"), nullptr);
    EXPECT_EQ(FindChildrenByName(root->transform, "arm").size(), 2u);

    SetLayerRecursively(*root, 5);
    arm->layer = 2;
    SetLayerRecursively(*root, 7, 0);
    SetLayerRecursively(*root, 8, 2);
    // The arm keeps its 2 through both calls with a third number, yet the hand below it is still
    // reached: the walk goes on beneath what it leaves alone.
    EXPECT_EQ((std::array{root->layer, arm->layer, hand->layer}), (std::array{8, 2, 8}));

    root->transform.SetLocalScale(Vector3(2));
    root->transform.SetPosition({10, 0, 0});
    // Position and size are both scaled by 2, and the position is then moved by 10: 10 + 2 * 1 =
    // 12.
    EXPECT_EQ(TransformRect(root->transform, {1, 1, 2, 3}), (Rect{12, 2, 4, 6}));

    Ref<SceneObject> reference = hand;
    ComponentUtils::DestroySceneObject(reference);
    EXPECT_FALSE(reference);
    stage.Frames(1);
    EXPECT_EQ(arm->transform.ChildCount(), 0u);
}

TEST(ValueExtensions, TurnAndTrim) {
    const std::pair<Vector3, Vector3> directions[] = {
        {{1, 0, 0}, {0, 90, 0}}, {{0, 1, 1}, {-45, 0, 0}}, {{-1, 0, 0}, {0, -90, 0}}};
    // Looking up is a negative pitch, looking towards positive x a positive yaw.
    for (auto& [direction, angles] : directions)
        EXPECT_LT(glm::distance(YawPitchFromForward(direction), angles), 1e-3f);
    EXPECT_EQ(PerpendicularCW({1, 2}), Vector2(2, -1));
    EXPECT_EQ(TrimMilliseconds(DateTime::Parse("2026-03-04T05:06:07.89Z")).Text(), "2026-03-04T05:06:07Z");

    int calls = 0;
    std::function<void(int)> none, count = [&](int by) { calls += by; };
    Event<int> event;
    SafeInvoke(none, 1);
    SafeInvoke(count, 2);
    SafeInvoke(event, 1);
    EXPECT_EQ(calls, 2);
}

struct Chart : Asset {
    static std::unique_ptr<Chart> LoadAsset(const std::string& path) {
        return path == "sea" ? std::make_unique<Chart>() : nullptr;
    }
};

TEST(AssetAddressUtils, RemembersForWhomItLoads) {
    Stage stage;
    SceneObject *captain = SceneObject::Create("captain"), *mate = SceneObject::Create("mate");
    std::vector<Chart*> charts;
    auto take = [&](Chart* chart) { charts.push_back(chart); };
    AssetAddressUtils::Load<Chart>(captain, "sea", take);
    AssetAddressUtils::Load<Chart>(captain, "sea", take);
    AssetAddressUtils::Load<Chart>(captain, "moon", take);
    ASSERT_EQ(charts.size(), 3u);
    // A path that can't be loaded still gets an answer, a null one, so callers have to check it.
    EXPECT_TRUE(charts[0] && charts[0] == charts[1] && !charts[2]);
    EXPECT_EQ(Assets::OpenCount(), 2);
    AssetAddressUtils::Release(captain);
    AssetAddressUtils::Release(captain);
    EXPECT_EQ(Assets::OpenCount(), 0);

    AssetAddressUtils::Load<Chart>(captain, "sea", take, 2);
    AssetAddressUtils::Load<Chart>(mate, "sea", take, 2);
    stage.Run(1.9f);
    EXPECT_EQ(charts.size(), 3u);
    DestroyNow(mate);
    stage.Run(0.2f);
    // Both loads were due after 2 seconds. The mate was destroyed at 1.9, so by 2.1 only the
    // captain's answer has been added: 3 + 1.
    EXPECT_EQ(charts.size(), 4u) << "who is gone gets no answer";
    EXPECT_EQ(Assets::OpenCount(), 1) << "and holds nothing";
    EXPECT_TRUE(stage.errors.empty());
    AssetAddressUtils::Load<Chart>(captain, "", take);
    EXPECT_TRUE(stage.errors.at(0).ends_with("load a Chart for SceneObject but path is null or empty"));
}

TEST(MeshCombiner, CarriesItsSettings) {
    Stage stage;
    auto yard = Template::FromText(R"({"MeshRenderer": {}, "MeshCombiner": {
        "meshesToCombine": ["."], "parentMeshContainer": ".", "setGeneratedAsStatic": true,
        "meshesWithSharedLightmapAndMaterials": {"0": {"Stone": ["."]}}}})",
                                   "yard.json");
    EXPECT_EQ(yard->Check(), std::vector<std::string>());
}

TEST(CurveUtil, RunsFromEndToEnd) {
    // The points lie evenly on a line, so the speed is 3 throughout and both numbers of segments
    // give the exact length. The tangent isn't normalised.
    Vector3 a(0), b(1, 0, 0), c(2, 0, 0), d(3, 0, 0);
    EXPECT_EQ(CurveUtil::CubicBezier(0, a, b, c, d), a);
    EXPECT_EQ(CurveUtil::CubicBezier(1, a, b, c, d), d);
    EXPECT_EQ(CurveUtil::GetTangent(0, a, b, c, d), Vector3(3, 0, 0));
    for (int segments : {1, 5}) EXPECT_FLOAT_EQ(CurveUtil::ApproximateBezierLength(segments, a, b, c, d), 3);
    EXPECT_EQ(CurveUtil::ApproximateBezierLength(0, a, b, c, d), 0);
}

TEST(AssemblyHelper, FindsComponentsByName) {
    Stage stage;
    using Helper = AssemblyHelper;
    const ComponentType* box = Helper::GetTypeFromAnyAssembly("BoxCollider");
    EXPECT_EQ(box, &TypeOf<BoxCollider>());
    EXPECT_EQ(Helper::GetTypeFromAnyAssembly<Collider>("BoxCollider"), box);
    EXPECT_EQ(Helper::GetTypeFromAnyAssembly<Camera>("BoxCollider"), nullptr);
    EXPECT_EQ(Helper::GetTypeMatchingAnyAssembly<Collider>("", "Collider"), box);
    EXPECT_EQ(Helper::GetTypeMatchingAnyAssembly("Sphere", "Box"), nullptr);
    // This count is exact, so another component with Sphere in its name would change it. The
    // colliders below are asked for as a subset, so new ones don't matter there.
    EXPECT_EQ(Helper::GetAllTypesMatchingAnyAssembly("Sphere").size(), 1u);
    EXPECT_THAT(Helper::GetAllTypesMatchingAnyAssembly<Collider>(),
                testing::IsSupersetOf({box, &TypeOf<SphereCollider>()}));
    EXPECT_TRUE(stage.errors.empty());
}

TEST(CollisionHandler, TellsWhatTouchesItsBodies) {
    Stage stage;
    auto* wall = stage.Add<CollisionHandler>();
    wall->GetObject().Add<BoxCollider>();
    // The ball meets two colliders of the same object but must be told once, so three frames give
    // one enter and two stays.
    wall->GetObject().Add<SphereCollider>();
    auto* ball = stage.Add<SphereCollider>();
    std::string told;
    wall->CollisionEnter += [&](Collider* who) { told += who == ball ? "in " : "? "; };
    wall->CollisionStay += [&](Collider*) { told += "."; };
    wall->CollisionExit += [&](Collider*) { told += " out"; };
    stage.Frames(3);
    ball->GetTransform().SetPosition({5, 0, 0});
    stage.Frames(2);
    EXPECT_EQ(told, "in .. out");
}

TEST(CameraUtils, LeadsFromTheScreenToTheWorldAndBack) {
    Stage stage;
    Camera* camera = stage.Add<Camera>();
    camera->GetTransform().SetPosition({5, 10, 5});
    camera->GetTransform().LookAt({5, 0, 6});
    Vector2 screen = camera->WorldToScreen({7, 2, 8});
    // The ray is cut with the plane at height 2, and the height is then dropped from the result.
    // Cut at height 0, it would run on to 7.5, 0, 8.75.
    EXPECT_LT(glm::distance(CameraUtils::ScreenToGround(screen, nullptr, 2), Vector3(7, 0, 8)), 1e-3f);

    SceneObject* box = SceneObject::Create("box");
    box->transform.SetPosition({7, 2, 8});
    box->Add<BoxCollider>();
    EXPECT_EQ(CameraUtils::RaycastFromInput(screen, *camera), box->Get<BoxCollider>());
    EXPECT_EQ(CameraUtils::RaycastAllFromInput(CameraUtils::ScreenCenter(), nullptr).size(), 0u);
    EXPECT_TRUE(ToScreenSpace({{7, 2, 8}, Vector3(0.5f)}, *camera).Contains(screen));

    auto* rig = camera->GetObject().Add<OrbitRig>();
    Vector3 seen = WorldToScreenPoint(*rig, {7, 2, 8});
    EXPECT_NEAR(seen.x, screen.x, 0.1f);
    // The camera counts y from the bottom and the rig's version from the top; twice the centre is
    // the full height.
    EXPECT_NEAR(seen.y, CameraUtils::ScreenCenter().y * 2 - screen.y, 0.1f) << "from the top";
    EXPECT_TRUE(seen.z > 0 && seen.z < 1);

    CameraUtils::RenderAsBillboard(*box, Vector3(0.1f), camera);
    EXPECT_LT(glm::distance(box->transform.Forward(), camera->GetTransform().Forward()), 1e-4f);
    MeshData wide;
    wide.bounds = {Vector3(0), Vector3(1)};
    SceneObject* house = SceneObject::Create("house");
    SceneObject* roof = SceneObject::Create("roof", &house->transform);
    EXPECT_EQ(FindBounds(*house), Bounds());
    roof->transform.SetPosition({0, 4, 0});
    roof->Add<MeshRenderer>()->SetOwnMesh(wide);
    EXPECT_EQ(FindBounds(*house).Max(), Vector3(1, 5, 1));
    // The roof alone reaches from 3 to 5. The lower 0 comes from the house's own position, which
    // is included.
    EXPECT_EQ(FindBounds(*house).Min(), Vector3(-1, 0, -1));
}

}  // namespace
}  // namespace keepfront
