/*
 * Checks that currencies, items, unlocked contents and queued ceremonies survive a restart of the
 * game. Tests change state through a service or a save component, call Reopen to write the save
 * and load it into a restarted stage, then start the service again and look at what came back.
 * Small fakes stand in for conditions, contents and ceremonies, so that each test decides when a
 * condition holds or a ceremony ends. Service references are fetched anew after each Reopen.
 */
#include "dormant/services/CeremonyService.h"
#include "dormant/services/ContentUnlockService.h"
#include "dormant/services/CoreMessages.h"
#include "dormant/services/CurrencyService.h"
#include "dormant/services/InventoryService.h"
#include "framework/save/SaveSystem.h"
#include "framework/services/ServiceHub.h"
#include "game/boot/SaveComponents.h"
#include "tests/Stage.h"

#include <gmock/gmock.h>

namespace keepfront {
namespace {

struct Progression : testing::Test {
    Stage stage;
    Progression() { Load(); }

    void Load() { SaveSystem::Initialize(CreateSaveComponents()); }
    // The order matters: pending changes are flushed before the restart, and the save components
    // are created again after it, so what is read later comes from the save and not from memory.
    void Reopen() {
        SaveSystem::Flush();
        stage.Restart();
        Load();
    }
    template <class T>
    static T& Serve(Dependencies dependencies = {}) {
        // Creation is a routine, so one frame is run before the service is asked for.
        Routines::Start(ServiceHub::CreateService<T>(std::move(dependencies)));
        Program::Frame(Stage::FrameTime);
        return ServiceHub::GetService<T>();
    }
};

// Listens to the currency messages and keeps the amounts before and after, so a refused payment
// shows as a missing entry.
struct Wallet : Progression, IMessageObserver {
    std::vector<std::pair<int32_t, int32_t>> heard;
    Wallet() { MessageRelay::Register<CoreMessages>(this); }
    void HandleMessage(const Message&, const std::vector<Boxed>& data) override {
        auto [type, before, now, isShownAtOnce] = Signal<CoreMessages::CurrencyChanged>::Read(data);
        heard.emplace_back(before, now);
    }
};

// From 0, earning 20 gives the pair (0, 20). Earning -5, spending 30 out of 20 and spending -5
// change nothing and send no message. Spending 15 gives (20, 5), and the 5 is what the save
// returns.
TEST_F(Wallet, PaysOnlyWhatItHolds) {
    auto& wallet = Serve<CurrencyService>();
    wallet.EarnCurrency("Shells", 20, true);
    wallet.EarnCurrency("Shells", -5, true);
    EXPECT_FALSE(wallet.SpendCurrency("Shells", 30, true));
    EXPECT_FALSE(wallet.SpendCurrency("Shells", -5, true));
    EXPECT_TRUE(wallet.SpendCurrency("Shells", 15, true));
    EXPECT_THAT(heard, testing::ElementsAre(std::pair(0, 20), std::pair(20, 5)));
    Reopen();
    EXPECT_EQ(Serve<CurrencyService>().Get("Shells"), 5);
}

TEST_F(Progression, InventoryKeepsEachItem) {
    auto& items = *SaveSystem::GetComponent<InventorySaveComponent>();
    // The instance id "2" is there twice and counts twice. One removal takes one of them, so 3 - 1
    // = 2 are left.
    items.AddItems("Hats", "Cap", {"1", "2", "2"});
    items.RemoveItem("Hats", "Cap", "2");
    // Removing an unknown item, or a known one from an unknown category, must leave the rest alone
    // and add no entry.
    items.RemoveItem("Hats", "Crown", "2");
    items.RemoveItem("Boots", "Cap", "2");
    Reopen();
    auto& inventory = Serve<InventoryService>();
    EXPECT_EQ(inventory.GetQuantityInInventory("Hats", "Cap"), 2u);
    EXPECT_FALSE(inventory.IsItemInInventory("Hats", "Crown"));
    EXPECT_EQ(inventory.InstanceIdToStaticIdMap().at("1"), "Cap");
}

// -- contents ------------------------------------------------------------------------------

struct Step : ContextTriggerData {
    void OnInitialize() override {}
    void HandleMessage(const Message&, const std::vector<Boxed>&) override {}
    bool IsFulfilled() override { return currentValue > 0; }
};

struct BrokenStep : Step {
    void OnInitialize() override { throw std::runtime_error("a step is missing"); }
};

struct Chapter : IUnlockableContent {
    std::string id;
    Conditions conditions;
    explicit Chapter(std::string id, int steps) : id(std::move(id)) {
        // With zero steps the list stays empty, which makes a content that is open from the start.
        for (int i = 0; i < steps; i++) conditions.push_back(std::make_unique<Step>());
    }
    const std::string& UniqueId() const override { return id; }
    const Conditions& UnlockConditions() const override { return conditions; }
    // The enum needs its namespace here, because inside the class the plain name means this
    // method.
    keepfront::MultiConditionsOption MultiConditionsOption() const override {
        return keepfront::MultiConditionsOption::Aggregative;
    }
};

// Hands out pointers to its own members, so it has to outlive their use by the service. The tests
// share its ownership with the service for that reason.
struct Chapters : IUnlockableContentRegistry {
    Chapter one{"One", 0}, two{"Two", 2}, three{"Three", 1};
    std::vector<const IUnlockableContent*> GetAllIUnlockableContent() const override {
        return {&one, &two, &three};
    }
};

TEST_F(Progression, ContentsOpenOnceAndForGood) {
    auto chapters = std::make_shared<Chapters>();
    {
        auto& service = Serve<ContentUnlockService>({chapters});
        EXPECT_TRUE(service.IsContentUnlocked(chapters->one));
        chapters->two.conditions[0]->SetCurrentValue(1);
        EXPECT_FALSE(service.IsContentUnlocked(chapters->two));
        chapters->two.conditions[1]->SetCurrentValue(1);
        // Both conditions held for a moment, which is enough: the content stays open although this
        // one falls back to 0.
        chapters->two.conditions[1]->SetCurrentValue(0);
        EXPECT_TRUE(service.IsContentUnlocked(chapters->two));
        service.UnlockContentWithId("Three");
        EXPECT_EQ(service.GetAllContentUnlockForContextTriggerAndValues(typeid(Step), {1}).size(), 2u);
    }
    Reopen();
    auto saved = SaveSystem::GetComponent<ContentUnlockSaveComponent>();
    // Three contents are open but two entries are saved, so a content can be open without an
    // entry. "Three" was opened by id while its condition was still unfulfilled, and the save
    // keeps that too.
    EXPECT_EQ(saved->SaveData().ContentUnlockedStatusList.size(), 2u);
    EXPECT_TRUE(saved->IsContentUnlocked(chapters->three));
}

// A condition that throws while it is initialized counts as unfulfilled, even when the other one
// holds. Opening the content by id does not depend on the conditions and still works.
TEST_F(Progression, ABrokenConditionKeepsItsContentClosed) {
    auto chapters = std::make_shared<Chapters>();
    chapters->two.conditions[1] = std::make_unique<BrokenStep>();
    auto& service = Serve<ContentUnlockService>({chapters});
    chapters->two.conditions[0]->SetCurrentValue(1);
    EXPECT_FALSE(service.IsContentUnlocked(chapters->two));
    service.UnlockContentWithId("Two");
    EXPECT_TRUE(service.IsContentUnlocked(chapters->two));
    stage.errors.clear();
}

// -- ceremonies ----------------------------------------------------------------------------

struct Gift : ICeremonyData {
    std::string what;
    // The default argument allows an empty gift to be made first and filled by Deserialize
    // afterwards.
    Gift(std::string what = {}) : what(std::move(what)) {}
    std::string Serialize() const override { return what; }
    void Deserialize(const std::string& data) override { what = data; }
};
CEREMONY_DATA(Gift)

static std::vector<std::string> played;

// Notes that it was played, lasts until the next frame and then reports its own end to the
// service. The cast relies on these tests queueing nothing but Gift data.
struct Feast : BaseCeremony {
    using BaseCeremony::BaseCeremony;
    Routine HandleCeremony() override {
        played.push_back(CeremonyId + ":" + static_cast<const Gift&>(*Data).what);
        co_await NextFrame{};
        ServiceHub::GetService<CeremonyService>().RemoveCeremony(*this);
    }
};

struct Feasts : ICeremonyFactory {
    std::shared_ptr<BaseCeremony> CreateCeremony(const std::string& id,
                                                 std::shared_ptr<ICeremonyData> data) override {
        return std::make_shared<Feast>(id, std::move(data));
    }
};

TEST_F(Progression, CeremoniesWaitForTheirTurnAndForTheNextStart) {
    // The list is static and outlives a test, so it starts empty here.
    played.clear();
    {
        auto& service = Serve<CeremonyService>({std::make_shared<Feasts>()});
        service.TriggerCeremony("Birthday", std::make_shared<Gift>("cake"), false);
        service.TriggerCeremony("Harvest", std::make_shared<Gift>("pie"), false);
        service.TriggerCeremony("Birthday", std::make_shared<Gift>("candle"), false);
    }
    Reopen();
    // Nobody can rebuild the queue yet: a save in between must not lose it.
    SaveSystem::GetComponent<CeremonySaveComponent>()->SetDirty();
    // No CeremonyService runs between the two restarts, so the queue passes through this save
    // without a factory to rebuild it.
    Reopen();
    auto& service = Serve<CeremonyService>({std::make_shared<Feasts>()});
    service.ActivateCeremonies();
    // A second activation must not play anything twice. The eight frames leave room for three
    // ceremonies that each wait one frame, and the two for "Birthday" come together ahead of
    // "Harvest", though "candle" was queued last.
    service.ActivateCeremonies();
    stage.Frames(8);
    EXPECT_THAT(played, testing::ElementsAre("Birthday:cake", "Birthday:candle", "Harvest:pie"));
    EXPECT_FALSE(service.IsCeremonyRunning());
    EXPECT_EQ(ICeremonyData::Make("keepfront::CeremonyService"), nullptr);
}

}  // namespace
}  // namespace keepfront
