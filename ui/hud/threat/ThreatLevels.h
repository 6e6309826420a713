#pragma once

#include "engine/core/Ordered.h"
#include "engine/ui/Controls.h"
#include "game/flow/ThreatLevel.h"
#include "ui/parts/cards/CharacterUI.h"

namespace keepfront {

// A round from which new foes come: what they are called together, and a card for each. Who hasn't been
// announced yet is hidden.
class ThreatLevelUI : public UiBehaviour {
public:
    Ref<Label> nameLabel, waveCountLabel;
    LocalizedString waveCountLocString;
    Ref<RectTransform> container;
    Ref<SceneObject> warningIconGO, incomingIconGO;
    FIELDS(nameLabel, waveCountLabel, waveCountLocString, container, warningIconGO, incomingIconGO)

    // What the tooltip of a card would say, which stands beside the list instead.
    Event<const TooltipData&> OnThreatTooltipCallback;

    // Threats of the same round share it.
    void Initialize(const ThreatLevel& level, const std::vector<const EnemySwarmData*>& swarms,
                    int32_t roundIndex);
    bool UpdateUI(int32_t roundIndex);  // whether the round has come
    // Round the foe that the player reads about.
    void SetBorder(const TooltipData& shown);

protected:
    void OnWake() override;

private:
    struct Foe {
        const EnemySwarmData* swarm;
        Ref<CharacterUI> card;
        bool isRevealed = false;

        void Reveal();
    };
    std::optional<ThreatLevel> threatLevel;  // a copy, since the run's own may go first
    std::vector<Foe> foes;
    Color nameLabelStartColor, waveCountLabelStartColor;

    void UpdateHeader(int32_t round);
};

// The list of the threat report, and beside it what is known of the foe that was pressed last.
class ThreatLevels : public UiBehaviour {
public:
    Ref<RectTransform> container;
    Ref<SceneObject> tooltipParent, tooltipHint;  // the hint stands there until somebody is pressed
    Ref<Label> tooltipTitle, tooltipDescription;
    Ref<ScrollRect> scrollView;
    FIELDS(container, tooltipParent, tooltipHint, tooltipTitle, tooltipDescription, scrollView)

    void Initialize(int32_t currentRound);
    void UpdateUI(int32_t currentRound);

private:
    OrderedMap<int32_t, Ref<ThreatLevelUI>> rows;  // by their round
    std::vector<Ref<SceneObject>> propertyUIs;

    void TooltipCallback(const TooltipData& data);
};

}  // namespace keepfront
