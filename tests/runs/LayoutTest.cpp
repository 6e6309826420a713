#include "engine/core/Texts.h"
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/ui/TextBlock.h"
#include "game/data/Database.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/SkillData.h"
#include "game/entities/EntityManager.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/flow/placing/BuildingViewData.h"
#include "game/flow/rewards/WaveEndContext.h"
#include "game/meta/SettingsDataService.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/Skill.h"
#include "tests/KnownThreats.h"
#include "tests/Stage.h"
#include "tests/runs/Inspector.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"
#include "tools/RunPlayer.h"
#include "tools/SampleCareer.h"
#include "ui/hud/BlueprintCardUI.h"
#include "ui/hud/panel/UpgradeItemUI.h"
#include "ui/screens/selection/CharacterSelectionView.h"
#include "ui/screens/selection/FactionPanelUI.h"
#include "ui/screens/waveend/BundleCardUI.h"
#include "ui/toolkit/views/RectTransformExtensions.h"

namespace keepfront {
namespace {

using Player = FingerPlayer;

struct Screen {
    const char* name;
    glm::ivec2 size;
    std::optional<Rect> safeArea;
};
void PrintTo(const Screen& screen, std::ostream* out) { *out << screen.name; }

// Its letters stand a little apart: the typeface's next version may be wider.
struct AiryStage : Stage {
    AiryStage() { Air(); }
    void Restart() {
        Stage::Restart();
        Air();
    }
    static void Air() {
        for (const char* sentences : {"lead", "body", "note"})
            const_cast<TextStyle&>(TextStyle::Find(sentences)).tracking = 0.012f;
    }
};

struct Layout : testing::TestWithParam<Screen> {
    AiryStage stage;
    std::set<std::string> known;  // each is told once

    void Look(const std::string& screen) {
        Inspect(screen);
        for (ScrollRect* list : World::FindAll<ScrollRect>()) {
            for (float at = 0.8f; list->vertical && at > -0.1f; at -= 0.2f) {
                list->SetNormalizedPosition({0, at});
                Inspect(screen);
            }
            list->SetNormalizedPosition({0, 1});
        }
    }
    void Inspect(const std::string& screen) {
        for (const std::string& fault : Inspector().Faults()) {
            if (known.insert(fault).second)
                ADD_FAILURE() << Texts::Language() << ", " << screen << ": " << fault;
        }
    }
    // Taps all that explains itself.
    void Ask(const std::string& screen) {
        for (Ref<UniversalTooltipTrigger> one : World::FindAll<UniversalTooltipTrigger>()) {
            if (!one || !one->IsWorking() || !one->getTooltipData || !Player::IsOnTop(one->GetObject()))
                continue;
            PointerEventData tap;
            one->OnPointerClick(tap);
            Player::Wait(0.5f);
            for (const std::string& fault : Inspector().FaultsOfTellers()) {
                if (known.insert(fault).second)
                    ADD_FAILURE() << Texts::Language() << ", " << screen << ": " << fault;
            }
            TooltipView::OnHideTooltip()();
        }
    }
    void Choose(const std::string& language) {
        StartAfterLessons();
        Player::WaitFor("TitleView");
        Services::SettingsDataService().SettingsSaveData().SelectedLocaleCode = language;
        Services::SettingsDataService().Save();
        Player::Wait(2);
        stage.Restart();
        Open();
    }
    static void Open() {
        Window::Open(WindowKind::Silent, GetParam().size);
        static_cast<SilentRenderer&>(Renderer::Current()).safeArea = GetParam().safeArea;
    }
    static void Press(const std::string& path) {
        Player::Press(path);
        Player::Wait(0.6f);
    }
    // The card on top of the others, at their right end.
    static std::string PrepareWithManyCards() {
        Open();
        StartAfterLessons();
        RunPlayer::SetGameId("GREENS");
        Player::BeginRun();
        Player::PlaceZone();
        Player::WaitFor("SendWaveView");
        auto& all = Database::All<BlueprintData>();
        for (size_t i = 0; i < 14; i++) Services::BlueprintsService().AddBlueprint(*all[i]);
        Services::CurrenciesService().Set(CurrencyType::Supply, 2000);
        Player::Wait(1);
        std::string last;
        for (auto& [data, card] : Services::BlueprintsService().Blueprints()) last = data->name;
        return last;
    }
    // Wherever the building stands: what the waves did to the view doesn't matter.
    static void OpenPanel(BuildingEntity& building) {
        ViewManager::Instance().AddView(ViewId::BuildingView, BuildingViewData{&building});
        Player::WaitFor("BuildingView");
        Player::Wait(0.6f);
    }
};

TEST_P(Layout, LeavesEverythingReadableAndWithinReach) {
    for (const std::string& language : Texts::Languages()) {
        Choose(language);
        BeginCareer(0.64f);
        RunPlayer::SetGameId("GREENS");
        Look("title");
        Press("Rest/Codex");
        Look("codex");
        Press("CodexView/Book/Close");
        Press("Rest/HighScores");
        Look("high scores");
        Press("HighscoreView/Book/Close");
        Press("Rest/Achievements");
        Look("achievements");
        Press("AchievementsView/Book/Close");
        Press("Rest/Settings");
        for (const char* page : {"General", "Sound", "Graphics", "About"}) {
            Press(std::string("Tabs/") + page);
            Look(std::string("settings, ") + page);
        }
        Press("SettingsView/Window/Close");
        Press("Menu/NewGame");
        Look("selection");
        Press("Difficulties/Level6");
        Press("Navigation/Next/Key");
        Look("challenges");
        Press("Footer/Previous/Key");
        Press("Difficulties/Level1");
        Press("Navigation/Start/Key");
        Player::WaitFor("ZoneExpansionView");
        Player::Wait(2);
        Look("zone");
        Player::PlaceZone();
        Player::WaitFor("SendWaveView");
        Player::Wait(1);
        Look("preparation");
        Press("Threats/Key");
        Press("Threats.FirstTide/Foes/F03");
        Look("threats");
        Press("Threats/Key");
        Press("Crew/Hero");
        Look("hero");
        Press("Crew/Doctrines");
        Look("doctrines");
        Press("Crew/Doctrines");
        Press("Paths/Damage");
        Look("ranking");
        Press("Paths/Damage");
        Press("Keys/Pause");
        Look("pause");
        Press("PauseMenuView/Menu/Settings");
        Look("settings in a run");
        Press("SettingsView/Window/Close");
        Press("PauseMenuView/Menu/Continue");
        Press("BPCB01");
        Look("placing");
        Press("Keep/Confirm");
        OpenPanel(*EntityManager::Instance()->GetHQEntity());
        Look("building");
        for (const char* upgrade : {"1A", "2B", "3A"}) {
            Press(std::string("Upgrades/") + upgrade);
            Look(std::string("upgrade ") + upgrade);
        }
        Press("Head/Close");
        Look("after the panel");
        for (int round = 1; round < 3; round++) {
            Player::Wait(0.7f);  // it comes where another key was
            Press("SendWaveView/Send");
            Player::Wait(1);
            Look("wave");
            Player::WaitFor("WaveEndView/Content/Continue", 240);
            Player::Wait(2);
            Look("recap");
            Press("Recap/Buildings");
            Look("buildings of the wave");
            Press("Details/Close");
            Press("WaveEndView/Content/Continue");
            Player::Wait(2);
            Look("reward");
            Press(Player::Find("Reinforcement/TakeAll") ? "Reinforcement/TakeAll" : "Card_2/Box");
            while (!Player::Find("SendWaveView/Send")) {
                Player::Wait(0.5f);
                if (Player::Find("Decide/Ftue_Btn_Confirm")) Player::PlaceZone();
            }
        }
        for (BuildingEntity* one : EntityManager::Instance()->GetListOfAllBuildings()) {
            if (one->buildingType != "CB01") continue;
            OpenPanel(*one);
            Press("Foot/Sell");
            Look("selling");
            Press("SellConfirmView/Window/Keys/No");
            break;
        }
        Press("Keys/Pause");
        Press("PauseMenuView/Menu/GiveUp");
        Look("giving up");
        Press("ForfeitConfirmView/Window/Keys/Yes");
        Player::WaitFor("GameOverView");
        Player::Wait(4);
        Look("end");
        stage.Restart();
    }
}

// Not even the one that the player points at, nor those that make way for it.
TEST_P(Layout, NoCardReachesUnderAKey) {
    const std::string last = PrepareWithManyCards();
    auto topAt = [](const Vector2& pixel) -> SceneObject* {
        auto hits = EventSystem::RaycastAll(pixel);
        auto* control = hits.empty() ? nullptr : hits[0].object->GetInParents<Selectable>();
        return control ? &control->GetObject() : nullptr;
    };
    auto at = [](const Component& one, float x, float y) {
        auto corners = one.Get<RectTransform>()->WorldCorners();
        return UICamera::ToScreen(glm::mix(corners[0], corners[2], Vector3(x, y, 0)));
    };
    std::vector<std::pair<Vector2, SceneObject*>> edges;
    for (StyledButton* key : World::FindAll<StyledButton>()) {
        for (float x : {0.04f, 0.96f}) {
            if (key->IsWorking() && topAt(at(*key, x, 0.5f)) == &key->GetObject())
                edges.emplace_back(at(*key, x, 0.5f), &key->GetObject());
        }
    }
    ASSERT_GT(edges.size(), 4u);
    for (BlueprintCardUI* card : World::FindAll<BlueprintCardUI>()) {
        const Vector2 pixel = at(*card, 0.1f, 0.6f);
        if (topAt(pixel) != &card->GetObject()) continue;
        Input::TellMouse(pixel);
        Player::Wait(0.5f);
        for (auto& [edge, key] : edges)
            EXPECT_EQ(topAt(edge), key) << key->name << " under " << card->GetObject().name;
    }

    // Nor when the last one is taken, and others are looked at.
    Press(last);
    for (float y : {0.5f, 0.02f}) {
        Input::TellMouse(Vector2(0.3f, y) * Vector2(Window::Current().Size()));
        Player::Wait(0.5f);
        for (const char* name : {"Keep/Cancel", "Turn/Slide/Key", "Keep/Confirm"}) {
            SceneObject* key = Player::Find(name);
            ASSERT_TRUE(key) << name;
            for (float x : {0.02f, 0.98f})
                EXPECT_EQ(topAt(at(*key->Get<RectTransform>(), x, 0.5f)), key) << name;
        }
    }
}

// In a wave the player needs to see the board.
TEST_P(Layout, ACardsTextStandsOverItAndHidesNoOther_AndInAWaveBesideIt) {
    PrepareWithManyCards();
    const TooltipView& tooltips = *World::Find<TooltipView>();
    auto cards = World::FindAll<BlueprintCardUI>();
    std::ranges::sort(cards, {}, [](auto* card) { return card->GetTransform().Position().x; });
    auto read = [&](const BlueprintCardUI& card) {
        const Vector3 below = card.BlueprintAnimation().price->WorldCorners()[0];  // it is always seen
        Input::TellMouse(UICamera::ToScreen(below) + Vector2(8, -4));
        Player::Wait(1);
        EXPECT_TRUE(TooltipView::IsActive(*card.tooltipTrigger)) << card.GetObject().name;
        return std::pair(Inspector::Whole(*tooltips.tooltipUI->backgroundTransform),
                         Inspector::Whole(*card.Get<RectTransform>()));
    };
    for (BlueprintCardUI* card : cards) {
        const auto [text, place] = read(*card);
        EXPECT_LT(text.low.y - place.high.y, 35) << card->GetObject().name;
        for (const BlueprintCardUI* one : cards)
            EXPECT_FALSE(text.Meets(Inspector::Whole(*one->BlueprintAnimation().price)))
                << card->GetObject().name << " hides " << one->GetObject().name;
    }
    Services::GameRoundService().isWaveInProgress = true;
    for (BlueprintCardUI* card : {cards.front(), cards[cards.size() / 2], cards.back()}) {
        const auto [text, place] = read(*card);
        const float gap = std::max(text.low.x - place.high.x, place.low.x - text.high.x);
        EXPECT_GT(gap, 0) << card->GetObject().name;
        EXPECT_LT(gap, 30) << card->GetObject().name;
        EXPECT_LT(std::abs(text.low.y - place.low.y), 60) << card->GetObject().name;
    }
}

// At the lower edge of the screen, too, where the mouse comes to rest.
TEST_P(Layout, ASunkenHandRisesToThePointerAndGivesItsCard) {
    Press(PrepareWithManyCards());
    auto taken = [] { return BlueprintHand::Instance()->SelectedBlueprint(); };
    const BlueprintCard* before = taken();
    ASSERT_TRUE(before);

    const Vector2 edge(UICamera::ToScreen(Player::Find("Hand")->Get<RectTransform>()->WorldCorners()[0]).x,
                       1);
    Input::TellMouse(edge);
    Player::Wait(0.5f);
    auto places = [] {
        std::vector<Vector3> all;
        for (BlueprintCardUI* card : World::FindAll<BlueprintCardUI>())
            all.push_back(card->GetTransform().Position());
        return all;
    };
    const std::vector<Vector3> risen = places();
    for (int frame = 0; frame < 20; frame++) {
        stage.Frames(1);
        ASSERT_EQ(places(), risen) << "in frame " << frame;
    }
    for (int click = 0; click < 2; click++) {  // a double click takes it once
        Input::TellMouseButton(0, true);
        stage.Frames(2);
        Input::TellMouseButton(0, false);
        stage.Frames(2);
    }
    EXPECT_TRUE(taken());
    EXPECT_NE(taken(), before);
}

TEST_P(Layout, ExplainsThingsBesideThem) {
    Choose("ru");  // long words
    BeginCareer(0.64f);
    RunPlayer::SetGameId("GREENS");
    Press("Menu/NewGame");
    Ask("selection");
    Press("Difficulties/Level1");
    Press("Navigation/Start/Key");
    Player::WaitFor("ZoneExpansionView");
    Player::Wait(2);
    Player::PlaceZone();
    Player::WaitFor("SendWaveView");
    Player::Wait(1);
    Ask("preparation");
    OpenPanel(*EntityManager::Instance()->GetHQEntity());
    Ask("building");
    Press("Head/Close");
    Press("SendWaveView/Send");
    Player::WaitFor("WaveEndView/Content/Continue", 240);
    Press("WaveEndView/Content/Continue");
    Player::Wait(2);
    Ask("reward");
}

TEST(BookLayout, KeepsItsLinesApartWhenTheWindowBecomesNarrower) {
    AiryStage stage;
    Texts::SetLanguage("de");
    BeginCareer(0.64f);
    Window::Open(WindowKind::Silent, {2560, 1080});
    Player::Press("Rest/Achievements");
    Player::Wait(0.6f);
    Window::Open(WindowKind::Silent, {1024, 768});
    Player::Wait(0.2f);
    for (const std::string& fault : Inspector().Faults()) ADD_FAILURE() << fault;
}

// The keys of an upgrade tree, before anything is bought.
TEST(UpgradeLayout, HasRoomForEveryName) {
    AiryStage stage;
    BeginCareer(0.64f);
    SceneObject& sheet = MakeSheet("Sheet", ViewManager::Instance().MainUICanvas().GetTransform(), 100);
    sheet.Add<Picture>();
    for (const std::string& language : Texts::Languages()) {
        Texts::SetLanguage(language);
        for (const BuildingData* building : Database::All<BuildingData>()) {
            for (const BuildingUpgradeLevelData& level : building->upgrades) {
                for (const auto* option : {level.upgradeA.get(), level.upgradeB.get()}) {
                    BuildingUpgradeItemData offered = *option;
                    offered.upgradeState = UpgradeItemState::Unlocked;
                    SceneObject* key = Template::Load("panel/Upgrade")->Instantiate(&sheet.transform);
                    key->Get<UpgradeItemUI>()->UpdateData(&offered);
                    for (const std::string& fault : Inspector().Faults())
                        ADD_FAILURE() << language << ", " << building->name << ": " << fault;
                    for (const Label* text : key->GetAllInChildren<Label>()) {
                        constexpr float Margin = 6;  // also above an accent
                        Area face = Inspector::Whole(*key->Get<RectTransform>());
                        face.low += Margin;
                        face.high -= Margin;
                        EXPECT_FALSE(Inspector::Ink(*text).Leaves(face))
                            << language << ", " << building->name << ": " << text->Text();
                    }
                    DestroyNow(key);
                }
            }
        }
    }
}

TEST(SelectionLayout, HasRoomForEverySkill) {
    AiryStage stage;
    BeginCareer(0.64f);
    Player::Press("Menu/NewGame");
    Player::Wait(1);
    auto& view = *ViewManager::Instance().GetView<CharacterSelectionView>(ViewId::CharacterSelectionView);
    std::set<std::string> known;
    auto look = [&] {
        Inspector inspector;
        for (const std::string& fault : inspector.Faults()) {
            if (fault.find("Abilities") != fault.npos && known.insert(fault).second)
                ADD_FAILURE() << Texts::Language() << ": " << fault;
        }
    };
    for (size_t faction = 0; faction < view.factionPanelUIs.size(); faction++) {
        view.factionToggle[faction]->SetIsOn(true);
        Player::Wait(0.3f);
        for (const std::string& language : Texts::Languages()) {
            Texts::SetLanguage(language);
            look();
            for (auto* hero : view.factionPanelUIs[faction]->GetObject().GetAllInChildren<HeroPortrait>()) {
                hero->StyledToggle()->SetIsOn(true);
                look();
            }
            view.factionPanelUIs[faction]->SetToFactionAbilities();
        }
    }
}

TEST(LessonLayout, HasRoomForEveryWord) {
    AiryStage stage;
    BeginCareer(0.64f);
    SceneObject& sheet = MakeSheet("Sheet", ViewManager::Instance().MainUICanvas().GetTransform(), 100);
    sheet.Add<Picture>();
    DialogUI& bubble = *Template::Load("lessons/Bubble")->Instantiate(&sheet.transform)->Get<DialogUI>();
    bubble.SetActive(true);
    for (const std::string& language : Texts::Languages()) {
        Texts::SetLanguage(language);
        for (auto& [key, text] : Texts::All(language)) {
            if (!key.ends_with(".message")) continue;
            bubble.SetTitleLoc({key.substr(0, key.rfind('.')) + ".title"});
            bubble.SetMessageLoc({key});
            bubble.FinishTextAnimation();
            stage.Run(0.2f);
            for (const std::string& fault : Inspector().Faults()) ADD_FAILURE() << language << ", " << fault;
            constexpr float Margin = 20;
            const Area words = Inspector::Ink(*bubble.messageLabel),
                       aired{words.low - Margin, words.high + Margin};
            EXPECT_FALSE(aired.Leaves(Inspector::Whole(bubble.GetRectTransform())))
                << language << ", " << key;
            EXPECT_FALSE(aired.Meets(Inspector::Whole(bubble.CloseButton->GetRectTransform())))
                << language << ", " << key;
        }
    }
}

// Each as it lies in a crate, alone in its row and beside another one.
TEST(CrateLayout, HasRoomForEveryDoctrine) {
    AiryStage stage;
    BeginCareer(0.64f);
    SceneObject& sheet = MakeSheet("Sheet", ViewManager::Instance().MainUICanvas().GetTransform(), 100);
    sheet.Add<Picture>();
    for (const std::string& language : Texts::Languages()) {
        Texts::SetLanguage(language);
        for (const SkillData* doctrine : Database::All<SkillData>()) {
            if (doctrine->Code().empty() && !doctrine->IsBuildingDoctrine()) continue;
            for (const char* place :
                 {"waveend/CrateItem", "waveend/CrateItemNarrow", "waveend/CrateItemLow"}) {
                SceneObject* item = Template::Load(place)->Instantiate(&sheet.transform);
                auto& card = *item->Get<BundleCardItemUI>();
                card.Initialize({.skillData = doctrine}, false);
                Inspector inspector;
                inspector.readable = 33;  // for the longest one
                for (const std::string& fault : inspector.Faults())
                    ADD_FAILURE() << language << ", " << place << ", " << doctrine->name << ": " << fault;
                const Area tower = Inspector::Whole(card.buildingIcon->GetRectTransform());
                for (const Label* text : {card.titleField.Get(), card.descriptionField.Get()}) {
                    EXPECT_FALSE(card.buildingIcon->IsWorking() && Inspector::Ink(*text).Meets(tower))
                        << language << ", " << place << ": the tower lies on " << text->Text();
                }
                DestroyNow(item);
            }
        }
    }
}

TEST(CrateLayout, LeavesWhatStandsAboveFree_AlsoWithThreeThingsInEach) {
    AiryStage stage;
    RunPlayer player("GREENS");
    KeepKnownThreats();
    player.Prepare();
    Skill deeperCrates(SkillData::ResourceLoad("D3_10"));
    deeperCrates.ApplyEffects();
    for (int32_t wave : {3, 4}) {  // all crates, and one
        SCOPED_TRACE(wave);
        Services::GameRoundService().roundIndex = wave;
        ViewManager::Instance().AddView(ViewId::WaveEndView, WaveEndViewData{.WaveId = wave});
        Player::WaitFor("WaveEndView/Content/Continue", 3);
        Player::Wait(0.7f);
        Player::Press("WaveEndView/Content/Continue");
        Player::Wait(1);
        std::vector<Area> above;
        for (const char* line : {"Words/Title", "Words/Text"}) {
            if (SceneObject* one = Player::Find(line)) above.push_back(Inspector::Ink(*one->Get<Label>()));
        }
        if (SceneObject* key = Player::Find("Reinforcement/TakeAll"))
            above.push_back(Inspector::Whole(*key->Get<RectTransform>()));
        EXPECT_EQ(above.size(), 2u);
        const auto crates = World::FindAll<BundleCardUI>();
        ASSERT_FALSE(crates.empty());
        for (const BundleCardUI* crate : crates) {
            EXPECT_EQ(crate->cardItemsUI.size(), 3u);
            for (const Area& one : above) EXPECT_FALSE(one.Meets(Inspector::Whole(*crate->box)));
        }
        ViewManager::Instance().RemoveView(ViewId::WaveEndView);
        Player::Wait(1);
    }
    deeperCrates.RevertEffects();
}

INSTANTIATE_TEST_SUITE_P(On, Layout,
                         testing::Values(Screen{"Small", {1280, 720}, {}}, Screen{"Usual", {1920, 1080}, {}},
                                         Screen{"Wide", {2560, 1080}, {}}, Screen{"High", {1024, 768}, {}},
                                         Screen{"Phone", {2400, 1080}, Rect{110, 45, 2200, 1035}}),
                         [](auto& info) { return std::string(info.param.name); });

}  // namespace
}  // namespace keepfront
