/*
 * Loads card templates onto the main canvas, fills them through their Initialize methods and
 * checks what labels, icons, medals and tooltips then show. The fixture starts the effects service
 * before a card is made, and Make hands a test the component it wants from a fresh instance.
 * Tooltips are read in two ways: straight from the trigger's data callback, or by tapping the card
 * and looking at the tooltip view. Each test ends by asking that the stage has gathered no errors.
 */
#include "engine/ui/Canvas.h"
#include "framework/services/ServiceHub.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/player/HeroData.h"
#include "game/data/player/SkillData.h"
#include "game/rules/GameEffectsService.h"
#include "tests/Stage.h"
#include "ui/parts/cards/BuildingUI.h"
#include "ui/parts/cards/CharacterUI.h"
#include "ui/parts/cards/DoctrineUI.h"
#include "ui/parts/cards/GroupUI.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/toolkit/ContentPictures.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {
namespace {

struct Cards : testing::Test {
    Stage stage;

    Cards() {
        // Creating the service is a routine, so a frame is run after its start, before a test body
        // makes its first card.
        Routines::Start(ServiceHub::CreateService<GameEffectsService>());
        stage.Frames(1);
    }

    template <class T>
    T& Make(const char* part) {
        auto& views = ViewManager::Instance();
        return *Template::Load(part)->Instantiate(&views.MainUICanvas().GetTransform())->Get<T>();
    }
    static TooltipData Told(const EntityCard& card) { return card.tooltipTrigger->getTooltipData(); }
    // Calls the trigger's handlers directly, in the order of a real tap and with one shared event.
    // No raycast is involved, so it doesn't matter where the card lies or what covers it.
    static void Tap(const EntityCard& card) {
        PointerEventData data;
        card.tooltipTrigger->OnPointerDown(data);
        card.tooltipTrigger->OnPointerUp(data);
        card.tooltipTrigger->OnPointerClick(data);
    }
};

TEST_F(Cards, TellWhatThePlayerKnows) {
    const BuildingData& tower = BuildingData::ResourceLoadRegular("CB01R");
    auto& card = Make<BuildingUI>("kit/BuildingCard");
    card.Initialize(tower, 2, 500, ProgressionState::Locked);
    EXPECT_TRUE(card.lockedIcon->IsSelfActive());
    EXPECT_EQ(card.countLabel->Text(), "2");
    EXPECT_EQ(Told(card).title, "Brass Twin Gun");
    EXPECT_EQ(Told(card).unlockText, "Build 40 Twin Guns.");
    // The same card is filled again, so this also shows that Initialize takes back the lock, the
    // count and the unlock text of the first filling. A count of 1 hides the label.
    card.Initialize(tower, 1, 500, ProgressionState::Known);
    EXPECT_FALSE(card.lockedIcon->IsSelfActive());
    EXPECT_FALSE(card.countLabel->GetObject().IsActive());
    EXPECT_EQ(Told(card).unlockText, "");

    auto& doctrine = Make<DoctrineUI>("kit/DoctrineCard");
    // Level -1 counts as 0 and lights the first medal alone; level 2 lights all three, since i <=
    // 2 holds for 0, 1 and 2.
    for (int level : {-1, 0, 2}) {
        doctrine.Initialize(SkillData::ResourceLoad("D1_01"), level, "D1_01", ProgressionState::Known);
        for (int i = 0; i < 3; i++)
            EXPECT_EQ(doctrine.medals[i]->GetObject().IsSelfActive(), i <= std::max(level, 0)) << level;
    }
    EXPECT_FALSE(doctrine.selectionOuline->GetObject().IsSelfActive());
    EXPECT_TRUE(doctrine.medals[0]->GetObject().GetInChildren<Picture>(true)->GetSprite());
    SkillData own;
    own.sprite = "icons/eye", own.spriteMask = "icons/air";
    // The id is the same as before, so the new picture can only come from the data's own sprite.
    doctrine.Initialize(own, 0, "D1_01", ProgressionState::Known);
    EXPECT_EQ(doctrine.medals[0]->GetObject().GetInChildren<Picture>(true)->GetSprite(),
              Assets::Load<Sprite>("icons/eye"));
    EXPECT_TRUE(doctrine.selectionOuline->GetObject().IsSelfActive());

    auto& group = Make<GroupUI>("kit/Group");
    // Nothing out of nothing must give 0 and not a division by zero; 1 of 3 is then shown as 33%.
    EXPECT_EQ(group.InitializeHeader(0, 0), 0);
    group.InitializeHeader(1, 3);
    EXPECT_EQ(group.progressLabel->Text(), "33%");
    EXPECT_FALSE(group.Container()->GetObject().IsSelfActive());
    group.OnClickFoldout();
    EXPECT_TRUE(group.Container()->GetObject().IsSelfActive());
    EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

TEST_F(Cards, ExplainThemselvesInTheTooltip) {
    ViewManager::Instance().AddView(ViewId::TooltipView);
    auto& view = *ViewManager::Instance().GetView<TooltipView>(ViewId::TooltipView);
    auto& card = Make<CharacterUI>("kit/FoeCard");
    card.Initialize("F08", 1, nullptr, true, true);
    Tap(card);
    stage.Frames(3);
    SceneObject& root = view.GetTransform().Find("Passing/Root")->object;
    EXPECT_TRUE(root.IsActive());
    EXPECT_TRUE(TooltipView::IsActive(*card.tooltipTrigger));
    Tap(card);
    // Opening is given three frames, but closing is checked at once, with no frame between.
    EXPECT_FALSE(root.IsActive()) << "a second tap closes it";
    Tap(card);
    stage.Frames(3);
    card.GetObject().SetActive(false);
    EXPECT_FALSE(root.IsActive()) << "it goes with its card";
    EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

// Every thing of the content has a tooltip that can be filled.
TEST_F(Cards, AreThereForAllFoes) {
    auto& card = Make<CharacterUI>("kit/FoeCard");
    for (const CharacterData* one : Database::All<CharacterData>()) {
        card.Initialize(one->name, 1, nullptr, true, true);
        EXPECT_FALSE(Told(card).title.empty()) << one->name;
    }
    EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

}  // namespace
}  // namespace keepfront
