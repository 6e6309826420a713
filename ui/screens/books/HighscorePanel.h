#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"

namespace keepfront {

struct HighScore;

// One of the best runs: who led it, how far it came, and how it ended.
class HighscorePanel : public UiBehaviour {
public:
    Ref<Label> rankTxt, commanderTxt, waveTxt, highscoreTxt, frontierModeTxt;
    Ref<Plate> commanderGround, winLoseBGImg;
    Ref<Picture> commanderImage, factionImage, deathOrEndlessImage;
    Ref<SceneObject> frontierModeObject;
    Ref<Sprite> spriteDead, spriteEndless;
    std::string lookLose = "lost", lookWin = "won";  // of the plate behind it all
    FIELDS(rankTxt, commanderTxt, waveTxt, highscoreTxt, frontierModeTxt, commanderGround, winLoseBGImg,
           commanderImage, factionImage, deathOrEndlessImage, frontierModeObject, spriteDead, spriteEndless,
           lookLose, lookWin)

    void SetData(int32_t rank, const HighScore& score);

private:
    void ShowOutcome(const HighScore& score);
};

}  // namespace keepfront
