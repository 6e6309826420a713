/*
 * Fills a character's card in two ways: from an id, with picture, count and a detailed tooltip, or
 * from a bare sprite, tinted and shrunk, with a tooltip that names nobody. Both set the icon's
 * colour and scale, so neither form depends on what the other left there. The tooltip is put
 * together in a callback handed to Explain, not while the card is being filled.
 */
#include "ui/parts/cards/CharacterUI.h"

#include "engine/ui/Plate.h"
#include "game/data/fighters/CharacterData.h"
#include "game/flow/FtueManager.h"
#include "game/saved/LiveStats.h"
#include "ui/parts/tooltips/PropertyTexts.h"
#include "ui/parts/tooltips/TodaysTexts.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(CharacterUI)

constexpr const char* TooltipUnknownTitleText = "???";

// What it is and, of a foe, what to do about it.
static std::string Description(const CharacterData& character) {
    const std::string description = TodaysTexts::Of(character);
    const LocalizedString& hint = character.characterHintLocString;
    return hint.IsEmpty() ? description : description + "<br>" + hint.Text();
}

void CharacterUI::Initialize(const std::string& id, int32_t count, const LiveStat* liveStat,
                             bool showProperties, bool showWeapons) {
    characterId = id;
    const CharacterData& character = CharacterData::ResourceLoadEnemy(id);
    icon->SetSprite(ContentPictures::Of(character));
    icon->SetColor({});
    icon->GetTransform().SetLocalScale(Vector3(1));
    ShowCount(count);
    ShowBorder(false);
    // Without a live stat the tooltip gets -1, which keeps "no figure" apart from a real 0.
    float damage = liveStat ? liveStat->valueThisWave : -1;
    // The character is captured by reference, so its data must outlive the callback. The damage is
    // a copy taken now: it stays the same until Initialize runs again.
    Explain([&character, damage, showProperties, showWeapons] {
        // A lesson asks for these.
        if (character.name == "F07" || character.name == "F09" || character.name == "F10")
            FtueManager::DispatchFtueEvent(FtueEvent::OnThreatTapped);
        const LocalizedString& name = character.characterNameLocString;
        TooltipData data{.title = name.IsEmpty() ? TooltipUnknownTitleText : name.Text(),
                         .description = Description(character),
                         .statValue = damage};
        if (showProperties) data.properties = PropertyTexts::GetCharacterProperties(character);
        if (showWeapons)
            std::ranges::copy_if(character.weaponSlots, std::back_inserter(data.weaponSlotDatas),
                                 &WeaponSlotData::enable);
        return data;
    });
}

void CharacterUI::Initialize(Sprite* sprite) {
    icon->SetSprite(sprite);
    icon->SetColor({0.36f, 0.24f, 0.48f, 1});
    icon->GetTransform().SetLocalScale(Vector3(0.6f));
    ShowCount(0);
    Explain([] {
        return TooltipData{.title = TooltipUnknownTitleText, .description = Texts::Find("UI.UnknownFoe")};
    });
}

void CharacterUI::SetCodexActive(bool value) {
    // UnmetLight counts only when value is false; for a foe in his colours ShowGrey puts the light
    // back to 1.
    ShowGrey(*icon, !value, UnmetLight);
    if (auto* plate = Get<Plate>()) plate->SetLook(value ? "foe" : "unmet");
}

void CharacterUI::ShowBorder(bool value) {
    if (border) border->SetActive(value);
}

}  // namespace keepfront
