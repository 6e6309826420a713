/*
 * Fills a building's card and, in a separate component, draws its ground plan out of small
 * squares. The card takes its picture, counts and owner at once but leaves its tooltip to a
 * function that builds the text on request. The plan is rebuilt from the building's size and tile
 * mask at each Initialize, in the colour last set.
 */
#include "ui/parts/cards/BuildingUI.h"

#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"
#include "framework/util/FormatNumber.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/ids/FactionsType.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/FactionData.h"
#include "ui/parts/tooltips/TodaysTexts.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(BuildingUI)
COMPONENT(BuildingFootprintIcon)

void BuildingUI::Initialize(const BuildingData& building, int32_t count, float damageDone,
                            ProgressionState state) {
    ShowState(state);
    ShowCount(count);
    icon->SetSprite(ContentPictures::Of(building));
    SetGrey(state == ProgressionState::Locked);
    ShowFaction(building);
    // A negative value reads as 0 here, while the tooltip gets it unchanged.
    if (damageLabel) damageLabel->SetText(FormatNumber::FormatFloatByK(std::max(damageDone, 0.0f), 100000));
    // The function holds the building by reference, so the data must live for as long as the
    // tooltip can be asked for.
    Explain([this, &building, damageDone] {
        return TooltipData{.title = building.buildingNameLocString.Text(),
                           .description = TodaysTexts::Of(building),
                           .statValue = damageDone,
                           .unlockText = UnlockText(building.gameplayUnlockConditions)};
    });
}

// Whose it is: the headquarters of a faction, or a tower whose blueprint only one of them has.
void BuildingUI::ShowFaction(const BuildingData& building) {
    if (!factionIcon) return;
    const FactionData* owner = nullptr;
    for (const std::string& id : FactionsType::Keys) {
        const FactionData* faction = FactionData::ResourceLoad(id);
        // The first faction that matches is kept, and ids without data are passed over.
        if (!owner && faction && faction->hqType == building.name) owner = faction;
    }
    // The headquarters' owner shows in every state, but a blueprint's owner only once the building
    // is known.
    if (!owner && progressionState == ProgressionState::Known) {
        auto& all = Database::All<BlueprintData>();
        auto blueprint = std::ranges::find_if(
            all, [&](const BlueprintData* one) { return one->towersType == building.name; });
        if (blueprint != all.end()) owner = FactionData::ResourceLoad((*blueprint)->factionType);
    }
    factionIcon->GetObject().SetActive(owner);
    if (owner) factionIcon->SetSprite(ContentPictures::Of(*owner));
}

void BuildingFootprintIcon::Initialize(const BuildingData& building) {
    while (GetTransform().ChildCount()) DestroyNow(&GetTransform().Children().back()->object);
    int width = building.sizeWidth, height = building.sizeHeight;
    auto length = [&](int cells) { return cellSize * cells + Gap * (cells - 1); };
    // Gaps lie only between cells: three cells take three cell sizes and two gaps.
    GetRectTransform().SetSizeDelta({length(width), length(height)});
    for (int i = 0; i < width * height; i++) {
        // The mask runs row by row and needs an entry for every cell, as at() throws past its end.
        // An empty mask means a full rectangle.
        if (!building.tilePositions.empty() && !building.tilePositions.at(i)) continue;
        SceneObject* tile = SceneObject::Create("Tile", &GetTransform());
        auto* rect = tile->Add<RectTransform>();
        rect->SetAnchors({0, 1}, {0, 1});
        rect->SetPivot({0, 1});
        rect->SetSizeDelta(Vector2(cellSize));
        // At width 3, tile 5 is column 2 of row 1: two steps right and one down, down being
        // negative from the top left anchor.
        rect->SetAnchoredPosition(Vector2(i % width, -(i / width)) * (cellSize + Gap));
        tile->Add<Picture>([&](Picture& made) { made.SetColor(color); });
    }
}

void BuildingFootprintIcon::ChangeTileColor(const Color& value) {
    // Kept as well as applied, so tiles made by a later Initialize get it too.
    color = value;
    for (auto* tile : GetObject().GetAllInChildren<Picture>(true)) tile->SetColor(value);
}

}  // namespace keepfront
