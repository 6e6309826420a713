/*
 * Finds out which characters a building sends into the fight and shows a row for each with the
 * damage done. AlliesOf gathers the types from the default upgrade, the purchased upgrades and,
 * for a headquarters, from its hero, faction and own allies; the ordered set drops repeats.
 * UpdateAllySection then fills rows in the set's order, reusing those it made before. Some types
 * keep their damage or their card under another name, and DamageOf and the row setup translate
 * between them.
 */
#include "ui/hud/panel/AlliesSection.h"

#include "engine/core/Colors.h"
#include "engine/ui/Plate.h"
#include "engine/ui/RectTransform.h"
#include "game/Services.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/HeroData.h"
#include "game/data/player/SkillData.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/GameRoundService.h"

namespace keepfront {

COMPONENT(AlliesSection)

// Somebody else fights in the name of these.
constexpr const char *Helipad = "F301", *AssaultTeam = "F301A", *Helicopter = "F3V_AssaultKopter",
                     *Soldiers = "F3T_AssautTeam", *Lamp = "F1H10CB01", *LampBearer = "F1H10",
                     *Tank = "F2V_Tank";

// -- who they are ------------------------------------------------------------------------

static void AddSent(const GameEffectList& effects, OrderedSet<std::string>& types) {
    for (const auto& effect : effects) {
        for (const CharacterEffectData& sent : effect->characterEffects) {
            if (!sent.characterType.empty()) types.Add(sent.characterType);
        }
    }
}

static void AddOfHeadquarters(HQEntity& hq, OrderedSet<std::string>& types) {
    const GameRoundService& round = Services::GameRoundService();
    const HeroData& hero = HeroData::ResourceLoad(round.currentHeroType);
    for (const std::string& type : hq.AllyTypes()) types.Add(type);
    if (round.currentFactionType == "Faction1" && hero.name == LampBearer) types.Add(Lamp);
    if (round.currentFactionType == "Faction2") {
        for (const auto& skill : FactionData::ResourceLoad("Faction2")->startingSkills)
            AddSent(skill->effects, types);
    }
    for (const auto& skill : hero.startingSkills) AddSent(skill->effects, types);
}

// Works from the building and the current round without touching a section, so it can be asked
// before any row exists.
OrderedSet<std::string> AlliesSection::AlliesOf(BuildingEntity& building) {
    OrderedSet<std::string> types;
    if (auto* hq = dynamic_cast<HQEntity*>(&building)) AddOfHeadquarters(*hq, types);
    AddSent(building.data->defaultUpgrade.effects, types);
    for (const BuildingUpgradeLevelData& level : building.upgrades) {
        for (const auto* item : {level.upgradeA.get(), level.upgradeB.get()}) {
            // Either upgrade of a level may be absent, and one that isn't bought adds nobody.
            if (item && item->IsPurchased()) AddSent(item->effects, types);
        }
    }
    // These two are added by name, whatever the pad's effects list.
    if (building.buildingType == Helipad) {
        types.Add(Helicopter);
        types.Add(Soldiers);
    }
    if (building.IsChildLiveStatPresent(Tank)) types.Add(Tank);
    return types;
}

// -- what they have done -----------------------------------------------------------------

// A helicopter strikes with the weapons of its pad.
static LiveStat DamageOfWeapons(BuildingEntity& building) {
    LiveStat sum;
    OrderedSet<std::string> seen;
    for (const Ref<WeaponSlot>& slot : building.weaponSlots) {
        const std::string& weapon = slot->weapon->GetEntityType();
        // A disabled weapon is skipped before its type is marked, so an enabled one of the same
        // type still counts. The figure is looked up by type: two slots of one type with 100
        // damage on record add 100, not 200.
        if (!slot->weapon->enable || !seen.Add(weapon)) continue;
        const LiveStat& one = building.GetChildLiveStat(weapon, LiveStatType::DamageDone);
        sum.valueThisGame += one.valueThisGame;
        sum.valueThisWave += one.valueThisWave;
    }
    return sum;
}

static LiveStat DamageOf(BuildingEntity& building, const std::string& type) {
    if (type == Helicopter) return DamageOfWeapons(building);
    const std::string& child = type == Soldiers ? AssaultTeam : type;
    return building.IsChildLiveStatPresent(child) ? building.GetChildLiveStat(child, LiveStatType::DamageDone)
                                                  : LiveStat();
}

void AlliesSection::UpdateAllySection(BuildingEntity& building) {
    OrderedSet<std::string> types = AlliesOf(building);
    GetObject().SetActive(!types.empty());
    // Rows are only ever added: going from 5 types to 2 keeps five rows and hides three. The loop
    // below relies on there being at least as many rows as types.
    while (allyUIs.size() < types.size()) {
        auto* made = row->Instantiate(&allyContainer->GetTransform())->Get<CharacterUI>();
        made->tooltipTrigger->differentAnchor = GetTransform().Parent()->object.Get<RectTransform>();
        allyUIs.emplace_back(made);
    }
    const std::string& faction =
        FactionData::ResourceLoad(Services::GameRoundService().currentFactionType)->palette;
    Color light = *NamedColor(faction + "-portrait"), dark = *NamedColor(faction + "-faction");
    auto type = types.begin();
    for (CharacterUI* one : allyUIs) {
        one->GetObject().SetActive(type != types.end());
        if (type == types.end()) continue;
        one->Get<Plate>()->SetFaceColors(light, dark);
        LiveStat damage = DamageOf(building, *type);
        // The damage was looked up under the lamp's own type; only the card uses its bearer.
        one->Initialize(*type == Lamp ? LampBearer : *type, 1, &damage, true, false);
        ++type;
    }
    // Measured after the rows are switched on or off, so the width fits those shown.
    window->preferredWidth = LayoutUtility::PreferredWidth(*allyContainer);
    LayoutRebuilder::MarkLayoutForRebuild(window->GetRectTransform());
}

}  // namespace keepfront
