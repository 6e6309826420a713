/*
 * Fills one faction's panel with its texts, skills and hero portraits, and opens or folds it. A
 * chosen portrait calls SetHero, which tells the owner the faction's index, makes the hero the
 * round's current one and redraws the hero's part of the panel. Opening chooses the shown hero's
 * portrait again, so it can take the same path. The look between folded and open hangs on one
 * number, openness, which ShowOpen applies to widths, alphas and positions. Initialize must come
 * first, since SetHero calls the function stored there.
 */
#include "ui/screens/selection/FactionPanelUI.h"

#include "engine/animation/Easing.h"
#include "engine/core/Time.h"
#include "engine/scene/NeededTemplate.h"
#include "engine/scene/World.h"
#include "engine/ui/Controls.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/util/TransformExtensions.h"
#include "game/Services.h"
#include "game/data/ids/FactionsType.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/HeroData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/flow/GameRoundService.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "ui/parts/cards/EntityCard.h"
#include "ui/parts/tooltips/SkillItemUI.h"
#include "ui/screens/selection/CharacterSelectionView.h"
#include "ui/toolkit/ContentPictures.h"
#include "ui/toolkit/GameViewEvent.h"

namespace keepfront {

COMPONENT(FactionPanelUI)
COMPONENT(StandsInRoom)

void StandsInRoom::OnRectChanged() {
    Vector2 room = GetRectTransform().Size();
    // The shorter side decides: a room of 300 by 200 gives a picture of 200 by 200.
    if (picture) picture->SetSizeDelta(Vector2(std::min(room.x, room.y)));
}

static std::string HowToUnlock(const HeroData& hero) {
    return UnlockProgress(hero.name, hero.gameplayUnlockConditions);
}

void FactionPanelUI::Initialize(int32_t index, ToggleGroup& heroToggleGroup,
                                std::function<void(int32_t)> tell) {
    // Stored before any portrait is switched on, because choosing one below leads to SetHero,
    // which calls it.
    onClick = std::move(tell);
    factionIndex = index;
    const FactionData* faction = FactionData::ResourceLoad(FactionsType::Keys[static_cast<size_t>(index)]);
    factionImage->SetSprite(ContentPictures::Of(*faction));
    factionNameText->SetKey(faction->factionNameLocString.key);
    factionDescriptionText->SetKey(faction->factionDescriptionLocString.key);
    ShowSkills(*factionAbilityContainer, {faction->startingSkills.begin(), faction->startingSkills.end()});
    for (size_t order = 0; order < abilitiesToggles.size(); order++) {
        abilitiesToggles[order]->onValueChanged.Add(this, [this, order](bool isOn) {
            if (isOn) OnAbilitiesTypeChanged(static_cast<int32_t>(order));
        });
    }

    Ref<HeroPortrait> firstOpen;
    const Template& portraitTemplate = NeededTemplate::Get<"selection/HeroPortrait">();
    for (const auto& hero : GlobalSettingsData::Instance().heroesSettings.heroesOrder) {
        if (hero->factionType != faction->name) continue;
        // The last row takes the rest.
        const size_t place = std::min(portraits.size() / HeroesInRow, portraitContainers.size() - 1);
        // The portrait is added to the list only further down, so portraits.size() is still this
        // hero's own place. With two rows, heroes 0 to 4 go to the first and all from 5 on to the
        // second. There must be at least one row, or size() - 1 would wrap around.
        Transform& row = portraitContainers[place]->GetTransform();
        auto* portrait = portraitTemplate.Instantiate(&row)->Get<HeroPortrait>();
        portrait->Initialize(*hero, heroToggleGroup, [this](const HeroData& chosen) { SetHero(chosen); });
        portraits.emplace_back(portrait);
        if (!firstOpen && Services::UnlockablesService().IsHeroUnlocked(hero->name)) firstOpen = portrait;
    }
    // Must be known before the next line, as SetHero reads it to show or hide the elements for a
    // locked faction.
    oneIsUnlocked = firstOpen;
    // Prefers the first unlocked hero in the settings' order, and otherwise takes the first one,
    // locked as he is. This choice already runs SetHero, so the owner's function may be called
    // before Initialize returns.
    if (!portraits.empty()) (firstOpen ? *firstOpen : *portraits.front()).StyledToggle()->SetIsOn(true);
    for (SceneObject* one : disabledFactionEnabledElements) one->SetActive(!oneIsUnlocked);
    if (!oneIsUnlocked && !portraits.empty()) unlockText->SetText(HowToUnlock(portraits.front()->HeroData()));
    // SetHero ends on the hero's tab, so the faction's tab has to be chosen after it.
    SetToFactionAbilities();
}

// Held by the same share of the panel, however wide that is.
void MovingElement::Show(float share) const {
    // Share 0 gives the folded place and 1 the open one. Anchors and offsets move together, since
    // both define the rectangle.
    element->SetAnchors(glm::mix(folded->AnchorMin(), open->AnchorMin(), share),
                        glm::mix(folded->AnchorMax(), open->AnchorMax(), share));
    element->SetOffsetMin(glm::mix(folded->OffsetMin(), open->OffsetMin(), share));
    element->SetOffsetMax(glm::mix(folded->OffsetMax(), open->OffsetMax(), share));
}

void FactionPanelUI::ShowOpen(float share) {
    // Remembered so that a change broken off halfway can go on from where it stands.
    openness = share;
    bodyCanvasGroup->SetAlpha(share);
    heroCanvasGroup->SetAlpha(share);
    shade->SetAlpha(1 - share);
    // Half open means 1280 + 0.5 * 820 = 1690.
    layoutElement->preferredWidth = glm::mix(InactivePanelWidth, ActivePanelWidth, share);
    LayoutRebuilder::MarkLayoutForRebuild(layoutElement->GetRectTransform());
    heroPortraits->GetTransform().SetLocalScale(Vector3(glm::mix(PortraitsScaleDown, 1.0f, share)));
    for (const MovingElement& one : moving) one.Show(share);
    foldedDepths->SetColor({1, 1, 1, 0.18f * (1 - share)});
    openDepths->SetColor({0.78f, 0.85f, 1, 0.22f * share});
}

void FactionPanelUI::SetVisualState(bool expanded) {
    ShowOpen(expanded ? 1.0f : 0.0f);
    // Alpha alone would leave the folded hero part active; ChooseShownHero switches it on again
    // before the panel opens.
    heroCanvasGroup->GetObject().SetActive(expanded);
}

void FactionPanelUI::ChooseShownHero() {
    heroCanvasGroup->GetObject().SetActive(true);
    for (HeroPortrait* portrait : portraits) {
        if (&portrait->HeroData() == shownHero) portrait->StyledToggle()->SetIsOn(true);
    }
}

void FactionPanelUI::SetActive(bool active) {
    // Two changes at once would both write openness, so the earlier one is stopped first.
    changing.Stop();
    if (active) ChooseShownHero();
    changing = Start(Change(active ? 1.0f : 0.0f));
}

Routine FactionPanelUI::Change(float to) {
    constexpr float Duration = 0.1f;
    // Starts from the present openness, so turning back halfway makes no jump, though it still
    // takes the full duration.
    float from = openness;
    for (float time = 0; time < Duration; time += Time::RealDelta()) {
        ShowOpen(glm::mix(from, to, Eased(Easing::InOutQuad, time / Duration)));
        co_await FrameEnd();
    }
    // The loop ends before the share reaches its goal, so the exact end state is set here.
    SetVisualState(to > 0);
}

void FactionPanelUI::ShowSkills(RectTransform& container, const std::vector<std::string>& skills) {
    DestroyChildren(container.GetTransform());
    for (const std::string& skill : skills) {
        SceneObject* row = NeededTemplate::Get<"selection/Ability">().Instantiate(&container.GetTransform());
        row->Get<SkillItemUI>()->Initialize(skill, true);
    }
}

void FactionPanelUI::SetHero(const HeroData& hero) {
    MessageRelay::Dispatch(GameViewEvent::CancelTooltip);
    // Comes before the start button is updated, so the button ends up as this hero requires,
    // whatever the owner does here.
    onClick(factionIndex);
    shownHero = &hero;
    // A locked hero becomes the current one too. His lock shows in the start button, the darker
    // picture and the unlock text.
    Services::GameRoundService().SetCurrentHeroType(hero);
    heroIllustrationImage->SetSprite(ContentPictures::Of(hero));
    heroNameText->SetKey(hero.heroNameLocString.key);
    ShowSkills(*heroAbilityContainer, {hero.startingSkills.begin(), hero.startingSkills.end()});
    for (SceneObject* one : disabledFactionEnabledElements) one->SetActive(!oneIsUnlocked);
    bool isUnlocked = Services::UnlockablesService().IsHeroUnlocked(hero.name);
    view->UpdateStartButton(isUnlocked);
    float light = isUnlocked ? 1 : 0.6f;
    heroIllustrationImage->SetColor({light, light, light, 1});
    heroLock->SetActive(!isUnlocked);
    if (!isUnlocked) heroUnlockText->SetText(HowToUnlock(hero));
    SetAbilityStateByOrder(HERO_ABILITIES_ORDER);
}

void FactionPanelUI::SetAbilityStateByOrder(int32_t order) {
    // Set before the toggle is switched on, so that OnAbilitiesTypeChanged finds nothing new and
    // does not apply the tabs a second time.
    selectedAbilityType = order;
    ApplyTabs();
    // A negative order turns into a huge number here and is skipped like one that is too large.
    if (static_cast<size_t>(order) < abilitiesToggles.size())
        abilitiesToggles[static_cast<size_t>(order)]->SetIsOn(true);
}

void FactionPanelUI::OnAbilitiesTypeChanged(int32_t order) {
    if (std::exchange(selectedAbilityType, order) != order) ApplyTabs();
    MessageRelay::Dispatch(GameViewEvent::CancelTooltip);
}

void FactionPanelUI::ApplyTabs() {
    bool isHero = selectedAbilityType == HERO_ABILITIES_ORDER;
    factionAbilityContainer->GetObject().SetActive(!isHero);
    heroAbilityContainer->GetObject().SetActive(isHero);
}

}  // namespace keepfront
