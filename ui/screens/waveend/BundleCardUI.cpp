#include "ui/screens/waveend/BundleCardUI.h"

#include "engine/core/Colors.h"
#include "engine/scene/Template.h"
#include "game/Services.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/BundleSettingsData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/rules/CurrenciesService.h"
#include "ui/toolkit/cards/ContentPictures.h"
#include "ui/toolkit/tooltips/PropertyTexts.h"

namespace keepfront {

COMPONENT(BundleCardItemUI)
COMPONENT(BundleCardUI)
COMPONENT(CrateFeedback)

static void Show(const Component* one, bool isSeen) { one->GetObject().SetActive(isSeen); }

void BundleCardItemUI::Initialize(const BundleCardItem& newItem, bool isReinforcementItem) {
    item = newItem;
    bool isStores = !item.skillData && !item.blueprintData;
    for (const Component* one :
         std::initializer_list<Component*>{icon, buildingFootprintIcon, tooltipTrigger})
        Show(one, item.blueprintData);
    for (const Component* one : std::initializer_list<Component*>{medal, descriptionField})
        Show(one, item.skillData);
    for (const Component* one : std::initializer_list<Component*>{quantityField, currencyIcon})
        Show(one, isStores);
    Show(rarityIcon, !isStores);
    Show(buildingIcon, false);
    if (item.blueprintData) {
        ShowBlueprint(*item.blueprintData);
    } else if (item.skillData) {
        ShowDoctrine(*item.skillData);
    } else {
        ShowStores();
    }
    if (isReinforcementItem) confetti->Play();
}

void BundleCardItemUI::ShowBlueprint(const BlueprintData& blueprint) {
    const BuildingData& building = BuildingData::ResourceLoadRegular(blueprint.towersType);
    typeLabel->SetKey("UI.Blueprint");
    titleField->SetKey(building.buildingNameLocString.key);
    icon->SetSprite(ContentPictures::Of(building));
    buildingFootprintIcon->Initialize(building);
    const auto& rarities = GlobalSettingsData::Instance().blueprintSettings;
    ShowRarity(rarities.GetRarityData(blueprint.rarityIndex - 1), blueprint.rarityIndex);
    tooltipTrigger->getTooltipData = [this] { return GenerateTooltipData(); };
    tooltipTrigger->OnStatusChanged.Add(this, [this](bool isShown) {
        background->SetRing(isShown ? *NamedColor("lamp") : Color{1, 1, 1, 0});
    });
}

TooltipData BundleCardItemUI::GenerateTooltipData() const {
    const BlueprintData& blueprint = *item.blueprintData;
    const BuildingData& building = BuildingData::ResourceLoadRegular(blueprint.towersType);
    std::string description = building.buildingDescriptionLocString.Text();
    return {.title = building.buildingNameLocString.Text(),
            .description = description,
            .currencyType = blueprint.costCurrencyType,
            .costValue = static_cast<float>(blueprint.cost),
            .weaponSlotDatas = building.weaponSlots,
            .properties = PropertyTexts::GetKeywordDefinitions(description)};
}

// The tower whose doctrine it is.
static const BuildingData* TowerOf(const SkillData& skill) {
    if (skill.useCode || skill.effects.empty() || skill.effects[0]->includeFilters.empty()) return nullptr;
    return Database::Find<BuildingData>(skill.effects[0]->includeFilters[0].towersType);
}

void BundleCardItemUI::ShowDoctrine(const SkillData& skill) {
    typeLabel->SetKey("UI.DoctrineCode", {skill.Code()});
    titleField->SetKey(skill.skillTitleLocString.key);
    descriptionField->SetKey(skill.skillDescriptionLocString.key);
    const ContentPictures::Medal& look = ContentPictures::Of(skill);
    medalIcon->SetSprite(look.Icon());
    medal->SetColors(look.light, look.color);
    if (const BuildingData* tower = TowerOf(skill)) {
        Show(buildingIcon, true);
        buildingIcon->SetSprite(ContentPictures::Of(*tower));
    }
    const auto& rarities = GlobalSettingsData::Instance().doctrineSettings;
    ShowRarity(rarities.GetRarityData(skill.rarityIndex - 1), skill.rarityIndex);
}

void BundleCardItemUI::ShowStores() {
    struct Stores {
        CurrencyType currency;
        std::optional<CurrencyType> multiplier;
        const char *name, *color;
    };
    using enum CurrencyType;
    Stores stores = item.rewardType == BundleRewardType::Supply
                        ? Stores{Supply, SupplyMultiplier, "Currencies.Supply.name", "supply"}
                    : item.rewardType == BundleRewardType::Reconnaissance
                        ? Stores{Reconnaissance, ReconMultiplier, "Currencies.Reconnaissance.name", "recon"}
                        : Stores{Tech, {}, "Currencies.Tech.name", "tech"};
    auto amount = static_cast<float>(item.quantity);
    if (stores.multiplier && amount > 0)
        amount *= Services::CurrenciesService().Get(CurrencySpace::Live, *stores.multiplier);
    background->SetLook("stores");
    chart->SetColor(*NamedColor("open-track 35%"));
    typeLabel->SetKey("UI.Stores");
    typeLabel->SetColor(*NamedColor("mute"));
    titleField->SetKey(stores.name);
    titleField->SetColor(*NamedColor("bone"));
    quantityField->SetText(fmt::format("{:+}", amount));
    quantityField->SetColor(*NamedColor(stores.color));
    currencyIcon->SetSprite(ContentPictures::Of(stores.currency));
    currencyIcon->SetColor(*NamedColor(stores.color));
}

void BundleCardItemUI::ShowRarity(const BlueprintRarityData& rarity, int32_t rarityIndex) {
    background->SetLook(rarity.backgroundSprite);
    Color lines = rarity.textColor;
    lines.a = 0.24f;
    chart->SetColor(lines);
    rarityIcon->SetCount(rarityIndex, 3);
    rarityIcon->SetColor(rarity.iconColor);
    buildingFootprintIcon->ChangeTileColor(rarity.textColor);
}

// -- crates ---------------------------------------------------------------------------

// Two rows: what stands alone in its row is as wide as the crate.
void BundleCardUI::Initialize(const BundleCard& card, bool isReinforcementItem) {
    static constexpr float Wide = 629, Narrow = 440, Gap = 13, Height = 387, Side = 48, Ends = 61;
    std::vector<const BundleCardItem*> rows[2];
    for (size_t i = 0; i < card.items.size(); i++) rows[i % 4 == 1 || i % 4 == 2].push_back(&card.items[i]);
    size_t columns = std::max(rows[0].size(), rows[1].size());
    const auto& templates = Database::Settings<BundleSettingsData>();
    for (int row : {0, 1}) {
        RectTransform& container = row ? *secondRowContainer : *firstRowContainer;
        container.GetObject().SetActive(!rows[row].empty());
        const std::string& look =
            rows[row].size() > 1 ? templates.narrowCardItemTemplate : templates.standardCardItemTemplate;
        for (const BundleCardItem* item : rows[row]) {
            auto* made =
                Template::Load(look)->Instantiate(&container.GetTransform())->Get<BundleCardItemUI>();
            made->GetObject().name =
                fmt::format("{}_{}", NameOf(item->rewardType), item - card.items.data() + 1);
            made->Initialize(*item, isReinforcementItem);
            cardItemsUI.emplace_back(made);
        }
    }
    auto inner = [](float size, size_t count) { return size * count + Gap * (count - 1); };
    Vector2 size(Side + (columns > 1 ? inner(Narrow, columns) : Wide),
                 Ends + inner(Height, rows[1].empty() ? 1 : 2));
    GetRectTransform().SetSizeDelta(size);
    box->SetSizeDelta(size);
    button->onClick.Add(this, [this] {
        BlockButtonInteraction();
        if (auto pick = std::exchange(OnCardPick, nullptr)) pick();
    });
}

void CrateFeedback::OnStateTransition(StyledSelectableState newState) {
    using enum StyledSelectableState;
    bool isChosen = newState == Highlighted || newState == Pressed || newState == Selected;
    if (auto* plate = Get<Plate>()) plate->SetRing(isChosen ? *NamedColor("lamp") : Color{1, 1, 1, 0});
    float to = isChosen ? height : 0;
    if (to == risen) return;
    Fade([this, from = risen, to](float share) {
        risen = from + (to - from) * share;
        Get<RectTransform>()->SetAnchoredPosition({0, risen});
    });
}

}  // namespace keepfront
