/*
 * Runs the save system against real files and checks what survives damage, kills, a full disk,
 * imports and a server's copy. Harbour plays the program: a test changes data, marks it dirty,
 * lets frames pass or flushes, then reads the files directly or reopens and looks at what was
 * loaded. The main file holds the latest save and the backup normally the one before. Fleet adds
 * the preferences, to show that several files change together or not at all. FaultyDisk refuses
 * changes after a given number, so that loops can break a save at one step after another.
 */
#include "engine/Application.h"
#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "engine/core/Time.h"
#include "framework/save/SaveComponentTemplate.h"
#include "framework/save/SaveServer.h"
#include "framework/save/SaveSystem.h"
#include "framework/util/Base64.h"
#include "framework/util/FileUtils.h"
#include "tests/Stage.h"
#include "tests/framework/FaultyDisk.h"
#include "tests/framework/Lighthouse.h"

#include <sys/wait.h>
#include <unistd.h>

namespace keepfront {
namespace {

struct LogbookData : BaseSaveData {
    int32_t miles = 0;
    std::vector<std::string> ports{"home"};
    FIELDS_OF(BaseSaveData, miles, ports)
};

class LogbookComponent : public SaveComponentTemplate<LogbookData> {
public:
    std::string SaveFileName() const override { return "Logbook.gd"; }
    uint32_t TargetVersion() const override { return 3; }

    std::vector<std::pair<uint32_t, uint32_t>> upgrades;

protected:
    // Records the versions it is called with, so a test can see whether an upgrade ran and from
    // where to where.
    void Upgrade(uint32_t saved, uint32_t current) override { upgrades.push_back({saved, current}); }
};

class CargoComponent : public SaveComponentTemplate<LogbookData> {
public:
    std::string SaveFileName() const override { return "Cargo.gd"; }
    uint32_t TargetVersion() const override { return 1; }
};

// A program with two saved areas.
class Harbour : public Stage {
public:
    Harbour() { Load(); }

    // Ends the program and starts it again on the same folder. Load makes new components and moves
    // both pointers to them, so a reference to SaveData taken earlier has to be fetched again.
    void Reopen() {
        Restart();
        Load();
    }

    // Load doesn't clear it, so once set it is handed over again at each later start.
    std::string import;       // for the next start
    SaveServer::Login login;  // the same
    LogbookComponent* logbook;
    CargoComponent* cargo;
    std::filesystem::path saves = folder / "SaveFolder";
    std::filesystem::path main = saves / "Logbook.gd", backup = saves / "Backup" / "Logbook.gd";

    void Change(int miles) {
        logbook->SaveData().miles = miles;
        logbook->SetDirty();
    }

    // The frame step comes from the game's update handler elsewhere.
    void Sail(float seconds) {
        // The small margin keeps rounding in the sum of frame times from adding a frame. Even
        // Sail(0.01f) runs at least one.
        for (float gone = 0; gone < seconds - 0.001f; gone += FrameTime) {
            Frames(1);
            SaveSystem::Update();
        }
    }

    // Reads the file itself, not the data in memory. The -1 for a file without text keeps it apart
    // from a saved 0.
    static int MilesIn(const std::filesystem::path& file) {
        std::string text = FileUtils::LoadStringFromFile(file.parent_path(), file.filename(), true);
        return text.empty() ? -1 : FileUtils::LoadFromJSON<LogbookData>(text).miles;
    }

    void Load() {
        errors.clear();
        // The login and the import have to be in place before Initialize, which loads the
        // components. The pointers are fetched afterwards, because the list is moved away.
        SaveServer::BindLogin(login);
        if (!import.empty()) SaveSystem::PreSetSave(import, "SaveFolder");
        SaveSystem::Components components;
        components.push_back(std::make_unique<LogbookComponent>());
        components.push_back(std::make_unique<CargoComponent>());
        SaveSystem::Initialize(std::move(components));
        logbook = SaveSystem::GetComponent<LogbookComponent>();
        cargo = SaveSystem::GetComponent<CargoComponent>();
    }
};

TEST(SaveSystem, FallsBackForEachComponentAlone) {
    struct {
        const char* main;
        const char* backup;
        int found;  // 2 in the main copy, 1 in the backup, 3 in what can be read, 0 when all begins anew
    } const cases[] = {
        {"good", "good", 2},   {"cut", "good", 1},     {"empty", "good", 1},  {"missing", "good", 1},
        {"null", "good", 1},   {"good", "bad", 2},     {"cut", "bad", 0},     {"empty", "bad", 0},
        {"missing", "bad", 0}, {"foreign", "good", 1}, {"foreign", "bad", 3}, {"cut", "foreign", 3},
        {"deep", "good", 1},   {"deep", "bad", 0},     {"other", "good", 1},
    };
    // "good" matches no branch and leaves the file as it is, while "cut" and "bad" both halve it.
    auto spoil = [](const std::filesystem::path& file, std::string how) {
        if (how == "cut" || how == "bad")
            std::filesystem::resize_file(file, std::filesystem::file_size(file) / 2);
        if (how == "empty") std::filesystem::resize_file(file, 0);
        if (how == "null") WriteFile(file, "null");
        // The version is a word instead of a number, but miles can still be read. Such a copy
        // loses to a good backup and still beats starting anew: with a bad backup the result is 3.
        if (how == "foreign") WriteFile(file, R"({"Version": "two", "miles": 3})");
        if (how == "missing") std::filesystem::remove(file);
        if (how == "other")
            WriteFile(file, R"({"Version": 1, "VolumeLevel": 3, "miles": 7, "HeroType": ""})");
        // A hundred thousand nested lists would exhaust the stack of a reader that recursed
        // without a limit. The file has to count as unreadable instead.
        if (how == "deep")
            WriteFile(file, R"({"miles": 3, "ports": )" + std::string(100'000, '[') +
                                std::string(100'000, ']') + "}");
    };
    for (auto& [main, backup, found] : cases) {
        SCOPED_TRACE(fmt::format("main {}, backup {}", main, backup));
        Harbour harbour;
        // Two separate saves, so the main file holds 2 and the backup 1, and the number found
        // later tells which copy was used. Cargo is saved as 10 and then 20, and must come through
        // untouched by the damage to the logbook.
        for (int generation : {1, 2}) {
            harbour.cargo->SaveData().miles = 10 * generation;
            harbour.cargo->SetDirty();
            harbour.Change(generation);
            harbour.Sail(2);
        }
        spoil(harbour.main, main);
        spoil(harbour.backup, backup);

        harbour.Reopen();
        EXPECT_EQ(harbour.logbook->SaveData().miles, found);
        EXPECT_EQ(harbour.cargo->SaveData().miles, 20);
        EXPECT_FALSE(harbour.cargo->IsDirty());
        // What begins anew keeps what nobody can read.
        auto aside = [](std::filesystem::path file) {
            return std::filesystem::exists(file += ".unreadable-1");
        };
        // A missing main file leaves nothing to put aside. The comparison needs std::string, as
        // two plain char pointers would be compared by address.
        EXPECT_EQ(aside(harbour.main), found == 0 && main != std::string("missing"));
        EXPECT_EQ(aside(harbour.backup), found == 0);

        harbour.Change(harbour.logbook->SaveData().miles + 100);
        harbour.Sail(2);
        EXPECT_EQ(Harbour::MilesIn(harbour.main), found + 100);
        // A good main file moves to the backup: main becomes 102 and the backup 2. Otherwise the
        // backup takes the new data as well: with main cut and a good backup, 1 was found and both
        // files end at 101.
        EXPECT_EQ(Harbour::MilesIn(harbour.backup), found == 2 ? 2 : found + 100) << "never a bad copy";

        harbour.Reopen();
        EXPECT_EQ(harbour.logbook->SaveData().miles, found + 100);
        EXPECT_EQ(harbour.cargo->SaveData().miles, 20);
        EXPECT_THAT(harbour.errors, testing::IsEmpty());
    }
}

// Kills a program while it saves, again and again. What it had reported as written must be there.
// By its name it runs first: a process that has drawn pictures takes long to fork.
TEST(SaveSystemDeathTest, LosesNothingWhenKilledWhileWriting) {
    Harbour harbour;
    harbour.Change(0);
    SaveSystem::Flush();
    for (int round = 0; round < 200; round++) {
        int reports[2];
        ASSERT_EQ(pipe(reports), 0);
        pid_t program = fork();
        if (program == 0) {
            for (int32_t miles = harbour.logbook->SaveData().miles + 1;; miles++) {
                // All 500 entries repeat the number of miles, so a file mixed from two saves would
                // show as a mismatch.
                harbour.logbook->SaveData().ports.assign(500, std::to_string(miles));
                harbour.Change(miles);
                SaveSystem::Flush();
                // The number is sent only after Flush has returned, so whatever the parent reads
                // had already been reported as written.
                if (write(reports[1], &miles, sizeof miles) < 0) _exit(1);
            }
        }
        // The parent must give up its own writing end, or the last read loop would never see the
        // end of the pipe.
        close(reports[1]);
        int32_t written = 0;
        // Waits until the child has finished at least one save, so the kill doesn't hit a program
        // that has yet to write.
        ASSERT_GT(read(reports[0], &written, sizeof written), 0);
        // Spreads the kill over 0 to 4999 microseconds: round 1 waits 379, and round 14 waits 5306
        // % 5000 = 306.
        usleep(round * 379 % 5000);
        kill(program, SIGKILL);
        waitpid(program, nullptr, 0);
        // Empties the pipe of reports sent before the kill. At the end read returns 0 and leaves
        // the last number in written.
        while (read(reports[0], &written, sizeof written) > 0) {
        }
        close(reports[0]);

        harbour.Reopen();
        LogbookData& found = harbour.logbook->SaveData();
        // More than the last report is allowed, since the child can die between the end of a save
        // and its report.
        ASSERT_GE(found.miles, written);
        ASSERT_EQ(found.ports, std::vector(500, std::to_string(found.miles)));
        ASSERT_THAT(harbour.errors, testing::IsEmpty());
    }
}

TEST(SaveSystem, GathersRequests) {
    Harbour harbour;
    // Lets the wait after the start run out, so that the next change is written in the following
    // frame.
    harbour.Sail(4);
    harbour.Change(1);
    harbour.Sail(0.01f);
    EXPECT_EQ(Harbour::MilesIn(harbour.main), 1) << "at once after a quiet time";
    harbour.Change(2);
    harbour.Sail(1.4f);
    EXPECT_EQ(Harbour::MilesIn(harbour.main), 1);
    // Changed without SetDirty. The request made for 2 is still open and takes the data as it is
    // when the write comes, between 1.4 and 1.6 seconds after the last one. The 2 never reaches
    // the disk, so the backup holds 1.
    harbour.logbook->SaveData().miles = 3;
    harbour.Sail(0.2f);
    EXPECT_EQ(Harbour::MilesIn(harbour.main), 3) << "as the data stands at the write";
    EXPECT_EQ(Harbour::MilesIn(harbour.backup), 1);

    Time::SetScale(2);
    harbour.Change(4);
    // At double speed, 0.8 seconds of frames make 1.6 seconds of game time, enough for the next
    // write.
    harbour.Sail(0.8f);
    EXPECT_EQ(Harbour::MilesIn(harbour.main), 4) << "game time counts";
    harbour.Change(5);
    SaveSystem::RequestImmediateSave();
    harbour.Sail(0.01f);
    EXPECT_EQ(Harbour::MilesIn(harbour.main), 5);
}

TEST(SaveSystem, KeepsWhatChangesWhileItWrites) {
    Harbour harbour;
    Program::Begin();  // on a running clock, where files are written beside the game
    Folders::SetData(harbour.folder);
    harbour.Load();
    int miles = 0;
    // A backup of 100 or more means that such a save was written and then replaced by a later one,
    // all while the data kept changing. The upper limit ends the loop if that never happens.
    while (Harbour::MilesIn(harbour.backup) < 100 && miles < 10'000'000) {
        harbour.Change(++miles);
        SaveSystem::RequestImmediateSave();
        Program::Frame();
        SaveSystem::Update();
    }
    SaveSystem::Flush();
    // The last change may have come while an older state was being written. Flush has to bring it
    // to disk too.
    EXPECT_EQ(Harbour::MilesIn(harbour.main), miles);
    EXPECT_LT(miles, 10'000'000) << "nothing was written on the way";
}

// Two areas and the preferences, always written together.
struct Fleet : Harbour {
    void Save(int miles) {
        Change(miles);
        cargo->SaveData().miles = miles;
        cargo->SetDirty();
        Preferences::SetInt("miles", miles);
        SaveSystem::Flush();
    }
    // What all of them hold, or -1.
    int Miles() const {
        int miles = logbook->SaveData().miles;
        // A mix of old and new values gives -1, so a save that is only partly there can't pass for
        // a whole one.
        return cargo->SaveData().miles == miles && Preferences::GetInt("miles") == miles ? miles : -1;
    }
    // Looks only at the top level of the folder, where nothing but the saves and the preferences
    // may remain after a save.
    bool IsTidy() const {
        return std::ranges::all_of(std::filesystem::directory_iterator(folder), [](auto& entry) {
            return entry.path().filename() == "SaveFolder" ||
                   entry.path().filename() == Preferences::FileName;
        });
    }
};

// At every place where that can happen: the program is killed as it saves, and again as it starts anew.
TEST(SaveSystem, HoldsOneMomentWhateverEndsTheProgram) {
    // Each pass lets one more change through before the disk refuses. The loop ends with the first
    // pass in which nothing was refused, so every earlier stopping point has been tried. The inner
    // loop does the same for the start that follows.
    for (int changes = 0, isWhole = false; !isWhole; changes++) {
        for (int later = 0, isFound = false; !isFound; later++) {
            SCOPED_TRACE(fmt::format("killed after {} changes, and then after {}", changes, later));
            Fleet fleet;
            fleet.Save(1);
            {
                FaultyDisk disk(changes);
                fleet.Save(2);
                isWhole = !disk.HasRefused();
                EXPECT_EQ(SaveSystem::IsFailing(), !isWhole);
                FaultyDisk::Stop();
                fleet.Restart();
            }
            {
                FaultyDisk disk(later);
                fleet.Load();
                isFound = !disk.HasRefused();
                // An interrupted save may leave the old moment or the new one, but no mixture,
                // which Miles would give as -1. A save that met no refusal must be found as 2.
                ASSERT_THAT(fleet.Miles(), testing::AnyOf(isWhole ? 2 : 1, 2));
                FaultyDisk::Stop();
                fleet.Restart();
            }
            fleet.Load();
            ASSERT_THAT(fleet.Miles(), testing::AnyOf(isWhole ? 2 : 1, 2));
            // After two interruptions the program must still be able to save normally and leave no
            // working files behind.
            fleet.Save(3);
            EXPECT_TRUE(fleet.IsTidy());
            fleet.Reopen();
            ASSERT_EQ(fleet.Miles(), 3);
        }
    }
}

TEST(SaveSystem, ChangesNothingWhileTheDiskIsFull) {
    for (int changes = 0, isWhole = false; !isWhole; changes++) {
        SCOPED_TRACE(changes);
        Fleet fleet;
        fleet.Save(1);
        {
            FaultyDisk disk(changes);
            fleet.Save(2);
            // Time enough for further tries while the disk still refuses. There must be one error
            // in all, not one per try.
            fleet.Sail(4);
            isWhole = !disk.HasRefused();
            EXPECT_EQ(SaveSystem::IsFailing(), !isWhole);
            EXPECT_EQ(fleet.errors.size(), isWhole ? 0u : 1u) << "told once";
        }
        // The disk accepts changes again, and the waiting save must go through without a new
        // request.
        fleet.Sail(2);
        EXPECT_FALSE(SaveSystem::IsFailing());
        fleet.Reopen();
        ASSERT_EQ(fleet.Miles(), 2);
    }
}

// The player has deleted it, or moved it.
TEST(SaveSystem, WritesAllAgainWhenItsFolderIsGone) {
    Fleet fleet;
    fleet.Save(1);
    fleet.Reopen();
    std::filesystem::remove_all(fleet.folder);
    fleet.cargo->SaveData().miles = 5;  // nobody asked to save this
    fleet.Change(1);
    // All files are gone, so the cargo and the preferences have to be written again too. The cargo
    // returns as the 1 last saved, not as the 5 in memory that nobody asked to save.
    SaveSystem::Flush();
    fleet.Reopen();
    EXPECT_EQ(fleet.Miles(), 1);
    EXPECT_THAT(fleet.errors, testing::IsEmpty());
}

TEST(SaveSystem, TriesAgainWhatTheDiskRefused) {
    Harbour harbour;
    harbour.Sail(4);
    std::filesystem::remove(harbour.main);
    // A folder under the file's own name makes the write fail, even though the disk has room.
    std::filesystem::create_directories(harbour.main / "in the way");
    harbour.Change(1);
    harbour.cargo->SaveData().miles = 7;
    harbour.cargo->SetDirty();
    harbour.Sail(0.01f);
    ASSERT_EQ(harbour.errors.size(), 1u);
    // The message names the path and the cause, but must not contain the saved data.
    EXPECT_THAT(harbour.errors[0],
                testing::AllOf(testing::HasSubstr(harbour.main.string()), testing::HasSubstr("directory"),
                               testing::Not(testing::HasSubstr("miles"))));
    // The 0 comes from an earlier write. A missing file would give -1.
    EXPECT_EQ(Harbour::MilesIn(harbour.saves / "Cargo.gd"), 0) << "the others wait, too";

    std::filesystem::remove_all(harbour.main);
    // The obstacle is gone, but the next try keeps the usual distance: not yet after 1.4 seconds,
    // done by 1.6.
    harbour.Sail(1.4f);
    EXPECT_FALSE(std::filesystem::exists(harbour.main));
    harbour.Sail(0.2f);
    EXPECT_EQ(Harbour::MilesIn(harbour.main), 1);
    EXPECT_EQ(Harbour::MilesIn(harbour.saves / "Cargo.gd"), 7);
    EXPECT_EQ(harbour.errors.size(), 1u);
}

TEST(SaveSystem, WritesWhatWaitsAtPauseAndQuitButNothingAfterAReset) {
    Harbour harbour;
    harbour.Change(1);
    Application::Pause(true);
    EXPECT_EQ(Harbour::MilesIn(harbour.main), 1);
    harbour.Change(2);
    // The 2 was only marked dirty, so finding it again shows that the end of the program writes
    // what waits.
    harbour.Reopen();
    EXPECT_EQ(harbour.logbook->SaveData().miles, 2);

    harbour.Change(3);
    // From here on neither a change, an immediate request, passing frames nor the end of the
    // program may bring the folder back.
    SaveSystem::ResetAllSaves();
    harbour.Change(4);
    SaveSystem::RequestImmediateSave();
    harbour.Sail(2);
    harbour.Restart();
    EXPECT_FALSE(std::filesystem::exists(harbour.saves));
}

TEST(SaveSystem, ForgetsItsFilesOrItsComponents) {
    Harbour harbour;
    harbour.Change(1);
    SaveSystem::Flush();
    SaveSystem::ClearAllDirectoriesAndFiles();
    EXPECT_FALSE(std::filesystem::exists(harbour.saves));
    // The folder is already gone, and a second call must cope with that.
    SaveSystem::ClearAllDirectoriesAndFiles();
    harbour.Change(2);
    SaveSystem::Flush();
    EXPECT_EQ(Harbour::MilesIn(harbour.main), 2) << "it goes on saving";

    harbour.Change(3);
    // Drops the components along with their waiting request. The 3 is lost and the Flush below has
    // nothing to write.
    SaveSystem::Reset();
    EXPECT_FALSE(SaveSystem::LoadComplete());
    EXPECT_EQ(SaveSystem::GetComponent<LogbookComponent>(), nullptr);
    SaveSystem::Flush();
    EXPECT_EQ(Harbour::MilesIn(harbour.main), 2);
    harbour.Load();
    EXPECT_EQ(harbour.logbook->SaveData().miles, 2);
}

TEST(SaveSystem, ReloadsTheMainCopyWithWhatWasStillWaiting) {
    Harbour harbour;
    harbour.Change(1);
    harbour.Sail(2);
    WriteFile(harbour.main, "broken");
    harbour.Reopen();
    harbour.errors.clear();

    // This reference is used to the end of the test, so reloading and clearing have to fill the
    // same object and not replace it.
    LogbookData& held = harbour.logbook->SaveData();
    harbour.Change(2);
    // Writes the waiting 2 before it reads, or the reload would bring back older data over it.
    SaveSystem::TryLoadLocally<LogbookComponent>();
    EXPECT_EQ(held.miles, 2);
    held.miles = 3;  // nobody asked to save this
    SaveSystem::TryLoadLocally<LogbookComponent>();
    EXPECT_EQ(held.miles, 2);

    harbour.Change(5);
    // Clearing also withdraws the request for 5, so the reload finds the 2 that is still on disk.
    harbour.logbook->Clear();
    SaveSystem::TryLoadLocally<LogbookComponent>();
    EXPECT_EQ(harbour.logbook->SaveData().miles, 2) << "what was cleared isn't written";
    harbour.Change(3);
    harbour.Sail(2);
    EXPECT_EQ(Harbour::MilesIn(harbour.main), 3) << "what changes afterwards is";

    {
        FaultyDisk full(0);
        held.miles = 6;
        for (int more : {7, 8}) {
            // Fixes the data as it is now, 6, while the change to 7 or 8 comes after it. The disk
            // refuses the write, so the reload has to take the 6 from memory.
            harbour.logbook->SetDirtyAsItIs();
            held.miles = more;
            SaveSystem::TryLoadLocally<LogbookComponent>();
            EXPECT_EQ(held.miles, 6) << "what the disk refuses is known all the same";
        }
        harbour.logbook->SetDirtyAsItIs();
        held.miles = 9;
    }
    // The disk works again and receives the fixed 6, not the 9 set since. The plain SetDirty that
    // follows takes the data as it stands at the write, which is 9.
    harbour.Sail(2);
    EXPECT_EQ(Harbour::MilesIn(harbour.main), 6);
    harbour.logbook->SetDirty();
    harbour.Sail(2);
    EXPECT_EQ(Harbour::MilesIn(harbour.main), 9) << "who saves anew saves what has come since";
    harbour.errors.clear();

    // Without a main file the reload leaves the data alone, and with a broken one it throws and
    // leaves the data alone too. It doesn't turn to the backup as a start does.
    std::filesystem::remove(harbour.main);
    held.miles = 4;
    SaveSystem::TryLoadLocally<LogbookComponent>();
    EXPECT_EQ(held.miles, 4);
    WriteFile(harbour.main, "broken");
    EXPECT_THROW(SaveSystem::TryLoadLocally<LogbookComponent>(), JsonError);
    EXPECT_EQ(held.miles, 4);
}

TEST(SaveSystem, ImportsPlainNamesAndUpgradesOldFiles) {
    Harbour harbour;
    // Two plain names are accepted. The other four, with a folder in them, ".." or nothing, are
    // refused with an error each, so an import can't write outside the save folder.
    harbour.import = R"({"files": [
        {"fileName": "Logbook.gd", "fileContent": "{\"Version\": 1, \"miles\": 12, \"ports\": [\"isle\"], \"crew\": 3}"},
        {"fileName": "Cargo.gd", "fileContent": "{\"Version\": 9, \"miles\": 5}"},
        {"fileName": "../escaped.gd", "fileContent": "x"}, {"fileName": "/tmp/escaped.gd", "fileContent": "x"},
        {"fileName": "..", "fileContent": "x"}, {"fileName": "", "fileContent": "x"}]})";
    harbour.Reopen();
    EXPECT_EQ(harbour.errors.size(), 4u);
    EXPECT_FALSE(std::filesystem::exists(harbour.folder / "escaped.gd"));

    LogbookData& found = harbour.logbook->SaveData();
    EXPECT_EQ(found.miles, 12);
    EXPECT_EQ(found.ports, std::vector<std::string>{"isle"});
    // The file has version 1 and the component wants 3: one call with both numbers, not one per
    // step. The unknown field "crew" doesn't hinder the load.
    EXPECT_EQ(harbour.logbook->upgrades, (std::vector{std::pair(1u, 3u)}));
    EXPECT_EQ(harbour.cargo->SaveData().miles, 5);
    // Version 9 is above the component's 1. The data is kept and the version is set to the
    // component's own.
    EXPECT_EQ(harbour.cargo->SaveData().Version, 1u);

    harbour.Change(13);
    SaveSystem::Flush();
    EXPECT_TRUE(FromBase64(*ReadFile(harbour.main))) << "written in the stored form";
    EXPECT_EQ(Harbour::MilesIn(harbour.main), 13);
}

static auto Fails(const char* how) {
    return testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(how));
}

TEST(SaveServer, MergesTheNewerCopyAndUploadsChanges) {
    Harbour harbour;
    harbour.login = {.isLoggedIn = [] { return true; },
                     .createSaveInterface = [] { return std::make_unique<Lighthouse>(); }};
    // The load stays incomplete until the test itself gives the server's answer. The count of
    // uploads is reset after the reopening, so it starts at 0 for the new run.
    auto start = [&](const Lighthouse::UserData& files) {
        harbour.Reopen();
        Lighthouse::uploads = 0;
        EXPECT_FALSE(SaveSystem::LoadComplete());
        Lighthouse::answer(files);
    };
    Lighthouse::files.clear();
    start(Lighthouse::files);
    harbour.Change(1);
    harbour.cargo->SaveData().miles = 1;
    harbour.Sail(6);
    EXPECT_EQ(Lighthouse::uploads, 0) << "the request was met before the server's period was over";
    harbour.Change(2);
    harbour.Sail(1);
    EXPECT_EQ(Lighthouse::uploads, 2);

    const std::string kept = Lighthouse::files["Logbook.gd"];
    // Cleared data that is marked dirty must not replace the good copy on the server. The reload
    // afterwards brings the data back from disk.
    harbour.logbook->Clear();
    harbour.logbook->SetDirty();
    harbour.Sail(6);
    EXPECT_EQ(Lighthouse::files["Logbook.gd"], kept) << "nothing takes no copy's place";
    SaveSystem::TryLoadLocally<LogbookComponent>();
    harbour.errors.clear();

    harbour.Change(3);  // reaches the disk alone
    // Merging goes file by file. The local logbook is newer and keeps its 3, while the server's
    // cargo carries a later date and replaces the local one with 9.
    start({{{"Logbook.gd", Lighthouse::files["Logbook.gd"]},
            {"Cargo.gd",
             FileUtils::CompressString(R"({"LastUpdated": "2030-01-01T00:00:00Z", "miles": 9})")}}});
    EXPECT_EQ(harbour.logbook->SaveData().miles, 3);
    EXPECT_EQ(harbour.cargo->SaveData().miles, 9);

    // An empty optional stands for a request that failed. Further down an empty map stands for an
    // answer without files, which is a different case.
    EXPECT_THAT([&] { start(std::nullopt); }, Fails("failed"));
    // Both local copies are broken and the server has none. Here the start fails with an error,
    // where a player without a login would begin anew.
    for (const char* file : {"Cargo.gd", "Backup/Cargo.gd"})
        WriteFile(harbour.saves / "player" / file, "broken");
    EXPECT_THAT([&] { start(Lighthouse::UserData(std::in_place)); }, Fails("corrupted"));
    harbour.Restart();
    EXPECT_EQ(ReadFile(harbour.saves / "player" / "Cargo.gd"), "broken") << "left for whoever can mend it";
}

}  // namespace
}  // namespace keepfront
