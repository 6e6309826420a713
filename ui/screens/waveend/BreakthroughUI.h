#pragma once

#include "ui/parts/cards/CharacterUI.h"

namespace keepfront {

struct Breakthrough;

// A kind of foe that reached the headquarters, what it took, and an arrow to where its path comes in.
class BreakthroughUI : public UiBehaviour {
public:
    Ref<CharacterUI> card;
    Ref<Label> damageLabel;
    Ref<RectTransform> arrow;
    FIELDS(card, damageLabel, arrow)

    void Initialize(const Breakthrough& breakthrough);

protected:
    void OnUpdate() override;

private:
    Vector3 entry{0};
};

}  // namespace keepfront
