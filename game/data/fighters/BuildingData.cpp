/*
 * Looks up buildings, picks their icons, draws their footprints, and completes each definition
 * from its content entry. Completion derives text keys, prices, icon and template from the
 * building's id and its upgrade levels, and reports what does not fit together. Upgrade options
 * inherit from their level before prices are checked, and the template is chosen before it is
 * loaded.
 */
#include "game/data/fighters/BuildingData.h"

#include "engine/render/Texture.h"
#include "engine/scene/Template.h"
#include "game/data/effects/EffectTexts.h"
#include "game/data/ids/FactionsType.h"
#include "game/data/ids/HQsType.h"
#include "game/data/ids/NeutralsType.h"

namespace keepfront {

const BuildingData& BuildingData::ResourceLoadRegular(const std::string& id) {
    return Database::Get<BuildingData>(id);
}

// The position of the faction among the keys selects the icon. An unknown faction, or one beyond
// the end of the list, gets the first icon, so a single icon serves all.
std::string BuildingData::GetBuildingIcon(const std::string& factionType) const {
    if (buildingIcons.empty()) return {};
    auto faction = std::ranges::find(FactionsType::Keys, factionType);
    size_t index = faction == FactionsType::Keys.end() ? 0 : faction - FactionsType::Keys.begin();
    return buildingIcons[index < buildingIcons.size() ? index : 0];
}

std::unique_ptr<Texture> BuildingData::GetBuildingShapeTexture() const {
    // Two more than the footprint each way leaves the free border.
    Image shape(sizeWidth + 2, sizeHeight + 2);
    for (int cell = 0; cell < sizeWidth * sizeHeight; cell++) {
        if (!tilePositions.empty() && !tilePositions.at(cell)) continue;
        // Columns run from right to left: at width 3, cell 0 lands on x 3, cell 2 on x 1, and cell
        // 3 starts the next row at x 3, y 2.
        int x = sizeWidth - cell % sizeWidth, y = 1 + cell / sizeWidth;
        std::fill_n(&shape.pixels[4 * (x + y * shape.width)], 4, uint8_t{255});
    }
    auto texture = std::make_unique<Texture>(std::move(shape));
    texture->smooth = false;
    return texture;
}

// Without effects there is nothing to derive, so the upgrade's texts stay as they are.
static void NameTexts(BuildingUpgradeData& upgrade, const std::string& table) {
    if (upgrade.effects.empty()) return;
    upgrade.titleLocString.SetDefault(table + ".title");
    upgrade.descriptionLocString.SetDefault(table + ".description");
    EffectTexts::MakeTitle(upgrade.titleLocString.key, upgrade.effects);
    EffectTexts::MakeDescription(upgrade.descriptionLocString.key, upgrade.effects);
}

// What a building can do from the start is said once: the panel tells it apart, a card together with the
// rest.
static void DescribeBuilding(BuildingData& building, const std::string& table) {
    const std::string description = table + ".description", power = table + ".power",
                      aside = table + ".aside";
    // Holds where the building has no power text; otherwise the key is replaced below.
    building.introductionLocString.key = description;
    const auto& written = Texts::All("en");
    const auto own = written.find(power);  // left empty where the description says it already
    // A written English power text decides by itself: filled, it is used, and empty, it suppresses
    // the part. Only where there is no entry does it depend on whether the effects can tell
    // themselves.
    if (own == written.end() ? EffectTexts::CanTell(building.defaultUpgrade.effects) : !own->second.empty()) {
        EffectTexts::MakeDescription(power, building.defaultUpgrade.effects);
        EffectTexts::MakeSum(building.introductionLocString.key = table + ".introduction",
                             {description, aside});
        EffectTexts::MakeSum(table + ".all", {description, power, aside});
        building.buildingDescriptionLocString.SetDefault(table + ".all");
        building.defaultUpgrade.titleLocString.SetDefault(table + ".name");
        building.defaultUpgrade.descriptionLocString.SetDefault(power);
    }
    building.buildingDescriptionLocString.SetDefault(description);
}

static void CompleteOption(const std::unique_ptr<BuildingUpgradeItemData>& option,
                           const BuildingUpgradeLevelData& level, const std::string& table) {
    if (!option) return;
    NameTexts(*option, table);
    // A cost of 0 means "as the level says", so an option cannot be made free while its level has
    // a price. The currency comes along only with the level's cost; an option with its own cost
    // keeps its own currency.
    if (option->cost != 0) return;
    option->cost = level.cost;
    option->costCurrencyType = level.costCurrencyType;
}

static bool HasNegativePrice(const BuildingUpgradeLevelData& level) {
    return std::ranges::any_of(std::array{level.upgradeA.get(), level.upgradeB.get()},
                               [](const auto* option) { return option && option->cost < 0; });
}

// The id alone decides, and whatever is neither neutral nor a headquarters counts as a tower.
static std::string TemplateOf(const std::string& id) {
    if (std::ranges::count(NeutralsType::Keys, id)) return "buildings/Neutral";
    if (std::ranges::count(HQsType::Keys, id)) return "buildings/Headquarters";
    return "buildings/Tower";
}

void BuildingData::Complete(const JsonReader& entry) {
    const std::string table = "Buildings." + name;
    buildingNameLocString.SetDefault(table + ".name");
    DescribeBuilding(*this, table);
    for (size_t i = 0; i < upgrades.size(); i++) {
        // Text keys count levels from 1, while the complaints below use the index from 0:
        // upgrades[0] has its texts under "1A" and "1B".
        CompleteOption(upgrades[i].upgradeA, upgrades[i], fmt::format("{}.{}A", table, i + 1));
        CompleteOption(upgrades[i].upgradeB, upgrades[i], fmt::format("{}.{}B", table, i + 1));
        // Checked after both options are completed, so a negative cost inherited from the level is
        // found too.
        if (HasNegativePrice(upgrades[i]))
            entry.Mistake(fmt::format("upgrades[{}].cost: expected 0 or more", i));
    }
    constexpr size_t Levels = 3;  // the panel shows so many, or none
    if (!upgrades.empty() && upgrades.size() != Levels)
        entry.Mistake(fmt::format("upgrades: expected {} levels, found {}", Levels, upgrades.size()));
    if (buildingIcons.empty()) buildingIcons = {name};
    // A template of its own changes only the looks: whether the building can be sold is still
    // judged by its id below.
    if (templateAddress.empty()) templateAddress = TemplateOf(name);
    // Adds to what the content says: a headquarters always has it, and others keep their written
    // value.
    countsDamageOfUnits |= std::ranges::count(HQsType::Keys, name) > 0;
    // Nobody has paid for a headquarters, or for what somebody left behind.
    if (TemplateOf(name) != "buildings/Tower") sellable = cancellable = false;
    UnlockableConditionData::Name(gameplayUnlockConditions, name);
    // The suffix keeps these unlocks apart from those of the building itself, which go by the bare
    // id.
    UnlockableConditionData::Name(advanceUpgradeUnlockConditions, name + std::string(ADVANCE_UPGRADE_SUFFIX));
    for (const UnlockableConditionData& one : advanceUpgradeUnlockConditions) {
        // Only conditions that count this same building get the shared sentence; the others keep
        // their texts.
        if (one.buildingType != name) continue;
        // The number is copied into the lambda, which therefore does not depend on the loop's
        // entry.
        Texts::Make(one.conditionDescriptionLocString.key, [count = one.targetValue] {
            return Formatted(Texts::Find("Unlocks.alike"), {fmt::to_string(count)});
        });
    }

    if (!Template::Load(templateAddress))
        entry.Mistake("templateAddress: there is no template '" + templateAddress + "'");
    // Widened before multiplying, so that the product is not reckoned in 32 bits. The footprint
    // drawing reads one entry per tile, so a shorter list would make its at() throw.
    size_t tiles = static_cast<size_t>(sizeWidth) * sizeHeight;
    if (!tilePositions.empty() && tilePositions.size() != tiles)
        entry.Mistake(fmt::format("expected {} tilePositions, found {}", tiles, tilePositions.size()));
}

}  // namespace keepfront
