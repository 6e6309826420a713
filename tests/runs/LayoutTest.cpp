#include "engine/core/Texts.h"
#include "engine/platform/Window.h"
#include "engine/render/SilentRenderer.h"
#include "engine/text/DistanceField.h"
#include "engine/text/Font.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasOrder.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"
#include "engine/ui/RectTransform.h"
#include "game/Services.h"
#include "game/data/Database.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/player/SkillData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/flow/placing/BuildingViewData.h"
#include "game/meta/SettingsDataService.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"
#include "tools/RunPlayer.h"
#include "tools/SampleCareer.h"
#include "ui/hud/BlueprintAnimation.h"
#include "ui/hud/panel/UpgradeItemUI.h"
#include "ui/screens/waveend/BundleCardUI.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/views/RectTransformExtensions.h"
#include "ui/toolkit/views/ViewManager.h"

#include <set>

namespace keepfront {
namespace {

using Player = FingerPlayer;

// A rectangle of the screen, in units of the interface.
struct Area {
    Vector2 low{1e9f}, high{-1e9f};

    void Enclose(const Vector2& point) {
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    bool IsEmpty() const { return low.x >= high.x || low.y >= high.y; }
    Area Common(const Area& other) const { return {glm::max(low, other.low), glm::min(high, other.high)}; }
    // Beyond the edges of the other one, by more than a unit or two.
    bool Leaves(const Area& other) const {
        return glm::any(glm::lessThan(low + 2.5f, other.low)) ||
               glm::any(glm::greaterThan(high - 2.5f, other.high));
    }
    bool Meets(const Area& other) const {
        Area common = Common(other);
        return common.high.x - common.low.x > 2.5f && common.high.y - common.low.y > 2.5f;
    }
};

// Finds what a player can't read or press: texts that are cut off, too small, or run over something else;
// controls at the screen's edge or under each other.
class Inspector {
public:
    float readable = 34;  // sizes from here on

    std::vector<std::string> Faults() {
        Collect();
        for (size_t i = 0; i < seen.size(); i++) {
            if (auto* label = dynamic_cast<Label*>(seen[i].graphic)) CheckText(*label, i);
        }
        for (Selectable* control : World::FindAll<Selectable>()) CheckControl(*control);
        return {faults.begin(), faults.end()};
    }

private:
    struct Seen {
        Graphic* graphic;
        Area area;  // of what is drawn
        bool covers;
    };
    std::vector<Seen> seen;  // in front of the last veil, the hindmost first
    std::set<std::string> faults;
    const RectTransform& canvas = ViewManager::Instance().MainUICanvas().GetRectTransform();

    static Area Whole(const RectTransform& rect) {
        Area area;
        for (const Vector3& corner : rect.WorldCorners()) area.Enclose(Vector2(corner));
        return area;
    }
    Area SafeArea() const {
        Rect safe = Renderer::Current().SafeArea();
        Area screen = Whole(canvas);
        float unit = ViewManager::Instance().MainUICanvas().ScaleFactor();
        Vector2 low = screen.low + Vector2(safe.x, safe.y) / unit;
        return {low, low + Vector2(safe.width, safe.height) / unit};
    }

    static float Opacity(const Graphic& graphic) {
        return CanvasGroup::Of(graphic.GetTransform()).alpha * graphic.GetColor().a * graphic.Fade().a;
    }

    void Collect() {
        Canvas::ForceUpdateCanvases();
        float width = Whole(canvas).high.x - Whole(canvas).low.x;
        for (const auto& [graphic, on, nearestMask] : CanvasOrder::Get()) {
            if (!graphic->IsWorking() || Opacity(*graphic) < 0.3f) continue;
            Area area = dynamic_cast<Label*>(graphic) ? Ink(*graphic) : Whole(graphic->GetRectTransform());
            for (const RectTransform* at = &graphic->GetRectTransform(); at; at = at->Parent()) {
                if (at->Parts().mask) area = area.Common(Whole(*at));
            }
            area = area.Common(Whole(canvas));
            if (area.IsEmpty()) continue;
            if (graphic->raycastTarget && area.high.x - area.low.x > width - 1 &&
                area.high.y - area.low.y > 600)
                seen.clear();
            auto* plate = dynamic_cast<Plate*>(graphic);
            auto* picture = dynamic_cast<Picture*>(graphic);
            seen.push_back({graphic, area, plate || (picture && picture->GetSprite())});
        }
    }

    // Without the margin that the picture of each letter has round it.
    static Area Ink(const Graphic& graphic) {
        UiMesh mesh;
        graphic.Fill(mesh);
        const auto& letters = Font::Letters().texture;
        Area ink;
        for (size_t i = 0; i + 3 < mesh.vertices.size(); i += 4) {
            Area place, picture;
            for (size_t corner = i; corner < i + 4; corner++) {
                const UiVertex& vertex = mesh.vertices[corner];
                place.Enclose(vertex.position);
                picture.Enclose(Vector2(vertex.uv[0]) * Vector2(letters.width, letters.height));
            }
            Vector2 margin = DistanceField::Reach * (place.high - place.low) / (picture.high - picture.low);
            for (const Vector2& corner : {place.low + margin, place.high - margin})
                ink.Enclose(Vector2(graphic.GetTransform().TransformPoint(Vector3(corner, 0))));
        }
        return ink;
    }

    std::string NameOf(const Component& one) const {
        std::string name;
        for (Transform* at = &one.GetTransform(); at; at = at->Parent()) {
            if (at->object.Get<Canvas>()) break;
            name = at->object.name + (name.empty() ? "" : "/") + name;
        }
        auto* label = dynamic_cast<const Label*>(&one);
        return label ? name + " \"" + label->Text() + "\"" : name;
    }
    void Tell(const Component& one, const std::string& what) { faults.insert(NameOf(one) + " " + what); }

    void CheckText(const Label& label, size_t at) {
        const Area ink = seen[at].area, whole = Ink(label);
        if (float size = ShownSize(label); size < readable) Tell(label, fmt::format("is {:.0f} small", size));
        if (const RectTransform* box = BoxOf(label)) {
            Area room = Whole(*box);
            if (const ScrollRect* scroll = ScrollOf(label); scroll && box->Parts().mask) {
                if (scroll->vertical) room.low.y = -1e9f, room.high.y = 1e9f;
                if (scroll->horizontal) room.low.x = -1e9f, room.high.x = 1e9f;
            }
            if (whole.Meets(room) && whole.Leaves(room)) Tell(label, "leaves " + box->GetObject().name);
        }
        if (const ScrollRect* scroll = ScrollOf(label); scroll && scroll->horizontal) return;
        if (ink.Leaves(SafeArea())) Tell(label, "leaves the screen");
        // A view may hide what lies behind it.
        auto hides = [&](const Seen& other) {
            return other.covers && !ink.Leaves(other.area) && ViewOf(*other.graphic) != ViewOf(label);
        };
        if (std::any_of(seen.begin() + at + 1, seen.end(), hides)) return;
        for (size_t i = at + 1; i < seen.size(); i++) {
            const Seen& other = seen[i];
            bool isText = dynamic_cast<Label*>(other.graphic);
            if ((other.covers || isText) && ink.Meets(other.area))
                Tell(label, "lies under " + NameOf(*other.graphic));
        }
    }

    // The plate that it stands on, or what cuts it off.
    static const RectTransform* BoxOf(const Label& label) {
        const RectTransform* box = label.GetRectTransform().Parent();
        for (; box; box = box->Parent()) {
            const UiParts& parts = box->Parts();
            if (parts.mask || (parts.graphic && parts.graphic->IsWorking() && Opacity(*parts.graphic) > 0.3f))
                break;
        }
        return box;
    }
    static const BaseView* ViewOf(const Component& one) { return one.GetObject().GetInParents<BaseView>(); }
    static const ScrollRect* ScrollOf(const Component& one) {
        return one.GetObject().GetInParents<ScrollRect>();
    }

    // It may have shrunk to have room.
    static float ShownSize(const Label& label) {
        if (label.CharacterCount() == 0) return 1e9f;
        auto firstLetter = [](const Label& one) {
            UiMesh mesh;
            one.Fill(mesh);
            return mesh.vertices.empty()
                       ? 0
                       : glm::distance(mesh.vertices[0].position, mesh.vertices[2].position);
        };
        SceneObject* free = SceneObject::Create("Free");
        Label& probe = *free->Add<Label>([&](Label& one) { one.SetStyle(label.StyleName()); });
        probe.SetText(label.Text());
        probe.SetFontSize(label.FontSize());
        float was = firstLetter(probe), is = firstLetter(label);
        DestroyNow(free);
        return was > 0 ? label.FontSize() * is / was * std::abs(label.GetTransform().WorldScale().x) : 1e9f;
    }

    // In the front, one either lies free or not at all.
    void CheckControl(Selectable& control) {
        if (!control.IsWorking()) return;
        // While a building is placed, its hand gives way until somebody points at it.
        if (control.Get<BlueprintAnimation>() && BlueprintHand::Instance()->SelectedBlueprint()) return;
        Area area = Whole(control.GetRectTransform()).Common(Whole(canvas));
        int free = 0, covered = 0;
        std::string cover;
        for (float x : {0.2f, 0.5f, 0.8f}) {
            for (float y : {0.2f, 0.5f, 0.8f}) {
                Vector2 point = glm::mix(area.low, area.high, Vector2(x, y));
                auto hits = EventSystem::RaycastAll(UICamera::ToScreen(Vector3(point, 0)));
                if (!hits.empty() && hits[0].object->transform.IsChildOf(control.GetTransform())) {
                    free++;
                } else if (!hits.empty() && !control.GetTransform().IsChildOf(hits[0].object->transform)) {
                    covered++;
                    cover = NameOf(*hits[0].graphic);
                }
            }
        }
        if (free == 0) return;
        if (ScrollOf(control)) return;
        if (covered > 0) Tell(control, "lies half under " + cover);
        if (Whole(control.GetRectTransform()).Leaves(SafeArea())) Tell(control, "leaves the screen");
    }
};

struct Screen {
    const char* name;
    glm::ivec2 size;
    std::optional<Rect> safeArea;
};
void PrintTo(const Screen& screen, std::ostream* out) { *out << screen.name; }

struct Layout : testing::TestWithParam<Screen> {
    Stage stage;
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

// The keys of an upgrade tree, before anything is bought.
TEST(UpgradeLayout, HasRoomForEveryName) {
    Stage stage;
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
                    DestroyNow(key);
                }
            }
        }
    }
}

// Each as it lies in a crate, alone in its row and beside another one.
TEST(CrateLayout, HasRoomForEveryDoctrine) {
    Stage stage;
    BeginCareer(0.64f);
    SceneObject& sheet = MakeSheet("Sheet", ViewManager::Instance().MainUICanvas().GetTransform(), 100);
    sheet.Add<Picture>();
    for (const std::string& language : Texts::Languages()) {
        Texts::SetLanguage(language);
        for (const SkillData* doctrine : Database::All<SkillData>()) {
            if (doctrine->Code().empty()) continue;
            for (const char* place :
                 {"waveend/CrateItem", "waveend/CrateItemNarrow", "waveend/CrateItemLow"}) {
                SceneObject* item = Template::Load(place)->Instantiate(&sheet.transform);
                item->Get<BundleCardItemUI>()->Initialize({.skillData = doctrine}, false);
                Inspector inspector;
                inspector.readable = 30;  // for the few longest
                for (const std::string& fault : inspector.Faults())
                    ADD_FAILURE() << language << ", " << place << ", " << doctrine->name << ": " << fault;
                DestroyNow(item);
            }
        }
    }
}

INSTANTIATE_TEST_SUITE_P(On, Layout,
                         testing::Values(Screen{"Small", {1280, 720}, {}}, Screen{"Usual", {1920, 1080}, {}},
                                         Screen{"Wide", {2560, 1080}, {}}, Screen{"High", {1024, 768}, {}},
                                         Screen{"Phone", {2400, 1080}, Rect{110, 45, 2200, 1035}}),
                         [](auto& info) { return std::string(info.param.name); });

}  // namespace
}  // namespace keepfront
