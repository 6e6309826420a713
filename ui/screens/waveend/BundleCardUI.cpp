#include "ui/screens/waveend/BundleCardUI.h"

#include "engine/core/Colors.h"
#include "engine/scene/Template.h"
#include "game/Services.h"
#include "game/data/BlueprintData.h"
#include "game/data/BuildingData.h"
#include "game/data/SkillData.h"
#include "game/rules/CurrenciesService.h"
#include "ui/toolkit/cards/ContentPictures.h"

namespace keepfront {

COMPONENT(BundleCardItemUI)
COMPONENT(BundleCardUI)

void BundleCardItemUI::Initialize(const BundleCardItem& item) {
    medal->GetObject().SetActive(item.skillData);
    descriptionField->GetObject().SetActive(item.skillData);
    buildingIcon->GetObject().SetActive(item.blueprintData);
    bool isStores = !item.skillData && !item.blueprintData;
    quantityField->GetObject().SetActive(isStores);
    currencyIcon->GetObject().SetActive(isStores);
    rarityIcon->GetObject().SetActive(!isStores);
    if (item.blueprintData) {
        ShowBlueprint(*item.blueprintData);
    } else if (item.skillData) {
        ShowDoctrine(*item.skillData);
    } else {
        ShowStores(item);
    }
}

void BundleCardItemUI::ShowBlueprint(const BlueprintData& blueprint) {
    const BuildingData& building = BuildingData::ResourceLoadRegular(blueprint.towersType);
    typeLabel->SetKey("UI.Blueprint");
    titleField->SetText(building.buildingNameLocString.Text());
    buildingIcon->SetSprite(ContentPictures::Of(building));
    ShowRarity(blueprint.rarityIndex);
}

void BundleCardItemUI::ShowDoctrine(const SkillData& skill) {
    typeLabel->SetKey("UI.Doctrine");
    titleField->SetText(skill.skillTitleLocString.Text());
    descriptionField->SetText(skill.skillDescriptionLocString.Text());
    const ContentPictures::Medal& look = ContentPictures::Of(skill);
    medalIcon->SetSprite(look.Icon());
    medal->SetFaceColors(look.color, look.color);
    ShowRarity(skill.rarityIndex);
}

void BundleCardItemUI::ShowStores(const BundleCardItem& item) {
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
    if (stores.multiplier)
        amount *= Services::CurrenciesService().Get(CurrencySpace::Live, *stores.multiplier);
    background->SetLook("plate");
    typeLabel->SetKey("UI.Stores");
    typeLabel->SetColor(*NamedColor("mute"));
    titleField->SetKey(stores.name);
    titleField->SetColor(*NamedColor("bone"));
    quantityField->SetText(fmt::format("{:+}", amount));
    quantityField->SetColor(*NamedColor(stores.color));
    currencyIcon->SetSprite(ContentPictures::Of(stores.currency));
    currencyIcon->SetColor(*NamedColor(stores.color));
}

void BundleCardItemUI::ShowRarity(int32_t rarityIndex) {
    background->SetLook(rarityIndex >= 3 ? "copper" : rarityIndex == 2 ? "steel" : "card");
    rarityIcon->SetCount(rarityIndex, 3);
}

void BundleCardUI::Initialize(const BundleCard& card, std::function<void()> onCardPick) {
    for (const BundleCardItem& item : card.items) {
        if (item.IsEmpty()) continue;
        Template::Load("waveend/CrateItem")
            ->Instantiate(&container->GetTransform())
            ->Get<BundleCardItemUI>()
            ->Initialize(item);
    }
    button->onClick.Add(this, std::move(onCardPick));
}

}  // namespace keepfront
