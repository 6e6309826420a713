/*
 * Looks characters up in the database, fills in what their entries leave out, and builds
 * unregistered ones for display. Complete() derives the death sound from the labels, and text keys
 * and icon from the character's name. The default upgrade then borrows those results, so it has to
 * come last. DataValidation() only logs, and does not stop a character without effects from being
 * used.
 */
#include "game/data/fighters/CharacterData.h"

#include "engine/core/Log.h"

namespace keepfront {

const CharacterData& CharacterData::ResourceLoadEnemy(const std::string& id) {
    return Database::Get<CharacterData>(id);
}

void CharacterData::DataValidation(const CharacterData& data) {
    if (data.defaultUpgrade.effects.empty()) Log::Error("DefaultUpgrade undefined in {}", data.name);
}

// The caller owns the result. Complete() is not run on it, so nothing is derived from its name,
// and health, speed and the like keep their defaults.
std::unique_ptr<CharacterData> CharacterData::NewCharacterDataForUI(std::string icon, LocalizedString name,
                                                                    LocalizedString description,
                                                                    std::vector<WeaponSlotData> weaponSlots) {
    auto shown = std::make_unique<CharacterData>();
    shown->characterIcon = std::move(icon);
    shown->characterNameLocString = std::move(name);
    shown->characterDescriptionLocString = std::move(description);
    shown->weaponSlots = std::move(weaponSlots);
    return shown;
}

bool CharacterData::HasPackTactics() const {
    return std::ranges::any_of(defaultUpgrade.effects, [](auto& effect) {
        // ScaleEffect() is asked for only once IsScaleEffect() has agreed.
        return effect->IsScaleEffect() && effect->ScaleEffect()->scaleType == ScaleType::ByDistinctPathFromHQ;
    });
}

// The order of the table decides, not that of the labels: with FoeTier3 and FoeTier1 together,
// FoeTier1 is met first and gives "EnemyDeath2". Without a tier the result is empty.
static std::string DeathSoundOf(const std::vector<EntityLabel>& labels) {
    static const std::pair<EntityLabel, const char*> sounds[] = {
        {EntityLabel::FoeTier0, "EnemyDeath1"},      {EntityLabel::FoeTier1, "EnemyDeath2"},
        {EntityLabel::FoeTier2, "EnemyDeath3"},      {EntityLabel::FoeTier3, "EnemyDeath4"},
        {EntityLabel::FoeTier4, "EnemyDeath4"},      {EntityLabel::FoeTier5, "EnemyDeath5"},
        {EntityLabel::FoeTier6, "Torrest_death_SFX"}};
    for (auto [label, sound] : sounds) {
        if (std::ranges::count(labels, label)) return sound;
    }
    return {};
}

void CharacterData::Complete(const JsonReader& entry) {
    if (isEnemy && speed <= 0) entry.Mistake("speed: expected more than 0");
    if (deathSoundId.empty()) deathSoundId = DeathSoundOf(labels);
    const std::string table = "Characters." + name;
    characterNameLocString.SetDefault(table + ".name");
    characterDescriptionLocString.SetDefault(table + ".description");
    if (isEnemy) characterHintLocString.SetDefault(table + ".hint");
    if (characterIcon.empty()) characterIcon = name;
    if (defaultUpgrade.effects.empty()) return;
    defaultUpgrade.title.SetDefault(characterNameLocString.key);
    defaultUpgrade.description.SetDefault(characterDescriptionLocString.key);
    // Needs characterIcon to be settled above: a character F01 that names no icon at all gets
    // "F01" here as well.
    if (defaultUpgrade.iconSprite.empty()) defaultUpgrade.iconSprite = characterIcon;
}

}  // namespace keepfront
