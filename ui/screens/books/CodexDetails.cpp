/*
 * Shows one codex page: picture and ground, name, faction if it has one, and the remaining texts
 * through a tooltip panel used as a plain container.
 */
#include "ui/screens/books/CodexDetails.h"

#include "engine/ui/Controls.h"
#include "game/data/player/FactionData.h"
#include "ui/parts/tooltips/UniversalTooltipUI.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(CodexDetails)

void CodexDetails::Show(CodexPage page) {
    ShowPicture(page);
    // The title moves to the name label and is emptied in the page, so that the panel does not get
    // it a second time. The page is passed by value, so the caller's copy keeps its title.
    nameLabel->SetText(std::exchange(page.texts.title, {}));
    notSeenGO->SetActive(!page.isMet);
    factionGO->SetActive(page.faction);
    if (page.faction) {
        factionIcon->SetSprite(ContentPictures::Of(*page.faction));
        factionLabel->SetKey(page.faction->factionNameLocString.key);
    }
    texts->SetData(page.texts);
    // Back to the top, or a new page would open where the last one was scrolled to.
    scrollView->SetNormalizedPosition({0, 1});
}

void CodexDetails::ShowPicture(const CodexPage& page) {
    // Without colours the ground gets fully transparent ones, which also replace those of the
    // previous page.
    auto [top, bottom] = page.colors.value_or(std::pair(Color{0, 0, 0, 0}, Color{0, 0, 0, 0}));
    ground->SetLook(page.ground);
    ground->SetFaceColors(top, bottom);
    picture->SetSprite(page.picture);
    ShowGrey(*picture, page.isGrey, page.greyLight);
    // A photograph fills the ground, an icon stands in its middle.
    constexpr float Photograph = 430, Icon = 230;
    picture->GetRectTransform().SetSizeDelta(Vector2(page.picture->isDistance ? Icon : Photograph));
}

}  // namespace keepfront
