#pragma once

#include "engine/scene/Template.h"
#include "ui/parts/cards/EntityCard.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

class BuildingUI;
class CharacterUI;
class CodexDetails;
class DoctrineUI;
class GroupUI;
class HeroPortrait;
class SkillData;
class WeaponUI;
struct CodexPage;

// Everything that the game knows of, in groups, and how much of it the player has met. The chosen entry
// explains itself beside the list.
class CodexView : public BasicWindow {
public:
    Ref<Label> globalProgressLabel;
    Ref<RectTransform> progressBarTransform;
    Ref<ScrollRect> scrollView;
    Ref<ToggleGroup> toggleGroup;  // of all items
    Ref<CodexDetails> details;
    Ref<GroupUI> heroesGroupUI, foesGroupUI, finalWavesGroupUI, doctrinesTier1GroupUI, doctrinesTier2GroupUI,
        doctrinesTier3GroupUI, doctrinesBuildingsGroupUI, doctrinesExpertGroupUI, buildingsGroupUI,
        neutralBuildingsGroupUI, weaponsGroupUI;
    Ref<Template> heroPortraitPrefab, characterUIPrefab, finalWaveUIPrefab, doctrineUIPrefab,
        buildingUIPrefab, neutralBuildingUIPrefab, weaponUIPrefab;
    FIELDS_OF(BasicWindow, globalProgressLabel, progressBarTransform, scrollView, toggleGroup, details,
              heroesGroupUI, foesGroupUI, finalWavesGroupUI, doctrinesTier1GroupUI, doctrinesTier2GroupUI,
              doctrinesTier3GroupUI, doctrinesBuildingsGroupUI, doctrinesExpertGroupUI, buildingsGroupUI,
              neutralBuildingsGroupUI, weaponsGroupUI, heroPortraitPrefab, characterUIPrefab,
              finalWaveUIPrefab, doctrineUIPrefab, buildingUIPrefab, neutralBuildingUIPrefab, weaponUIPrefab)

    void Initialize(ViewActionComplete onInitializationComplete) override;
    void Initialize();  // shows what the player knows now

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    struct Entry {
        std::string id;
        ProgressionState state;
    };
    using Entries = std::vector<Entry>;

    std::vector<Ref<HeroPortrait>> heroPortraits;
    std::vector<Ref<CharacterUI>> foeUIs, finalWaveUIs;
    std::vector<Ref<DoctrineUI>> doctrinesTier1UIs, doctrinesTier2UIs, doctrinesTier3UIs,
        doctrinesBuildingsUIs, doctrinesExpertUIs;
    std::vector<Ref<BuildingUI>> buildingUIs, neutralBuildingUIs;
    std::vector<Ref<WeaponUI>> weaponUIs;
    Ref<keepfront::StyledToggle> chosen;
    RoutineHandle photographs;

    void ShowHeroes();
    void ShowFoes();
    void ShowDoctrines();
    void ShowBuildings();
    void ShowWeapons();
    void ShowGlobalProgress();

    // Each entry has an item, which is made once. What the item tells of itself is the text of its page;
    // `describe` adds the rest.
    using Describe = void (*)(CodexPage& page, const std::string& id);
    template <class Item>
    void ShowItems(GroupUI& group, const Template& prefab, std::vector<Ref<Item>>& items,
                   const Entries& entries, void (*show)(Item&, const Entry&), Describe describe);
    void LetExplain(SceneObject& item, const Entry& entry, Describe describe);
    void Choose(keepfront::StyledToggle& item, const CodexPage& page);
};

}  // namespace keepfront
