/*
 * Shows on the board which neighbours matter to a building's effects. Events of placement,
 * selection and upgrade inspection clear the old display and call ShowRuleOf. RequireAdjacentRange
 * then finds the first effect with a neighbour rule and fills sourceEntities with the buildings it
 * holds for, and AddHighlights puts a projector under those and marks their neighbours. Both lists
 * stay filled until ClearHighlights, so it has to run before another rule is shown.
 */
#include "presentation/buildings/BuildingAdjacentRange.h"

#include "game/board/ZoneManager.h"
#include "game/entities/EntityManager.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(BuildingAdjacentRange)

using enum AdjacendyRuleMode;

// -- the rules -----------------------------------------------------------------------------

static bool HasAdjacencyRule(const GameEffectData& effect) {
    if (effect.scaleEffects.empty()) return false;
    // The first scale effect alone decides, and AddHighlights later reads the same one.
    const ScaleEffectData& scale = effect.scaleEffects[0];
    // The rule must count buildings from zero upwards, at a distance in tiles that takes in at
    // least the next one. A scale range of 0 to 4 with a distance up to 1 passes; a scale range
    // starting at 1 doesn't.
    return scale.scaleType == ScaleType::ByBuildingEntity && scale.validScaleRange.Min() == 0 &&
           scale.validScaleRange.Max() > 0 && scale.distanceType == DistanceType::TilePos &&
           scale.distanceRange.Max() >= 1;
}

// It gives the rule to all buildings of another kind.
static const GameEffectData* RuleForOthers(const GameEffectData& effect) {
    // The check for empty filters must stand before the first one is read. RequireAdjacentRange
    // relies on it too when it uses that filter's type.
    bool isForKind = effect.gameEffectTarget == GameEffectTarget::AllBuildings &&
                     !effect.includeFilters.empty() &&
                     effect.includeFilters[0].filterType == GameEffectFilterType::TowersType &&
                     !effect.includeFilters[0].towersType.empty();
    if (!isForKind || effect.externalGameEffects.empty()) return nullptr;
    const GameEffectData& first = *effect.externalGameEffects[0];
    return HasAdjacencyRule(first) ? &first : nullptr;
}

// What happens when it falls is told by the effect inside.
static const GameEffectData& Told(const GameEffectData& effect) {
    bool isLate = effect.gameplayEventTarget == GameplayEvent::OnBuildingKilled;
    // A late effect with nothing inside is judged by itself.
    return isLate && !effect.externalGameEffects.empty() ? *effect.externalGameEffects[0] : effect;
}

// Makes the same tests as RequireAdjacentRange but changes no state, so it can be asked without
// disturbing what is shown.
static bool HasRule(const BuildingUpgradeData& upgrade) {
    return std::ranges::any_of(upgrade.effects, [](const auto& effect) {
        return HasAdjacencyRule(Told(*effect)) || RuleForOthers(Told(*effect));
    });
}

// Looks at both branches of the upgrade levels as well, so a building whose rule comes with a
// later upgrade listens from the beginning.
static bool WillRequireAdjacentRange(const BuildingData& data) {
    return HasRule(data.defaultUpgrade) || std::ranges::any_of(data.upgrades, [](const auto& level) {
               return (level.upgradeA && HasRule(*level.upgradeA)) ||
                      (level.upgradeB && HasRule(*level.upgradeB));
           });
}

// Notes as well round which buildings the rule holds.
const GameEffectData* BuildingAdjacentRange::RequireAdjacentRange(const BuildingUpgradeData& upgrade) {
    // The first effect with a rule wins; later ones in the same upgrade aren't shown.
    for (const auto& one : upgrade.effects) {
        const GameEffectData& effect = Told(*one);
        if (HasAdjacencyRule(effect)) {
            // Its own rule has one source, this building. The branch for others appends instead,
            // and so needs a list that was cleared before.
            sourceEntities = {this};
            return &effect;
        }
        const GameEffectData* rule = RuleForOthers(effect);
        if (!rule) continue;
        for (BuildingEntity* building : EntityManager::Instance()->Buildings()) {
            if (!building->IsDataType(effect.includeFilters[0].towersType)) continue;
            // Buildings of that kind without this component are passed over. If none is found, the
            // rule is still returned, but nothing gets highlighted.
            if (auto* range = building->GetObject().GetInChildren<BuildingAdjacentRange>(true))
                sourceEntities.emplace_back(range);
        }
        return rule;
    }
    return nullptr;
}

// -- when they are shown ---------------------------------------------------------------------

void BuildingAdjacentRange::OnWake() {
    // The data is looked at when the building reports that it is initialized, not on waking.
    buildingEntity->OnInitiliazed.Add(this, [this] {
        if (WillRequireAdjacentRange(*buildingEntity->data)) Listen();
    });
}

void BuildingAdjacentRange::Listen() {
    // A second call while already listening adds no second set of handlers.
    if (std::exchange(isListening, true)) return;
    BuildingEntity& building = *buildingEntity;
    building.OnUpdateVisualsState.Add(this, [this](bool, bool isValid) {
        if (!isBuildingPlacementPhase) return;
        // Cleared on each update of the placement, because the neighbours change with the place.
        // At an invalid place nothing is shown.
        ClearHighlights();
        if (isValid) ShowRuleOf(buildingEntity->data->defaultUpgrade);
    });
    building.OnBuildingSelected.Add(this, [this](bool isSelected) {
        ClearHighlights();
        if (isSelected) ShowRuleOf(buildingEntity->data->defaultUpgrade);
    });
    building.OnBuildingUpgradeInspected.Add(
        this, [this](bool isBegun, const BuildingUpgradeItemData& item, int32_t, int32_t) {
            // An item without a rule leaves the present highlights as they are.
            if (!HasRule(item)) return;
            ClearHighlights();
            // The weapons' range display gives way to that of the neighbours.
            buildingEntity->EnableWeaponsRangeDisplay(false, false);
            if (isBegun) ShowRuleOf(item);
        });
    ZoneManager& board = *ZoneManager::Instance();
    // The phase is noted whichever building is being placed; the highlights still wait for this
    // building's own visual update.
    board.onBuildingPlacementPhaseBegin.Add(this,
                                            [this](BuildingEntity&) { isBuildingPlacementPhase = true; });
    board.onBuildingPlacementPhaseEnd.Add(this, [this](BuildingEntity&) {
        isBuildingPlacementPhase = false;
        ClearHighlights();
    });
}

void BuildingAdjacentRange::OnDisable() {
    ClearHighlights();
    auto* board = ZoneManager::Instance();
    // The board may already be gone, and then there is nothing to unsubscribe from. Otherwise its
    // handlers must go, since they hold a pointer to this component.
    if (!board || !std::exchange(isListening, false)) return;
    board->onBuildingPlacementPhaseBegin.RemoveAll(this);
    board->onBuildingPlacementPhaseEnd.RemoveAll(this);
}

// -- how they are shown ----------------------------------------------------------------------

AdjacentRangeProjector& BuildingAdjacentRange::Projector() {
    // Made when first shown and reused afterwards, so a building that never shows a rule has no
    // projector.
    if (!adjacentRangeProjector) {
        adjacentRangeProjector =
            &AdjacentRangeProjector::MakeFor(*buildingEntity->data, buildingEntity->rootAnchor->transform);
    }
    return *adjacentRangeProjector;
}

void BuildingAdjacentRange::ShowRuleOf(const BuildingUpgradeData& upgrade) {
    // The search has to come first, because it fills the sources that AddHighlights goes through.
    if (const GameEffectData* effect = RequireAdjacentRange(upgrade)) AddHighlights(*effect);
}

static AdjacendyRuleMode ModeOf(const GameEffectData& effect) {
    // This test goes before the sign of the value: an inner effect on the building itself means
    // Include, even with a negative first value.
    if (!effect.externalGameEffects.empty() &&
        effect.externalGameEffects[0]->gameEffectTarget == GameEffectTarget::Self)
        return Include;
    // A first value of -0.2 gives Disable; 0.1, or no value at all, gives Enable.
    bool mustBeEmpty = !effect.mathEffects.empty() && effect.mathEffects[0].value < 0;
    return mustBeEmpty ? Disable : Enable;
}

static const Color& ColorOf(AdjacendyRuleMode mode) {
    return mode == Enable    ? AdjacentRangeProjector::EnableColor
           : mode == Disable ? AdjacentRangeProjector::DisableColor
                             : AdjacentRangeProjector::IncludeColor;
}

// Which neighbours count; if all of them do, what they do.
static Sprite* SymbolOf(const std::vector<GameEffectFilters>& filters, AdjacendyRuleMode mode) {
    auto icon = [](const char* name) { return Assets::Load<Sprite>(std::string("icons/") + name); };
    if (filters.empty()) return icon(mode == Enable ? "upgrades" : mode == Disable ? "cancel" : "confirm");
    switch (filters[0].filterType) {
        case GameEffectFilterType::TowersType:
            // The first filter decides the type, but the picture is that of the last: with two
            // kinds of tower the second is shown.
            return ContentPictures::Of(*filters.back().towersType);
        case GameEffectFilterType::HQ:
            return icon("centre");
        case GameEffectFilterType::Neutral:
        case GameEffectFilterType::ActiveNeutral:
            return icon("eye");
        default:
            // Without a symbol the projector shows its colour alone.
            return nullptr;
    }
}

static bool Counts(BuildingEntity& building, const std::vector<GameEffectFilters>& filters) {
    if (filters.empty()) return true;
    switch (filters[0].filterType) {
        case GameEffectFilterType::TowersType:
            // One matching filter is enough. A building matches by its own type or by the first of
            // the types it is a variant of.
            return std::ranges::any_of(filters, [&](const GameEffectFilters& one) {
                const auto& variants = building.data->variantOfTowerTypes;
                return building.IsDataType(one.towersType) ||
                       (!variants.empty() && variants[0] == one.towersType);
            });
        case GameEffectFilterType::HQ:
            return building.Kind() == BuildingType::HQ;
        case GameEffectFilterType::Neutral:
        case GameEffectFilterType::ActiveNeutral:
            // Both neutral filters are treated alike here; whether the building is active isn't
            // asked.
            return building.Kind() == BuildingType::Neutral;
        default:
            return true;
    }
}

void BuildingAdjacentRange::AddHighlights(const GameEffectData& effect) {
    const ScaleEffectData& scale = effect.scaleEffects[0];
    AdjacendyRuleMode mode = ModeOf(effect);
    Sprite* symbol = SymbolOf(scale.includeFilters, mode);
    for (BuildingAdjacentRange* source : sourceEntities) {
        if (!source) continue;
        // The cast drops fractions, so a distance of 1.5 is drawn as a reach of 1.
        source->Projector().UpdateState(ColorOf(mode), symbol, static_cast<int>(scale.distanceRange.Max()));
        source->Projector().Show(true);
        for (BuildingEntity* neighbour : source->buildingEntity->GetBuildingsAround(scale.distanceRange)) {
            // A neighbour within reach of two sources is marked once. Mode and filters are the
            // same for all sources, so it doesn't matter which comes first.
            if (std::ranges::count(highlightedEntities, neighbour, &Ref<BuildingEntity>::Get)) continue;
            highlightedEntities.emplace_back(neighbour);
            bool isMeant = Counts(*neighbour, scale.includeFilters);
            // A neighbour that doesn't count gets Disable whatever the mode: under an Include rule
            // for the headquarters, a tower beside the building is marked Disable.
            neighbour->SetAdjacent(true, static_cast<uint32_t>(isMeant ? mode : Disable));
        }
    }
}

void BuildingAdjacentRange::ClearHighlights() {
    // The list is emptied before the loop runs, so clearing again finds nothing left to do.
    for (BuildingAdjacentRange* source : std::exchange(sourceEntities, {})) {
        // Reads the field and not Projector(), which would create a projector just to hide it.
        if (source && source->adjacentRangeProjector) source->adjacentRangeProjector->Show(false);
    }
    for (BuildingEntity* neighbour : std::exchange(highlightedEntities, {})) {
        if (neighbour) neighbour->SetAdjacent(false, static_cast<uint32_t>(Enable));
    }
}

}  // namespace keepfront
