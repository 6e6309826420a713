/*
 * Checks three ways in which values reach an effect or a material: an event with attributes, a
 * buffer of positions that outlives the event, and typed shader values. The first test goes the
 * whole way from a character's slot through Play to the event, then moves and destroys the slot to
 * see how the buffer follows. The other two use the buffer and the shader property alone, with a
 * plain Properties to write into.
 */
#include "dormant/effects/CharacterVisualEffect.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

TEST(VisualEffectEvent, TellsAnEffectWhereAndWithWhom) {
    Stage stage;
    CharacterEntity& character = *stage.Add<CharacterEntity>();
    Slot& muzzle = *stage.Add<Slot>([](Slot& one) { one.id = "Muzzle"; });
    muzzle.GetTransform().SetPosition({1, 2, 3});
    character.GetObject().Add<SlotCollection>([&](SlotCollection& all) { all.slots = {&muzzle}; });
    VisualEffect& effect = *stage.Add<VisualEffect>();
    std::string heard;
    Properties told;
    // Both copies are overwritten by each event, so the checks on them speak of the latest Play.
    effect.OnEvent.Add([&](const std::string& name, const Properties& attributes) {
        heard = name;
        told = attributes;
    });
    auto& spark = *character.GetObject().Add<CharacterVisualEffect>([&](CharacterVisualEffect& one) {
        one.characterEntity = &character;
        one.spawnVisualEffectEvent = {.eventName = "Spark", .requirePersistentDestination = true};
        one.slot = "Muzzle";
        one.visualEffect = &effect;
    });
    spark.Play();
    EXPECT_EQ(heard, "Spark");
    EXPECT_FALSE(told.Has("spawnCount")) << "the effect decides";
    EXPECT_EQ(told.GetVector("DestinationPosition"), Vector4(1, 2, 3, 0));
    EXPECT_EQ(told.GetFloat("Speed"), 1);

    spark.Play();
    // The first Play took index 0 of the buffer, so the second gets 1, and the checks below look
    // at that element.
    EXPECT_EQ(told.GetInt("DestinationPositionBufferIndex"), 1);
    muzzle.GetTransform().SetPosition({4, 5, 6});
    stage.Frames(1);
    EXPECT_EQ(effect.properties.GetVectors("DestinationPositionBuffer")[1], Vector4(4, 5, 6, 0)) << "follows";
    // The element of a destroyed slot goes to zero and doesn't keep the last position, (4, 5, 6).
    DestroyNow(&muzzle.GetObject());
    stage.Frames(1);
    EXPECT_EQ(effect.properties.GetVectors("DestinationPositionBuffer")[1], Vector4(0));
    // No slot has this id, so the position is left out altogether instead of being sent as zero.
    spark.slot = "Nowhere";
    spark.Play();
    EXPECT_FALSE(told.Has("DestinationPosition"));
}

TEST(PersistentPositionBuffer, ReplacesTheOldestAndForgetsInTime) {
    Stage stage;
    Properties effect;
    auto& buffer = *stage.Add<PersistentPositionBuffer>();
    buffer.Initialize("Places", effect);
    SceneObject& one = *SceneObject::Create("One");
    for (size_t i = 0; i < PersistentPositionBuffer::Capacity; i++)
        EXPECT_EQ(buffer.InsertElement(one, 1), i);
    // The buffer is full, so the new element takes the place of the oldest, at index 0. With its 3
    // seconds it alone outlasts the Run(2) below; the others were given 1.
    EXPECT_EQ(buffer.InsertElement(one, 3), 0u);
    buffer.RemoveElement(1);
    EXPECT_EQ(buffer.ActiveElementCount(), PersistentPositionBuffer::Capacity - 1);
    stage.Run(2);
    EXPECT_EQ(buffer.ActiveElementCount(), 1u);
}

TEST(ShaderProperty, WritesEachTypeInItsWay) {
    Properties values;
    // Reads every value back as a vector under one name, which shows how narrower types are filled
    // up with zeros.
    auto written = [&](ShaderValue value) {
        ShaderProperty property{TypeOf(value), "_Value"};
        property.SetProperty(values, value);
        return values.GetVector("_Value");
    };
    EXPECT_EQ(written(true), Vector4(1, 0, 0, 0));
    EXPECT_EQ(written(Vector2(1, 2)), Vector4(1, 2, 0, 0));
    EXPECT_EQ(written(Color{1, 2, 3, 4}), Vector4(1, 2, 3, 4));
    // An integer is read with GetInt, so the vector that the helper returns is ignored here.
    written(uint32_t{7});
    EXPECT_EQ(values.GetInt("_Value"), 7);
    EXPECT_EQ(TypeOf(Vector3(1)), ShaderPropertyType::Vector3);
    Material material;
    ShaderProperty{.name = "_WET"}.SetKeyword(material, true);
    EXPECT_TRUE(material.IsKeywordEnabled("_WET"));
}

}  // namespace
}  // namespace keepfront
