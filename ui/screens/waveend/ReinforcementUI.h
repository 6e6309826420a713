#pragma once

#include "ui/screens/waveend/BundleContainerUI.h"

namespace keepfront {

class WaveEndPresenter;

// The choice after a wave: one crate, or all of them when a threat was beaten. What has no room beside the
// others is reached by paging or dragging.
class ReinforcementUI : public UiBehaviour {
public:
    Ref<Label> reinforcementTitle, reinforcementDescription;
    Ref<ScrollRect> bundleScrollRect;
    Ref<BundleContainerUI> bundleContainer;
    Ref<StyledButton> nextButton, previousButton, grabAllBundlesBtn;
    Event<> onTaken;
    FIELDS(reinforcementTitle, reinforcementDescription, bundleScrollRect, bundleContainer, nextButton,
           previousButton, grabAllBundlesBtn, onTaken)
    ACTIONS(OnGrabAllBundlesPressed)

    void Initialize(WaveEndPresenter& presenter);
    void Show();  // the crates come

    void OnGrabAllBundlesPressed();

private:
    WaveEndPresenter* presenter = nullptr;
    TweenHandle paging;

    void MakeWayForTheLesson();
    void OnCardPick(size_t card);
    void Finish();
    bool IsPaged() const;
    void MoveBundleContainer(bool toTheRight);
    void UpdatePaging();
};

}  // namespace keepfront
