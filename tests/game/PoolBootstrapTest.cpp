/*
 * Builds a scene from JSON in which a PoolBootstrap component lists pools for bullets, areas,
 * allies and enemies, runs one frame and counts the objects made under the "Pools" child.
 */
#include "engine/scene/Template.h"
#include "framework/pool/PoolManager.h"
#include "game/data/ids/AllyCharactersType.h"
#include "game/entities/PoolBootstrap.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

struct Target : Component, IPoolable {
    void Init(AbstractPool&) override {}
    void Allocate() override {}
    void Deallocate() override {}
    void Destroy() override {}
    void Recycle() override {}
};
COMPONENT(Target)

TEST(PoolBootstrap, FillsThePoolsThatDesignersList) {
    Stage stage;
    // The asset goes in first, since the scene's entries refer to it by the address "target".
    Assets::Put("target", Template::FromText(R"({"components": [{"type": "Target"}]})", "target.json"));
    auto scene =
        Template::FromText(R"({"components": [{"type": "PoolBootstrap", "pooledEntitiesContainer": "Pools",
            "bulletsData": [{"ids": ["C2Mine", "T8Bomb"], "data": {"Amount": 3, "TemplateAddress": "target"}}],
            "aoesData": [{"data": {"Amount": 1, "TemplateAddress": "target"}},
                         {"ids": ["SimpleAoE"], "data": {"Amount": 5, "TemplateAddress": "target"}}],
            "alliesData": [{"data": {"Amount": 1, "TemplateAddress": "target"}}],
            "enemiesData": [{"ids": ["F01"], "data": {"Amount": 2, "TemplateAddress": "target"}}]}],
        "children": [{"name": "Pools"}]})",
                           "pools.json");
    SceneObject* made = scene->Instantiate();
    stage.Frames(1);
    // The entries with ids give 2 x 3 bullets, 5 areas and 2 enemies, which is 13. The other terms
    // come from the two entries without ids, where the allies give one object for each key.
    EXPECT_EQ(made->transform.Child(0)->ChildCount(), 13 + AllyCharactersType::Keys.size() + 2);
    EXPECT_EQ(stage.errors, std::vector<std::string>());
    EXPECT_EQ(static_cast<int>(BulletPoolDataId::MediumMortarB3Bomb), 35);
}

}  // namespace
}  // namespace keepfront
