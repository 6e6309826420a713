#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "ui/screens/selection/HeroPortrait.h"

namespace keepfront {

class CharacterSelectionView;
class FactionData;

// An element that moves as its panel opens, between the places of two others.
struct MovingElement {
    Ref<RectTransform> element, folded, open;
    FIELDS(element, folded, open)

    void Show(float openShare) const;
};

// Keeps a square picture as large as its room allows, on the ground.
class StandsInRoom : public UiBehaviour {
public:
    Ref<RectTransform> picture;
    FIELDS(picture)

protected:
    void OnRectChanged() override;
};

// A faction's column: who leads it, what it can do, and its heroes. The chosen one is wide open, the others
// show their first hero.
class FactionPanelUI : public UiBehaviour {
public:
    Ref<CharacterSelectionView> view;
    Ref<LayoutElement> layoutElement;
    Ref<CanvasGroup> bodyCanvasGroup, heroCanvasGroup, shade;
    Ref<RectTransform> heroPortraits;
    std::vector<MovingElement> moving;
    Ref<Graphic> foldedDepths, openDepths;  // behind the hero
    Ref<Label> factionNameText, factionDescriptionText, heroNameText;
    Ref<Label> unlockText, heroUnlockText;  // how the faction opens, and how the shown hero does
    Ref<SceneObject> heroLock;
    Ref<Picture> factionImage, heroIllustrationImage;
    Ref<RectTransform> heroAbilityContainer, factionAbilityContainer;
    std::vector<Ref<RectTransform>> portraitContainers;  // five in a row
    std::vector<Ref<StyledToggle>> abilitiesToggles;     // the hero's, the faction's
    std::vector<Ref<SceneObject>> disabledFactionEnabledElements;
    FIELDS(view, layoutElement, bodyCanvasGroup, heroCanvasGroup, shade, heroPortraits, moving, foldedDepths,
           openDepths, factionNameText, factionDescriptionText, heroNameText, unlockText, heroUnlockText,
           heroLock, factionImage, heroIllustrationImage, heroAbilityContainer, factionAbilityContainer,
           portraitContainers, abilitiesToggles, disabledFactionEnabledElements)

    void Initialize(int32_t factionIndex, ToggleGroup& heroToggleGroup, std::function<void(int32_t)> onClick);
    // Opens or folds in a tenth of a second. Whoever opens it gets the hero whom it shows.
    void SetActive(bool active);
    void SetVisualState(bool expanded);
    void SetToFactionAbilities() { SetAbilityStateByOrder(FACTION_ABILITIES_ORDER); }
    void SetAbilityStateByOrder(int32_t order);
    void SetHero(const HeroData& hero);

private:
    static constexpr int32_t HERO_ABILITIES_ORDER = 0, FACTION_ABILITIES_ORDER = 1;
    static constexpr float PortraitsScaleDown = 0.8f, InactivePanelWidth = 1280, ActivePanelWidth = 2100;
    static constexpr size_t HeroesInRow = 5;

    const HeroData* shownHero = nullptr;
    int32_t factionIndex = 0, selectedAbilityType = -1;
    std::function<void(int32_t)> onClick;
    std::vector<Ref<HeroPortrait>> portraits;
    bool oneIsUnlocked = true;
    float openness = 0;
    RoutineHandle changing;

    void ShowOpen(float share);
    void ChooseShownHero();
    Routine Change(float to);
    void ShowSkills(RectTransform& container, const std::vector<std::string>& skills);
    void OnAbilitiesTypeChanged(int32_t order);
    void ApplyTabs();
};

}  // namespace keepfront
