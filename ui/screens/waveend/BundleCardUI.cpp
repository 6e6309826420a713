/*
 * Shows a crate of rewards as one card to press. BundleCardUI chooses columns, cell size and
 * template from the number of items and the room it is given, then creates and fills one item per
 * reward. An item shows a blueprint, a doctrine or plain stores and hides the parts that its kind
 * doesn't use. CrateFeedback handles the pointer: it holds back highlighting until the mouse has
 * really moved, keeps presses on a tooltip from picking the crate, and lifts the card while it is
 * chosen.
 */
#include "ui/screens/waveend/BundleCardUI.h"

#include "engine/core/Colors.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/scene/Template.h"
#include "game/data/effects/EffectTexts.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/BundleSettingsData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/rewards/BlueprintCard.h"
#include "ui/parts/tooltips/BuildingTooltip.h"
#include "ui/parts/tooltips/PropertyTexts.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(BundleCardItemUI)
COMPONENT(BundleCardUI)
COMPONENT(CrateFeedback)

static void Show(const Component* one, bool isSeen) { one->GetObject().SetActive(isSeen); }

void BundleCardItemUI::Initialize(const BundleCardItem& newItem, bool isReinforcementItem) {
    item = newItem;
    // Stores are what is left when there is neither skill nor blueprint; ShowStores then tells
    // them apart by rewardType.
    bool isStores = !item.skillData && !item.blueprintData;
    for (const Component* one :
         std::initializer_list<Component*>{icon, buildingFootprintIcon, tooltipTrigger})
        Show(one, item.blueprintData);
    for (const Component* one : std::initializer_list<Component*>{medal, descriptionField})
        Show(one, item.skillData);
    for (const Component* one : std::initializer_list<Component*>{quantityField, currencyIcon})
        Show(one, isStores);
    Show(rarityIcon, !isStores);
    // Hidden for all kinds first; ShowDoctrine turns it on again for a skill that belongs to a
    // tower.
    Show(buildingIcon, false);
    priceTag->SetActive(item.blueprintData);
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
    price->SetText(std::to_string(BlueprintCard(blueprint).Cost()));
    priceCurrency->SetSprite(ContentPictures::Of(blueprint.costCurrencyType));
    buildingFootprintIcon->Initialize(building);
    const auto& rarities = GlobalSettingsData::Instance().blueprintSettings;
    // rarityIndex counts from 1, so rarity 2 asks for entry 1, while the icon's count gets the 2
    // itself.
    ShowRarity(rarities.GetRarityData(blueprint.rarityIndex - 1), blueprint.rarityIndex);
    // Made when the tooltip asks and not now, so item must still hold its blueprint then.
    tooltipTrigger->getTooltipData = [this] { return GenerateTooltipData(); };
    RingWhileExplained();
}

void BundleCardItemUI::RingWhileExplained() {
    tooltipTrigger->OnStatusChanged.Add(this, [this](bool isShown) {
        // White with alpha 0 makes the ring invisible.
        background->SetRing(isShown ? *NamedColor("lamp") : Color{1, 1, 1, 0});
    });
}

TooltipData BundleCardItemUI::GenerateTooltipData() const {
    const BlueprintData& blueprint = *item.blueprintData;
    TooltipData data = TooltipOf(BuildingData::ResourceLoadRegular(blueprint.towersType));
    data.currencyType = blueprint.costCurrencyType;
    data.costValue = static_cast<float>(BlueprintCard(blueprint).Cost());
    return data;
}

void BundleCardItemUI::ShowDoctrine(const SkillData& skill) {
    typeLabel->SetKey("UI.DoctrineCode", {skill.Code()});
    titleField->SetKey(skill.skillTitleLocString.key);
    descriptionField->SetKey(EffectTexts::OfferKey(skill.skillDescriptionLocString.key));
    const ContentPictures::Medal& look = ContentPictures::Of(skill);
    medalIcon->SetSprite(look.Icon());
    medal->SetColors(look.light, look.color);
    // A skill with useCode set shows no tower, even if it has one.
    if (const BuildingData* tower = skill.useCode ? nullptr : BuildingOf(skill)) {
        Show(buildingIcon, true);
        buildingIcon->SetSprite(ContentPictures::Of(*tower));
    }
    ExplainKeywords(skill);
    const auto& rarities = GlobalSettingsData::Instance().doctrineSettings;
    ShowRarity(rarities.GetRarityData(skill.rarityIndex - 1), skill.rarityIndex);
}

// The medal tells what the keywords mean; it stands where a building has its chip.
void BundleCardItemUI::ExplainKeywords(const SkillData& skill) {
    const bool explains = PropertyTexts::HasKeyword(skill.skillDescriptionLocString.Text());
    // Initialize has hidden the trigger for a skill; it comes back only where there is a keyword
    // to explain.
    Show(tooltipTrigger, explains);
    if (!explains) return;
    tooltipTrigger->GetTransform().Find("Chip")->object.SetActive(false);
    // Keeps a reference to the skill and not a copy, so the skill must live as long as the tooltip
    // can ask.
    tooltipTrigger->getTooltipData = [&skill] {
        const std::string& description = skill.skillDescriptionLocString.Text();
        return TooltipData{.title = skill.skillTitleLocString.Text(),
                           .properties = PropertyTexts::GetKeywordDefinitions(description)};
    };
    RingWhileExplained();
}

void BundleCardItemUI::ShowStores() {
    struct Stores {
        CurrencyType currency;
        const char *name, *color;
    };
    using enum CurrencyType;
    // Whatever is neither Supply nor Reconnaissance falls through to Tech, so a further kind of
    // stores needs its own branch here.
    Stores stores = item.rewardType == BundleRewardType::Supply
                        ? Stores{Supply, "Currencies.Supply.name", "supply"}
                    : item.rewardType == BundleRewardType::Reconnaissance
                        ? Stores{Reconnaissance, "Currencies.Reconnaissance.name", "recon"}
                        : Stores{Tech, "Currencies.Tech.name", "tech"};
    background->SetLook("stores");
    chart->SetColor(*NamedColor("open-track 35%"));
    typeLabel->SetKey("UI.Stores");
    typeLabel->SetColor(*NamedColor("mute"));
    titleField->SetKey(stores.name);
    titleField->SetColor(*NamedColor("bone"));
    // The plus is written out too: 5 becomes +5.
    quantityField->SetText(fmt::format("{:+}", item.quantity));
    quantityField->SetColor(*NamedColor(stores.color));
    currencyIcon->SetSprite(ContentPictures::Of(stores.currency));
    currencyIcon->SetColor(*NamedColor(stores.color));
}

void BundleCardItemUI::ShowRarity(const BlueprintRarityData& rarity, int32_t rarityIndex) {
    background->SetLook(rarity.backgroundSprite);
    Color lines = rarity.textColor;
    // Only the copy is made faint; the footprint tiles below get the rarity's color unchanged.
    lines.a = 0.24f;
    chart->SetColor(lines);
    rarityIcon->SetSprite(rarity.raritySprite);
    rarityIcon->SetCount(rarityIndex, 3);
    rarityIcon->SetColor(rarity.iconColor);
    buildingFootprintIcon->ChangeTileColor(rarity.textColor);
}

// -- crates ---------------------------------------------------------------------------

constexpr float Gap = 13, Side = 48, Ends = 61;

// Up to three things lie one below the other; more of them in two rows.
static size_t ColumnsOf(size_t count) { return count > 3 ? (count + 1) / 2 : 1; }
// The length of a row with gaps between neighbors: 2 cells of 300 take 600 + 13 = 613. The count
// must be at least 1, as count - 1 is unsigned and would wrap around at 0.
static float Inner(float size, size_t count) { return size * count + Gap * (count - 1); }

float BundleCardUI::LeastWidth(const BundleCard& card) {
    const size_t count = card.items.size();
    // Three items lie in one column and are measured by LowWidth, other counts by NarrowWidth.
    // Four items need 48 + 2 * NarrowWidth + 13.
    return Side + Inner(count == 3 ? LowWidth : NarrowWidth, ColumnsOf(count));
}

void BundleCardUI::Initialize(const BundleCard& card, bool isReinforcementItem, float room) {
    size_t count = card.items.size(), columns = ColumnsOf(count);
    // Rounds up: 5 items in 3 columns give (5 + 2) / 3 = 2 rows. An empty card counts as one row,
    // which keeps Inner from a count of 0.
    size_t rows = std::max<size_t>((count + columns - 1) / columns, 1);
    // What the sides and gaps leave, shared among the columns: a room of 700 with 2 columns gives
    // (700 - 48 - 13) / 2 = 319.5.
    float width = (room - Side - Gap * (columns - 1)) / columns;
    const auto& templates = Database::Settings<BundleSettingsData>();
    // More than two rows come about only with exactly three items, since four or more are spread
    // over two.
    const std::string& look = rows > 2             ? templates.lowCardItemTemplate
                              : width < RoomyWidth ? templates.narrowCardItemTemplate
                                                   : templates.standardCardItemTemplate;
    // Cells stop shrinking at NarrowWidth, so in too small a room the crate becomes wider than the
    // room. Its size below follows from the cells.
    Vector2 cell(std::clamp(width, NarrowWidth, MostWidth), rows > 2 ? 288 : 387);
    for (auto& [container, isFirst] : {std::pair(firstRowContainer, true), {secondRowContainer, false}}) {
        container->columns = static_cast<int>(columns);
        container->cellSize = cell;
        container->GetObject().SetActive(isFirst || count > 1);
    }
    for (size_t i = 0; i < count; i++) {
        // Deals in a pattern of four: items 0 and 3 go to the first row, 1 and 2 to the second.
        // Five items give 0, 3, 4 above and 1, 2 below; of three, 0 lies above, and 1 and 2 follow
        // under each other in the second container.
        GridLayoutGroup& row = i % 4 == 0 || i % 4 == 3 ? *firstRowContainer : *secondRowContainer;
        // A template listed for the reward type beats the one chosen by size.
        const std::string* own = templates.cardItemTemplates.Find(card.items[i].rewardType);
        auto* item =
            Template::Load(own ? *own : look)->Instantiate(&row.GetTransform())->Get<BundleCardItemUI>();
        item->GetObject().name = fmt::format("{}_{}", NameOf(card.items[i].rewardType), i + 1);
        item->Initialize(card.items[i], isReinforcementItem);
        cardItemsUI.emplace_back(item);
    }
    Vector2 size(Side + Inner(cell.x, columns), Ends + Inner(cell.y, rows));
    GetRectTransform().SetSizeDelta(size);
    box->SetSizeDelta(size);
    if (rows > 2) box->Get<CrateFeedback>()->height = 8;  // right under the line above it
    button->onClick.Add(this, [this] {
        BlockButtonInteraction();
        // The callback is taken out before it is called, so a second click finds null and picks
        // nothing.
        if (auto pick = std::exchange(OnCardPick, nullptr)) pick();
    });
}

void CrateFeedback::OnEnable() {
    // A crate may appear right under a resting mouse; the position is kept so that this alone
    // doesn't highlight it.
    restingMouse = Input::MousePosition();
    SetPointable(false);
    SelectableFeedback::OnEnable();
}

void CrateFeedback::OnUpdate() {
    // Waits until the event system is ready and the mouse is at least the drag threshold away from
    // its resting place. Once restingMouse is empty, later updates end at the first test.
    if (!restingMouse || !EventSystem::IsReady(GetObject()) ||
        glm::distance(Input::MousePosition(), *restingMouse) <
            static_cast<float>(EventSystem::DragThreshold()))
        return;
    restingMouse.reset();
    SetPointable(true);
    // The pointer may already lie on the crate, so the state is applied anew without waiting for
    // it to enter again.
    Get<IStyledSelectable>()->OnStateUpdate();
}

// Who presses a tooltip doesn't take what lies behind it, nor with the second half of a double click.
void CrateFeedback::OnPointerDown(PointerEventData& data) {
    constexpr double DoubleClick = 0.5;  // also a slow one
    // A press on a tooltip at 10.0 refuses clicks until 10.5, so a second press at 10.2 is refused
    // even if the tooltip is gone by then.
    if (TooltipView::Covers(data.position)) coveredUntil = Time::RealNow() + DoubleClick;
    if (Time::RealNow() < coveredUntil) data.eligibleForClick = false;
}

void CrateFeedback::SetPointable(bool value) {
    // Reaches each feedback on this object, or the others would still highlight while this one
    // waits.
    for (SelectableFeedback* one : GetObject().GetAll<SelectableFeedback>()) one->onHighlighted = value;
}

void CrateFeedback::OnStateTransition(StyledSelectableState newState) {
    using enum StyledSelectableState;
    bool isChosen = newState == Highlighted || newState == Pressed || newState == Selected;
    if (auto* plate = Get<Plate>()) plate->SetRing(isChosen ? *NamedColor("lamp") : Color{1, 1, 1, 0});
    float to = isChosen ? height : 0;
    // risen is the present height and not the last goal, so a card already in place starts no
    // fade.
    if (to == risen) return;
    Fade([this, from = risen, to](float share) {
        // Starts from the present height: with height 8, a card turned back halfway sinks from 4
        // to 0 without a jump.
        risen = from + (to - from) * share;
        Get<RectTransform>()->SetAnchoredPosition({0, risen});
    });
}

}  // namespace keepfront
