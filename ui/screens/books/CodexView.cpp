/*
 * Fills the groups of the codex from the game's data and the player's progress, and explains the
 * chosen entry beside them. For each group a list of ids and states is built, ShowItems gives
 * every entry an item, and LetExplain ties the item's toggle to its page. Turning a toggle on
 * builds the page at that moment, lets the group's describe function complete it, and hands it
 * through Choose to the details. Items stay from one opening to the next, so a refresh must
 * replace their handlers and not add to them.
 */
#include "ui/screens/books/CodexView.h"

#include "engine/render/Renderer.h"
#include "game/Services.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/ids/NeutralsType.h"
#include "game/data/ids/TowersType.h"
#include "game/data/ids/WeaponsType.h"
#include "game/data/player/HeroData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/flow/UpdateHandler.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "ui/parts/cards/BuildingUI.h"
#include "ui/parts/cards/CharacterUI.h"
#include "ui/parts/cards/DoctrineUI.h"
#include "ui/parts/cards/GroupUI.h"
#include "ui/parts/cards/WeaponUI.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/screens/books/CodexDetails.h"
#include "ui/screens/selection/HeroPortrait.h"
#include "ui/toolkit/ContentPictures.h"
#include "ui/toolkit/Formatted.h"

namespace keepfront {

COMPONENT(CodexView)

using enum ProgressionState;

static UnlockablesService& Unlocks() { return Services::UnlockablesService(); }
static const ProgressSaveData& Progress() { return Services::ProgressDataService().ProgressSaveData(); }

// Gives Known or Unknown but never Locked, which comes from the unlock checks further down.
static ProgressionState Met(const std::vector<std::string>& seen, const std::string& id) {
    return std::ranges::count(seen, id) > 0 ? Known : Unknown;
}

// -- opening ----------------------------------------------------------------------------------

// One in a frame, so that nobody waits for them while he turns the pages.
static Routine TakePhotographs(std::vector<Picture*> all) {
    // The routine goes on over many frames, so it keeps its own list and tests each picture again
    // just before its turn.
    std::vector<Ref<Picture>> pictures(all.begin(), all.end());
    for (const Ref<Picture>& one : pictures) {
        // A frame is given up only after a Prepare that returns true; the other pictures are
        // passed over within the same frame.
        if (one && one->Prepare()) co_await NextFrame{};
    }
}

void CodexView::Initialize(ViewActionComplete onInitializationComplete) {
    // The window can be opened more than once, and without this each opening would add another
    // handler.
    scrollView->onValueChanged.RemoveAll(this);
    scrollView->onValueChanged.Add(this, [](const Vector2&) { TooltipView::OnHideTooltip()(); });
    // Makes the hero portraits, so it has to come before the first of them is turned on below.
    Initialize();
    scrollView->SetNormalizedPosition({0, 1});
    heroesGroupUI->OnClickFoldout();
    toggleGroup->SetAllTogglesOff(false);
    // Runs the handler from LetExplain, so the page beside the list has something to show from the
    // start. There must be at least one hero in the settings' order, since front() needs an
    // element.
    heroPortraits.front()->StyledToggle()->SetIsOn(true);
    // Opening again while the pictures are still being prepared doesn't start a second round.
    if (!photographs.IsRunning() && !Renderer::Current().IsSilent())
        photographs = Routines::Start(TakePhotographs(GetObject().GetAllInChildren<Picture>(true)));
    BasicWindow::Initialize(std::move(onInitializationComplete));
}

// Every step reads the progress anew, so this may be called again at any time to catch up with it.
// The total comes from the unlock service's own counts, not from the headers of the groups.
void CodexView::Initialize() {
    ShowHeroes();
    ShowFoes();
    ShowDoctrines();
    ShowBuildings();
    ShowWeapons();
    ShowGlobalProgress();
}

// Goes in a pair with OnDisable, which sets the flag to true whatever it was before.
void CodexView::OnEnable() { UpdateHandler::Instance()->EnableTooltipCanceling = false; }

void CodexView::OnDisable() {
    // At the end of the program it has gone before.
    if (UpdateHandler* handler = UpdateHandler::Instance()) handler->EnableTooltipCanceling = true;
    TooltipView::OnHideTooltip()();
}

void CodexView::ShowGlobalProgress() {
    int32_t percentage = PercentDone(Unlocks().GetKnownCodexCount(), Unlocks().GetTotalCodexCount());
    globalProgressLabel->SetKey("Effects.percent", {std::to_string(percentage)});
    constexpr float UnitsPerPercent = 10;
    // The bar grows by a fixed width for each percent: 45 percent make it 450 units wide, and 100
    // percent 1000.
    progressBarTransform->SetSizeWithCurrentAnchors(RectTransform::Axis::Horizontal,
                                                    static_cast<float>(percentage) * UnitsPerPercent);
}

// -- items ------------------------------------------------------------------------------------

template <class Item>
void CodexView::ShowItems(GroupUI& group, const Template& prefab, std::vector<Ref<Item>>& items,
                          const Entries& entries, void (*show)(Item&, const Entry&), Describe describe) {
    // The list of items only grows. With 5 items and 3 entries nothing is made and the last two
    // are hidden; with 3 items and 5 entries two more are made under the group's container.
    while (items.size() < entries.size())
        items.emplace_back(prefab.Instantiate(&group.Container()->GetTransform())->template Get<Item>());
    for (size_t i = 0; i < items.size(); i++) {
        bool isUsed = i < entries.size();
        items[i]->GetObject().SetActive(isUsed);
        // Must come before entries[i] is read, which would be out of range for a spare item.
        if (!isUsed) continue;
        show(*items[i], entries[i]);
        // Comes after show, so the callback that LetExplain puts into the trigger is the one that
        // stays.
        LetExplain(items[i]->GetObject(), entries[i], describe);
    }
    // Locked and Unknown both count as missing: of 10 entries with 6 Known, 3 Locked and 1 Unknown
    // the header gets 6 and 10.
    auto known = std::ranges::count(entries, Known, &Entry::state);
    group.InitializeHeader(static_cast<int32_t>(known), static_cast<int32_t>(entries.size()));
}

void CodexView::LetExplain(SceneObject& item, const Entry& entry, Describe describe) {
    // Both are used unchecked, so every item prefab needs a toggle and a tooltip trigger on its
    // root object.
    auto& toggle = *item.Get<keepfront::StyledToggle>();
    auto& trigger = *item.Get<UniversalTooltipTrigger>();
    toggle.SetGroup(toggleGroup);
    // On a refresh the same item may stand for another entry or state, so the handler with the old
    // one has to go.
    toggle.onValueChanged.RemoveAll(this);
    // The entry is captured by copy, because the list it comes from is a local of the Show method
    // and is gone when the player clicks. The toggle and the trigger are captured by reference and
    // live as long as the item.
    toggle.onValueChanged.Add(this, [=, this, &toggle, &trigger](bool isOn) {
        // When the choice moves on, the toggle that goes off is ignored and the page is left to
        // the one that goes on.
        if (!isOn) return;
        // Known gives a met page in colour, Locked a met one in grey, and Unknown an unmet one.
        // The texts are asked for at the click, so they are those of the item as it is then.
        CodexPage page{.texts = trigger.getTooltipData(),
                       .isMet = entry.state != Unknown,
                       .isGrey = entry.state == Locked};
        // Comes last, since the describe functions read isMet and isGrey, and may change what was
        // set above.
        describe(page, entry.id);
        Choose(toggle, page);
    });
    // The page stands beside the list, and nothing covers it.
    trigger.tooltipAlternateCallback = [](const TooltipData&) {};
}

void CodexView::Choose(keepfront::StyledToggle& item, const CodexPage& page) {
    // In a folded group the toggle group doesn't reach the one before.
    if (chosen && chosen != &item) chosen->SetIsOnWithoutNotify(false);
    // Set only after the earlier toggle was turned off, as this is the one record of which that
    // was. It is kept over a refresh, like the items themselves.
    chosen = &item;
    TooltipView::OnHideTooltip()();
    details->Show(page);
}

// -- heroes -----------------------------------------------------------------------------------

static void DescribeHero(CodexPage& page, const std::string& id) {
    const HeroData& hero = HeroData::ResourceLoad(id);
    page.picture = ContentPictures::FaceOf(hero);
    page.faction = &*hero.factionType;
    // Given to a locked hero's page too, whereas the list colours only the plates of unlocked
    // ones.
    page.colors = ContentPictures::GroundOf(*hero.factionType);
}

// Heroes are either Known or Locked: whether the player has met them plays no part. They stand in
// the order of the settings.
void CodexView::ShowHeroes() {
    Entries heroes;
    for (const auto& hero : GlobalSettingsData::Instance().heroesSettings.heroesOrder)
        heroes.push_back({hero, Unlocks().IsHeroUnlocked(hero) ? Known : Locked});
    auto show = [](HeroPortrait& item, const Entry& entry) {
        const HeroData& hero = HeroData::ResourceLoad(entry.id);
        item.Initialize(hero);
        if (entry.state == Known) {
            auto [top, bottom] = ContentPictures::GroundOf(*hero.factionType);
            item.plate->SetFaceColors(top, bottom);
        }
    };
    ShowItems<HeroPortrait>(*heroesGroupUI, *heroPortraitPrefab, heroPortraits, heroes, show, DescribeHero);
}

// -- foes -------------------------------------------------------------------------------------

static void DescribeFoe(CodexPage& page, const std::string& id) {
    page.picture = ContentPictures::Of(CharacterData::ResourceLoadEnemy(id));
    page.ground = page.isMet ? "foe" : "unmet";
    // Foes are never Locked, so LetExplain leaves this false; here it is the unmet ones that lose
    // their colours.
    page.isGrey = !page.isMet;
    page.greyLight = CharacterUI::UnmetLight;
}

void CodexView::ShowFoes() {
    Entries foes, finalFoes;
    for (const ThreatLevelData& threat : GlobalSettingsData::Instance().generalSettings.threatLevels) {
        // A foe may stand in both lists, but once in each. One that comes in three ordinary swarms
        // and in a final wave gets one entry here and one there, each at the place of its first
        // appearance.
        Entries& list = threat.IsFinalWave() ? finalFoes : foes;
        for (const EnemySwarmData& swarm : threat.enemySwarms) {
            if (std::ranges::count(list, std::string(swarm.characterId), &Entry::id) == 0)
                list.push_back({swarm.characterId, Met(Progress().SeenFoes, swarm.characterId)});
        }
    }
    auto show = [](CharacterUI& item, const Entry& entry) {
        item.Initialize(entry.id, 1, nullptr, true, true);
        item.SetCodexActive(entry.state == Known);
    };
    ShowItems<CharacterUI>(*foesGroupUI, *characterUIPrefab, foeUIs, foes, show, DescribeFoe);
    ShowItems<CharacterUI>(*finalWavesGroupUI, *finalWaveUIPrefab, finalWaveUIs, finalFoes, show,
                           DescribeFoe);
}

// -- doctrines --------------------------------------------------------------------------------

static void DescribeDoctrine(CodexPage& page, const std::string& id) {
    const SkillData& skill = SkillData::ResourceLoad(id);
    const ContentPictures::Medal& medal = ContentPictures::Of(skill);
    page.picture = medal.Icon();
    // The same colour twice makes an even plate. Locked and unmet doctrines keep the plate's own
    // colours.
    if (page.isMet && !page.isGrey) page.colors = {medal.color, medal.color};
    // Only a locked entry has conditions to tell of; an unmet one isn't waiting for an unlock.
    if (page.isGrey) page.texts.unlockText = UnlockProgress(id, skill.gameplayUnlockConditions);
}

void CodexView::ShowDoctrines() {
    Entries tiers[3], ofBuildings, expert;
    for (const SkillData* skill : Database::All<SkillData>()) {
        const std::string& id = skill->name;
        if (!skill->availableInBundles) continue;
        Entry entry{id, Met(Progress().SeenSkills, id)};
        // For a doctrine that can be unlocked, this replaces what was seen: one that was met in a
        // run but isn't unlocked yet is Locked, not Known.
        if (Unlocks().IsSkillUnlockable(id)) entry.state = Unlocks().IsSkillUnlocked(id) ? Known : Locked;
        // The order of the cases matters. A negative or help doctrine goes to the expert group
        // even when it belongs to a building or has a rarity from 1 to 3.
        if (skill->skillType == SkillType::Negative || skill->skillType == SkillType::Help) {
            expert.push_back(entry);
        } else if (skill->IsBuildingDoctrine()) {
            // Those of higher levels are listed nowhere, and they don't fall through to the tiers
            // by their rarity. Only the first data entry decides, so a building doctrine must have
            // one.
            if (skill->buildingDoctrineDatas[0].level <= 0) ofBuildings.push_back(entry);
        } else if (skill->rarityIndex >= 1 && skill->rarityIndex <= 3) {
            // Rarities 1 to 3 become the indices 0 to 2. The bounds keep the array access in
            // range, and any other rarity, such as 0 or 4, is left out.
            tiers[skill->rarityIndex - 1].push_back(entry);
        }
    }
    auto show = [](DoctrineUI& item, const Entry& entry) {
        const SkillData& skill = SkillData::ResourceLoad(entry.id);
        bool isFirstOfBuilding = skill.IsBuildingDoctrine() && skill.buildingDoctrineDatas[0].level == 0;
        item.Initialize(skill, isFirstOfBuilding ? 2 : 0, entry.id, entry.state);
    };
    auto list = [&](GroupUI& group, std::vector<Ref<DoctrineUI>>& items, const Entries& entries) {
        ShowItems<DoctrineUI>(group, *doctrineUIPrefab, items, entries, show, DescribeDoctrine);
    };
    list(*doctrinesTier1GroupUI, doctrinesTier1UIs, tiers[0]);
    list(*doctrinesTier2GroupUI, doctrinesTier2UIs, tiers[1]);
    list(*doctrinesTier3GroupUI, doctrinesTier3UIs, tiers[2]);
    list(*doctrinesBuildingsGroupUI, doctrinesBuildingsUIs, ofBuildings);
    list(*doctrinesExpertGroupUI, doctrinesExpertUIs, expert);
}

// -- buildings --------------------------------------------------------------------------------

static void DescribeBuilding(CodexPage& page, const std::string& id) {
    const BuildingData& building = BuildingData::ResourceLoadRegular(id);
    page.picture = ContentPictures::Of(building);
    page.ground = "card";
    // The page's texts also carry the weapon slots and the building that bears them, beyond what
    // the item's tooltip gave.
    page.texts.weaponSlotDatas = building.weaponSlots;
    page.texts.carrier = &building;
    if (page.isGrey) page.texts.unlockText = UnlockProgress(id, building.gameplayUnlockConditions);
}

// One that can be unlocked is Known or Locked, and the seen list isn't asked. Any other is Known
// or Unknown by that list alone.
static ProgressionState StateOfBuilding(const std::string& id, const std::vector<std::string>& seen) {
    if (!Unlocks().IsBuildingUnlockable(id)) return Met(seen, id);
    return Unlocks().IsBuildingUnlocked(id) ? Known : Locked;
}

// One that opens by itself must still be met.
static ProgressionState StateOfTower(const std::string& id) {
    const std::vector<std::string>& seen = Progress().SeenBuildings;
    ProgressionState state = StateOfBuilding(id, seen);
    bool opensByItself =
        Unlocks().IsBuildingUnlockable(id) && Unlocks().IsBuildingUnlockedWithNoneUnlockEvent(id);
    // A tower that is unlocked without an event and was never seen comes out of StateOfBuilding as
    // Known and is turned to Unknown here. A Locked one stays Locked, as there is nothing to take
    // back.
    return state == Known && opensByItself ? Met(seen, id) : state;
}

void CodexView::ShowBuildings() {
    Entries buildings, neutrals;
    for (const std::string& id : TowersType::Keys) buildings.push_back({id, StateOfTower(id)});
    // Neutral buildings have a seen list of their own, and for them an unlock is enough to be
    // Known.
    for (const std::string& id : NeutralsType::Keys)
        neutrals.push_back({id, StateOfBuilding(id, Progress().SeenNeutralBuildings)});
    auto show = [](BuildingUI& item, const Entry& entry) {
        item.Initialize(BuildingData::ResourceLoadRegular(entry.id), 0, -1, entry.state);
    };
    ShowItems<BuildingUI>(*buildingsGroupUI, *buildingUIPrefab, buildingUIs, buildings, show,
                          DescribeBuilding);
    ShowItems<BuildingUI>(*neutralBuildingsGroupUI, *neutralBuildingUIPrefab, neutralBuildingUIs, neutrals,
                          show, DescribeBuilding);
}

// -- weapons ----------------------------------------------------------------------------------

static void DescribeWeapon(CodexPage& page, const std::string& id) {
    // The page keeps its default plate. There is no text about unlocking either, since weapons are
    // only ever Known or Unknown.
    page.picture = ContentPictures::Of(WeaponData::ResourceLoad(id));
}

void CodexView::ShowWeapons() {
    Entries weapons;
    for (const std::string& id : WeaponsType::Keys) {
        // Hidden weapons get no entry, so they don't count in the group's header either.
        if (WeaponData::ResourceLoad(id).isVisibleInUI)
            weapons.push_back({id, Met(Progress().SeenWeapons, id)});
    }
    auto show = [](WeaponUI& item, const Entry& entry) {
        item.Initialize(entry.id, 0, true, {}, nullptr, entry.state);
    };
    ShowItems<WeaponUI>(*weaponsGroupUI, *weaponUIPrefab, weaponUIs, weapons, show, DescribeWeapon);
}

}  // namespace keepfront
