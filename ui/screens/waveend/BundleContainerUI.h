#pragma once

#include "ui/screens/waveend/BundleCardUI.h"

namespace keepfront {

struct BundleKit;

// The crates of a pack, side by side. What is taken comes forward and opens before the player's eyes, and in
// the end its contents fly where they belong.
class BundleContainerUI : public UiBehaviour {
public:
    Ref<RectTransform> loose;  // where things go that have left their row
    Ref<Confetti> confetti;    // for the moment of opening
    FIELDS(loose, confetti)

    std::vector<Ref<BundleCardUI>> cardsUI;  // in the order of the pack

    // Inactive until they arrive; the pick tells the place in the pack.
    void Fill(const BundleKit& kit, const std::string& cardTemplate, bool isReinforcementItem,
              const std::function<void(size_t)>& onCardPick);
    void Arrive(size_t most);  // the first so many, one after another
    void BlockButtons();
    void InitTooltipAnchors();  // where the crates are now

    void Take(size_t card);
    void TakeAll();
    Routine Opened();  // ends when the player has seen what he got
    Routine Unpack();  // ends when nothing is left to see

private:
    std::vector<Ref<BundleCardUI>> taken;
    double openUntil = 0;

    void Open();
    void SendHome(BundleCardItemUI& item, float delay);
};

}  // namespace keepfront
