/*
 * Shows the hero or the faction of the current round, with the starting skills in the tooltip. It
 * registers for gameplay events when enabled and fills itself at GameBegin, since the round
 * service is asked for the current types only then; Initialize can also be called directly.
 */
#include "ui/parts/cards/EntityWithSkillUI.h"

#include "game/Services.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/HeroData.h"
#include "game/data/player/SkillData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/flow/GameRoundService.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(EntityWithSkillUI)

void EntityWithSkillUI::OnEnable() { MessageRelay::Register<GameplayEvent>(this); }

void EntityWithSkillUI::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameplayEvent::GameBegin) Initialize();
}

void EntityWithSkillUI::Initialize() {
    const GameRoundService& round = Services::GameRoundService();
    auto show = [this](Sprite* sprite, const LocalizedString& name, const auto& skills) {
        icon->SetSprite(sprite);
        // The skill ids are copied into the callback, but the name is held by reference, so the
        // hero or faction data must outlive it.
        Explain([&name, ids = std::vector<std::string>(skills.begin(), skills.end())] {
            return TooltipData{.title = name.Text(), .skills = ids};
        });
    };
    if (entityType == EntityType::Hero) {
        const HeroData& hero = HeroData::ResourceLoad(round.currentHeroType);
        show(ContentPictures::FaceOf(hero), hero.heroNameLocString, hero.startingSkills);
    } else if (const FactionData* faction = FactionData::ResourceLoad(round.currentFactionType)) {
        show(ContentPictures::Of(*faction->hqType), faction->factionNameLocString, faction->startingSkills);
    }
}

}  // namespace keepfront
