#pragma once

#include "engine/ui/Plate.h"
#include "ui/parts/cards/EntityCard.h"

namespace keepfront {

class FactionData;
class ScrollRect;
class UniversalTooltipUI;

// What the codex says of an entry.
struct CodexPage {
    TooltipData texts;
    Sprite* picture = nullptr;
    std::string ground = "plate";                   // the look of the plate behind the picture
    std::optional<std::pair<Color, Color>> colors;  // of that plate, in place of its own
    const FactionData* faction = nullptr;           // whose it is
    bool isMet = true;
    bool isGrey = false;     // the picture has no colours,
    float greyLight = 0.5f;  // and only so much light
};

// Explains the chosen entry of the codex beside the list.
class CodexDetails : public UiBehaviour {
public:
    Ref<Plate> ground;
    Ref<Picture> picture, factionIcon;
    Ref<Label> nameLabel, factionLabel;
    Ref<SceneObject> factionGO, notSeenGO;
    Ref<UniversalTooltipUI> texts;
    Ref<ScrollRect> scrollView;
    FIELDS(ground, picture, factionIcon, nameLabel, factionLabel, factionGO, notSeenGO, texts, scrollView)

    void Show(CodexPage page);

private:
    void ShowPicture(const CodexPage& page);
};

}  // namespace keepfront
