/*
 * Declares the recap of a wave, with its numbers, its lists and the tooltip of its score. It is
 * initialized before it is shown, since the texts are filled in only there. From waking until it
 * is destroyed it listens to GameViewEvent messages, so that the tooltip can be cancelled from
 * elsewhere.
 */
#pragma once

#include "framework/messaging/MessageRelay.h"
#include "ui/parts/tooltips/TooltipUI.h"
#include "ui/screens/waveend/WaveStatisticsUI.h"
#include "ui/toolkit/GameViewEvent.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

// The order is fixed: a section comes in as a plain number, which also picks its title and its
// info.
ENUM(DetailSection, None, Doctrines, Buildings, Neutrals, Breakthroughs)

// What a wave has brought: its score, that of the run so far, and on request the lists behind the numbers.
class WaveRecapUI : public UiBehaviour, public IMessageObserver {
public:
    // The numbers, and the lists behind them; one gives way to the other, and both are off while
    // the recap is hidden.
    Ref<SceneObject> waveRecapCanvas, waveRecapDetailsCanvas;
    Ref<WaveStatisticsUI> statistics;
    Ref<Label> doctrinesTotalText, buildingsTotalText, neutralsTotalText, breakthroughsTotalText;
    Ref<StyledButton> doctrinesButton, buildingsButton, neutralsButton, breakthroughsButton;
    Ref<SceneObject> doctrinesCanvas, buildingsCanvas, neutralsCanvas, breakthroughsCanvas;
    Ref<Label> detailsTitleLabel, detailsInfoLabel, discoveryLabel, activeNeutralLabel, inactiveNeutralLabel;
    // Four are needed, in the order of DetailSection without None, so the first belongs to the
    // doctrines.
    std::vector<LocalizedString> infos;  // what each of the lists tells
    Ref<Label> currentWaveScoreText, totalScoreText;
    Ref<WaveScoreTooltipUI> waveScoreTooltip;
    Ref<ToggleGroup> toggleGroup;
    FIELDS(waveRecapCanvas, waveRecapDetailsCanvas, statistics, doctrinesTotalText, buildingsTotalText,
           neutralsTotalText, breakthroughsTotalText, doctrinesButton, buildingsButton, neutralsButton,
           breakthroughsButton, doctrinesCanvas, buildingsCanvas, neutralsCanvas, breakthroughsCanvas,
           detailsTitleLabel, detailsInfoLabel, discoveryLabel, activeNeutralLabel, inactiveNeutralLabel,
           infos, currentWaveScoreText, totalScoreText, waveScoreTooltip, toggleGroup)
    ACTIONS(ShowSection, CloseDetails, ShowTooltip, LeaveTooltip)

    void InitializeWaveRecap(const WaveEndSummaryViewData& data);
    void ShowWaveRecap();
    void HideWaveRecap();
    void TriggerTotalScoreAnimation();
    void DeselectAllToggles() { toggleGroup->SetAllTogglesOff(); }

    void ShowSection(int32_t section);
    void CloseDetails();
    // True if a list was open and is now closed, which tells the view that the key is used up.
    bool Back();  // from a list to the numbers
    void ShowTooltip() { waveScoreTooltip->Show(); }
    void LeaveTooltip();

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    // The relay is handed this very object, so OnDestroy has to take it out again.
    void OnWake() override { MessageRelay::Register<GameViewEvent>(this); }
    void OnDestroy() override { MessageRelay::UnregisterFromAll(this); }

private:
    void ShowScore();
    void ShowLists(DetailSection section);
    Routine CountUp();
};

}  // namespace keepfront
