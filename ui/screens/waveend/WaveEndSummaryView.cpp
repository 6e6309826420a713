/*
 * Shows the summary page of a wave and passes on the player's consent to it. SetViewData writes
 * the heading and keeps the data, from which Initialize fills the statistics and then picks the
 * sections to show. While the page is open the music is dampened and the HUD is told to fade;
 * TransitionOut takes back both.
 */
#include "framework/messaging/MessageRelay.h"
#include "game/data/signals/GameplayMessages.h"
#include "presentation/sound/MusicPlayer.h"
#include "ui/screens/waveend/WaveStatisticsUI.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

// All that the player has at the end of a wave, on one page.
class WaveEndSummaryView : public BasicWindow, public IViewDataReceiver<WaveEndSummaryViewData> {
public:
    Ref<Label> waveExterminatedTMP;
    LocalizedString waveExterminatedLocString;
    Ref<SceneObject> buildingsSectionContainer, neutralBuildingsSectionContainer, doctrinesSectionContainer,
        breakthroughsSectionContainer;
    Ref<WaveStatisticsUI> statistics;
    FIELDS_OF(BasicWindow, waveExterminatedTMP, waveExterminatedLocString, buildingsSectionContainer,
              neutralBuildingsSectionContainer, doctrinesSectionContainer, breakthroughsSectionContainer,
              statistics)

    void SetViewData(const ViewData<WaveEndSummaryViewData>& newData) override {
        viewData = newData;
        waveExterminatedTMP->SetKey(waveExterminatedLocString.key, {std::to_string(viewData.WaveId)});
    }

    void Initialize(ViewActionComplete onInitializationComplete) override {
        // Has to come first: the counts that decide below which sections show are read from
        // statistics. A count of 0 hides its whole section.
        statistics->Initialize(viewData);
        buildingsSectionContainer->SetActive(statistics->buildingsOwned > 0);
        neutralBuildingsSectionContainer->SetActive(statistics->NeutralsOwned() > 0);
        doctrinesSectionContainer->SetActive(statistics->doctrinesOwned > 0);
        breakthroughsSectionContainer->SetActive(statistics->foesArrived > 0);
        BasicWindow::Initialize(std::move(onInitializationComplete));
    }

    void TransitionIn() override {
        BasicWindow::TransitionIn();
        // There may be no music player; the HUD is told all the same. Both steps have their
        // counterpart in TransitionOut, and one added here needs its own there.
        if (MusicPlayer* music = MusicPlayer::Instance()) music->DampenMusicVolume();
        Signal<GameplayMobileEvent::ReduceHudOpacity>::Send(true);
    }
    void TransitionOut(ViewActionComplete onOutComplete) override {
        BasicWindow::TransitionOut(std::move(onOutComplete));
        if (MusicPlayer* music = MusicPlayer::Instance()) music->RestoreMusicVolume();
        Signal<GameplayMobileEvent::ReduceHudOpacity>::Send(false);
    }

private:
    WaveEndSummaryViewData viewData;

    void OnYesButtonPress() override {
        // The callback may be empty. If set, it runs before the base handles the button.
        if (viewData.OnWaveEndConfirmed) viewData.OnWaveEndConfirmed();
        BasicWindow::OnYesButtonPress();
    }
};
COMPONENT(WaveEndSummaryView)

}  // namespace keepfront
