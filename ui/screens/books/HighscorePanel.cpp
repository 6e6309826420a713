/*
 * Fills one row of the high scores from a rank and a saved run. It expects a fresh panel, since
 * images that are hidden for an unknown hero aren't shown again here.
 */
#include "ui/screens/books/HighscorePanel.h"

#include "engine/core/Colors.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/HeroData.h"
#include "game/meta/HighscoreSaveComponent.h"
#include "ui/toolkit/ContentPictures.h"
#include "ui/toolkit/Formatted.h"

namespace keepfront {

COMPONENT(HighscorePanel)

void HighscorePanel::SetData(int32_t rank, const HighScore& score) {
    rankTxt->SetText(std::to_string(rank));
    // A save may tell of a hero whom this version doesn't know.
    if (const auto* hero = Database::Find<HeroData>(score.HeroId)) {
        const FactionData& faction = *hero->factionType;
        auto [top, bottom] = ContentPictures::GroundOf(faction);
        commanderGround->SetFaceColors(top, bottom);
        commanderImage->SetSprite(ContentPictures::FaceOf(*hero));
        commanderTxt->SetKey(hero->heroNameLocString.key);
        factionImage->SetSprite(ContentPictures::Of(faction));
    } else {
        // The bare id stands in for the name.
        commanderTxt->SetText(score.HeroId);
        commanderImage->GetObject().SetActive(false);
        factionImage->GetObject().SetActive(false);
    }
    // Death during the wave after the saved one counts: WaveId 12 shows 13 when dead, otherwise
    // 12.
    waveTxt->SetText(std::to_string(score.WaveId + (score.Dead ? 1 : 0)));  // the one that put the lamp out
    // Cuts and doesn't round: 1234.9 becomes 1234.
    highscoreTxt->SetText(FormattedNumber(std::trunc(score.Score)));
    ShowOutcome(score);
    // Zero still shows the mode; only a negative count hides it.
    frontierModeObject->SetActive(score.FrontierModCount >= 0);
    frontierModeTxt->SetText(std::to_string(score.FrontierModCount));
}

void HighscorePanel::ShowOutcome(const HighScore& score) {
    // An endless run counts as won even if it ended in death, and shows the endless sign. A run
    // that was won without going on shows no sign.
    bool isLost = score.Dead && !score.Endless;
    winLoseBGImg->SetLook(isLost ? lookLose : lookWin);
    deathOrEndlessImage->GetObject().SetActive(isLost || score.Endless);
    deathOrEndlessImage->SetSprite(isLost ? spriteDead : spriteEndless);
    deathOrEndlessImage->SetColor(*NamedColor(isLost ? "loss" : "bone"));
}

}  // namespace keepfront
