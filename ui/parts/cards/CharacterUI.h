#pragma once

#include "ui/parts/cards/EntityCard.h"

namespace keepfront {

class CharacterData;
class LiveStat;

// A foe or an ally.
class CharacterUI : public EntityCard {
public:
    Ref<SceneObject> border;
    FIELDS_OF(EntityCard, border)

    static constexpr float UnmetLight = 1.2f;  // of a foe without colours, who is dark by himself

    const std::string& CharacterId() const { return characterId; }
    UniversalTooltipTrigger* TooltipTrigger() const { return tooltipTrigger; }

    void Initialize(const std::string& characterId, int32_t count, const LiveStat* liveStat,
                    bool showProperties, bool showWeapons);
    // Nobody knows yet who it is.
    void Initialize(Sprite* sprite);

    void SetCodexActive(bool value) override;
    void SetTooltipActive(bool value) { tooltipTrigger->GetObject().SetActive(value); }
    void ShowBorder(bool value);
    // Hands over what the tooltip would say.
    void SetTooltipCallback(std::function<void(const TooltipData&)> callback) {
        tooltipTrigger->tooltipAlternateCallback = std::move(callback);
    }

private:
    std::string characterId;
};

}  // namespace keepfront
