/*
 * Lists the buildings by the damage they have done in the current wave, and ties each row to its
 * building on the board. The panel keeps buildingUIs in step with EntityManager, sorts it once per
 * UpdateDelay while a wave is fought, and moves the siblings to match. Hovering and selecting go
 * both ways: rows tell the building or ZoneManager, and the board's callbacks come back to the
 * rows without a notification. Scrolling has two memories: isLed says whether the list follows the
 * chosen row, and placeBefore where to return when a building's panel closes.
 */
#include "ui/hud/BuildingRanking.h"

#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "framework/util/FormatNumber.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/data/signals/CameraControl.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/PlatformEntity.h"
#include "game/flow/GameRoundService.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(BuildingRankingUI)
COMPONENT(BuildingRankingPanel)

// -- a row ------------------------------------------------------------------------------------

void BuildingRankingUI::Initialize(BuildingEntity& building, ToggleGroup& group) {
    entity = &building;
    icon->SetSprite(ContentPictures::Of(*building.data));
    if (building.Kind() == BuildingType::Neutral) background->SetColor(neutralBuildingColor);
    highlight->CrossFadeAlpha(0, 0);
    toggle->SetGroup(&group);
    toggle->onValueChanged.Add(this, [this](bool isOn) { OnValueChange(isOn); });
    // Makes one handler for entering and one for leaving. Each looks at the entity again when it
    // runs, because the building may be gone before its row.
    auto hover = [this](bool isOver) {
        return [this, isOver] {
            if (entity) entity->SetHovered(isOver);
        };
    };
    toggle->onHoverEnter.Add(this, hover(true));
    toggle->onHoverExit.Add(this, hover(false));
    tooltipTrigger->getTooltipData = [this] {
        if (!entity) return TooltipData();
        return TooltipData{.title = entity->data->buildingNameLocString.Text(),
                           .description = Texts::Find("UI.DamageInWave"),
                           .statValue = entity->GetDamageDoneThisWave()};
    };
}

void BuildingRankingUI::UpdateData(int32_t index, float damage) {
    // Places count from 0 in the list and from 1 on the screen.
    rankingLabel->SetText(std::to_string(index + 1));
    dmgLabel->SetText(FormatNumber::FormatFloatByK(damage, 100000));
}

void BuildingRankingUI::OnPointerClick(PointerEventData& data) {
    if (data.IsMain() && entity) onClick(*entity);
}

void BuildingRankingUI::OnValueChange(bool isOn) {
    // Only letting go matters here. The hover that SetHovered merely noted while the row was on is
    // now applied. If no other row has taken over, the board is told as if its empty ground had
    // been clicked, which also clears the panel's selection; on a change from one row to another
    // that must not happen.
    if (isOn) return;
    SetHovered(isHovered);
    if (!toggle->group->AnyTogglesOn()) ZoneManager::Instance()->onClickEmptiness();
}

void BuildingRankingUI::SetIsOn(bool isOn) {
    toggle->SetIsOnWithoutNotify(isOn);
    // Since nobody is notified, OnValueChange doesn't run, and the look has to be caught up here.
    SetHovered(isHovered);
}

// A chosen row stays as it is until it is let go.
void BuildingRankingUI::SetHovered(bool value) {
    // The wish is noted even when the look may not change yet. Say a row is lit, then chosen, and
    // the pointer leaves: isHovered is false while isLit stays true. When the row is let go, the
    // next call finds them different and dims it.
    isHovered = value;
    if (toggle->IsOn() || isLit == isHovered) return;
    isLit = isHovered;
    highlight->CrossFadeAlpha(isLit, 0.1f);
    // A tween still running would go on writing the same scale against the new one.
    growing.Kill();
    growing = Tween::Scale(GetTransform(), Vector3(isLit ? 1.1f : 1), 0.1f)
                  .Ease(Easing::Linear)
                  .InRealTime()
                  .Play();
}

// -- who is on the list -------------------------------------------------------------------------

void BuildingRankingPanel::OnWake() {
    ZoneManager& board = *ZoneManager::Instance();
    auto hover = [this](bool isOver) {
        return [this, isOver](BuildingEntity& building) {
            if (auto* row = Find(building)) row->SetHovered(isOver);
        };
    };
    board.onBuildingHoverInCallback.Add(this, hover(true));
    board.onBuildingHoverOutCallback.Add(this, hover(false));
    board.onBuildingLeftClickCallback.Add(this, [this](BuildingEntity& building) {
        // A building that isn't ranked has no row, and a click on it leaves the list's selection
        // as it was.
        if (!Find(building)) return;
        Select(&building);
        // Set before centering, which does nothing while the list isn't led.
        isLed = true;
        CenterListOnSelectedItem();
    });
    board.onClickEmptiness.Add(this, [this] { Select(nullptr); });
    board.onCloseBuildingView.Add(this, [this] { Select(nullptr); });
}

void BuildingRankingPanel::OnEnable() {
    MessageRelay::Register<GameplayEvent, GameplayMobileEvent>(this);
    update = Services::GameRoundService().isWaveInProgress;
    timer = 0;
    // The rows are brought up to date first: the loop below reads each row's building without a
    // check, and messages were not heard while the panel was off.
    UpdateBuildings();
    ResetView(false);
    for (auto& row : buildingUIs) {
        if (row->Building()->isSelected) row->SetIsOn(true);
    }
}

// Whoever closes it chooses anew. When it only makes room for a card, the choice stays.
void BuildingRankingPanel::OnDisable() {
    if (!GetObject().IsSelfActive()) Select(nullptr), isLed = false;
    MessageRelay::Unregister<GameplayEvent, GameplayMobileEvent>(this);
    CameraControl::Instance().onKeysChange(false);
}

BuildingRankingUI* BuildingRankingPanel::Find(const BuildingEntity& building) const {
    auto found = std::ranges::find_if(buildingUIs, [&](auto& row) { return row->Building() == &building; });
    return found == buildingUIs.end() ? nullptr : found->Get();
}

// Platforms, assault teams and the type NB04 are left out whatever they have. Of the rest, one
// weapon slot or some hp is enough: no weapons and 50 hp is listed, no weapons and 0 hp is not.
static bool IsRanked(const BuildingEntity& building) {
    return !dynamic_cast<const PlatformEntity*>(&building) &&
           !dynamic_cast<const AssaultTeamEntity*>(&building) && !building.IsDataType("NB04") &&
           (!building.weaponSlots.empty() || building.data->hp != 0);
}

void BuildingRankingPanel::UpdateBuildings() {
    const auto& all = EntityManager::Instance()->Buildings();
    std::erase_if(buildingUIs, [&](auto& row) {
        if (row->Building() && all.Contains(row->Building())) return false;
        // Destroyed at once and not later, since UpdateRanking below sets sibling places, and a
        // dead row would still take up one of them. That method also reads each row's building
        // without a check.
        DestroyNow(&row->GetObject());
        return true;
    });
    for (BuildingEntity* building : all) {
        // Rows that exist are kept, so calling this again makes no second row for a building.
        if (IsRanked(*building) && !Find(*building)) AddBuilding(*building);
    }
    UpdateRanking();
    CameraControl::Instance().onKeysChange(false);
}

void BuildingRankingPanel::AddBuilding(BuildingEntity& building) {
    auto* row = buildingUIPrefab->Instantiate(&container->GetTransform())->Get<BuildingRankingUI>();
    row->Initialize(building, *toggleGroup);
    row->onClick.Add(this, [this](BuildingEntity& one) {
        // Clicking a row makes the list follow it again, even if the player had scrolled the
        // choice away before.
        isLed = true;
        Signal<GameplayMobileEvent::CenterCameraOnObject>::Send(one.GetTransform().Position(), 0.5f, false);
    });
    buildingUIs.emplace_back(row);
}

void BuildingRankingPanel::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    // Under a building's panel the list goes along to that building, until it closes. Who looks past the
    // panel may move the list himself.
    if (message == GameplayMobileEvent::OnBuildingSelected) {
        const bool looksPast =
            std::get<0>(Signal<GameplayMobileEvent::OnBuildingSelected>::Read(data)).empty();
        if (looksPast) {
            placeBefore.reset();
        } else if (!placeBefore) {
            // Only the first selection stores the place. Going on from one building to the next
            // keeps it, so closing the panel leads back to where the player was before all of
            // them.
            placeBefore = container->AnchoredPosition().y;
        }
    } else if (message == GameplayMobileEvent::OnInteractingWithUpgrades && placeBefore &&
               !Signal<GameplayMobileEvent::OnInteractingWithUpgrades>::Read(data)) {
        // Taken out and cleared in one step, so a second closing message doesn't scroll again.
        ScrollTo(*std::exchange(placeBefore, {}), false);
    }
    auto event = message.As<GameplayEvent>();
    if (!event) return;
    switch (*event) {
        case GameplayEvent::GameBegin:
        case GameplayEvent::OnBuildingPlace:
        case GameplayEvent::OnDiscoveringNeutral:
        case GameplayEvent::OnBuildingRemove:
            return UpdateBuildings();
        case GameplayEvent::WaveBegin:
            ResetView(true);
            toggleGroup->SetAllTogglesOff();
            update = true;
            // The first sorting of the wave comes a full UpdateDelay after it begins.
            timer = 0;
            return;
        case GameplayEvent::WaveEnd:
            // One last sorting, as damage done since the last tick would otherwise be missing from
            // the final order.
            update = false;
            return UpdateRanking();
        default:
            return;
    }
}

// -- their order ----------------------------------------------------------------------------------

void BuildingRankingPanel::OnUpdate() {
    if (!update) return;
    const float top = container->AnchoredPosition().y, before = std::exchange(stoodAt, top);
    const bool isSeen = IsSelectedSeen(top);
    // The same row is tested against the scroll position of this frame and of the last, so the
    // answer differs only if the list itself has moved. If that wasn't the panel's own tween, it
    // was the player: scrolling the row out of sight ends the leading, and bringing it back
    // resumes it.
    if (isSeen != IsSelectedSeen(before) && !scrolling.IsPlaying()) isLed = isSeen;
    timer += Time::RealDelta();
    if (timer < UpdateDelay) return;
    timer = 0;
    // Sorting comes before centering, because it can move the chosen row.
    UpdateRanking();
    CenterListOnSelectedItem();
}

void BuildingRankingPanel::UpdateRanking() {
    std::vector<std::pair<float, Ref<BuildingRankingUI>>> buildings;
    // Each damage is read once, so the values can't shift during the sort. The copied references
    // also keep the rows at hand while buildingUIs is overwritten below.
    for (auto& row : buildingUIs) buildings.emplace_back(row->Building()->GetDamageDoneThisWave(), row);
    // Stable, so rows with equal damage don't swap places at each tick: 10, 40, 10 becomes 40, 10,
    // 10 with the two tens in their old order.
    std::ranges::stable_sort(buildings, std::greater(), [](auto& one) { return one.first; });
    for (size_t i = 0; i < buildings.size(); i++) {
        auto& [damage, row] = buildings[i];
        buildingUIs[i] = row;
        int32_t place = static_cast<int32_t>(i);
        row->UpdateData(place, damage);
        // Going from the top down, the places before this one are already final. Rows that stand
        // right are left alone.
        if (row->GetTransform().SiblingIndex() != place) row->GetTransform().SetSiblingIndex(place);
    }
}

// -- which part of them is seen ---------------------------------------------------------------------

void BuildingRankingPanel::Select(const BuildingEntity* building) {
    // A null building matches no row and so switches them all off.
    for (auto& row : buildingUIs) {
        if (row) row->SetIsOn(building && row->Building() == building);
    }
}

void BuildingRankingPanel::ResetView(bool animate) {
    placeBefore.reset();
    // With minus infinity as the old position, IsSelectedSeen is false for it: the lower edge,
    // minus infinity plus the height, is still minus infinity. A chosen row now in view therefore
    // counts as a change in OnUpdate, and leading begins.
    stoodAt = -INFINITY;  // whoever is in sight now has just come there
    ScrollTo(0, animate);
}

bool BuildingRankingPanel::IsSelectedSeen(float top) const {
    const Toggle* selected = toggleGroup->ActiveToggle();
    if (!selected) return false;
    // Rows hang below the container's top, so their y is made positive to compare with the scroll
    // position. With a top of 100 and a viewport of 300, a row at 350 is seen and one at 400 is
    // not.
    float place = std::abs(selected->GetRectTransform().AnchoredPosition().y);
    return place >= top && place < top + viewport->Size().y;
}

void BuildingRankingPanel::CenterListOnSelectedItem() {
    const Toggle* selected = toggleGroup->ActiveToggle();
    if (!selected || !isLed || IsSelectedSeen(container->AnchoredPosition().y)) return;
    constexpr float Beyond = 16;
    float room = viewport->Size().y, place = std::abs(selected->GetRectTransform().AnchoredPosition().y);
    // The furthest useful scroll position, or 0 when the whole list fits into the viewport.
    float last = std::max(container->Size().y - room, 0.0f);
    // Puts the row in the middle, but at most 16 past either end. With a room of 300 and a list of
    // 1000, a row at 500 scrolls to 350; one at 100 would need -50 and gets -16; one at 950 would
    // need 800 and gets 716.
    ScrollTo(std::clamp(place - room * 0.5f, -Beyond, last + Beyond), true);
}

void BuildingRankingPanel::ScrollTo(float y, bool animate) {
    // Also needed for a jump without animation, or the old tween would pull the list away again in
    // the next frame.
    scrolling.Kill();
    auto place = [this](float value) {
        container->SetAnchoredPosition({container->AnchoredPosition().x, value});
    };
    if (!animate) return place(y);
    scrolling = Tween::Value(this, container->AnchoredPosition().y, y, RecenterDuration, place)
                    .Ease(Easing::InOutQuad)
                    .InRealTime()
                    .Play();
}

}  // namespace keepfront
