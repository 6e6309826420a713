/*
 * Decides for each managed root whether its data comes from the server, the cache or the program
 * itself, and fills it. Process runs the whole of it: it tidies the cache, reads the local and
 * then the server's versions, settles each root, requests the newer ones and reports completion.
 * Roots with deferred loading start with local data and wait in the shared state for
 * LoadManualServerLoadingData. A root's initialized flag tells whether an update took, so it is
 * cleared before each attempt.
 */
#include "dormant/data/ManagedDataHandler.h"

#include "dormant/data/DataVersions.h"
#include "engine/Application.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "framework/save/SaveServer.h"
#include "framework/util/ActionExtensions.h"
#include "framework/util/FileUtils.h"

namespace keepfront {

namespace fs = std::filesystem;
using Roots = std::vector<Ref<ManagedDataRoot>>;

static const std::string VERSIONS_FILENAME = "Versions";

struct DataState {
    DataVersions localVersions, serverVersions;
    std::unique_ptr<IDataFeeder> dataFeeder;
    Roots deferredServerLoadingData;
    bool isComplete = false;
    Event<> onComplete;
    Event<const std::string&> onNewerVersionRequired;
};
static ProcessState<DataState> state;

// Cleans the registry up at each call. Null when there is no registry, which callers have to
// check.
ManagedDataResources* ManagedDataHandler::DataResources() {
    auto* resources = Assets::Load<ManagedDataResources>(RegistryPath);
    if (resources) resources->Cleanup();
    return resources;
}

ManagedSubData* ManagedDataHandler::GetSubDataFromUniqueID(std::string_view id) {
    ManagedDataResources* resources = DataResources();
    if (!resources) return nullptr;
    for (ManagedSubData* item : resources->subDataObjects) {
        if (item->uniqueID == id) return item;
    }
    return nullptr;
}

bool ManagedDataHandler::DataManagementComplete() { return state->isComplete; }
Event<>& ManagedDataHandler::OnDataManagementComplete() { return state->onComplete; }
Event<const std::string&>& ManagedDataHandler::OnNewerVersionRequired() {
    return state->onNewerVersionRequired;
}
// Handing in null also ends a wait in Ask.
void ManagedDataHandler::SetDataFeeder(std::unique_ptr<IDataFeeder> feeder) {
    state->dataFeeder = std::move(feeder);
}

// -- the cache --------------------------------------------------------------------------

static fs::path Cache() { return Folders::Data() / "ManagedData"; }

// Empty when there is none, or nobody can read it.
static std::string LoadLocalModule(const std::string& key) {
    try {
        return FileUtils::LoadStringFromFile(Cache(), key + ".json", false);
    } catch (const std::exception& error) {
        Log::Error("Managed Data : {}", error.what());
        return {};
    }
}

static bool SaveLocalModule(const std::string& key, const std::string& json, int32_t version) {
    // The version is noted only once the file is written, so that it doesn't vouch for data that
    // isn't there. This is in memory; SaveLocalModulesVersions brings it to disk.
    if (!FileUtils::SaveRawDataToStorage(Cache(), key + ".json", json)) return false;
    state->localVersions.SetVersion(key, version);
    return true;
}

static void DeleteAllBut(const std::set<std::string>& names) {
    // With the error code a missing folder simply has no files, instead of raising an error.
    std::error_code none;
    for (const auto& file : fs::directory_iterator(Cache(), none)) {
        if (file.is_regular_file() && !names.contains(file.path().stem())) fs::remove(file, none);
    }
}
void ManagedDataHandler::DeleteAll() { DeleteAllBut({}); }

// A new program brings newer data along: what an older one has kept doesn't count.
static void LoadLocalModulesVersions() {
    // Comes first, so that after an unreadable file each version reads as 0.
    state->localVersions = {};
    DataVersions stored;
    try {
        if (std::string text = LoadLocalModule(VERSIONS_FILENAME); !text.empty())
            ReadText(text, stored, (Cache() / VERSIONS_FILENAME).string());
    } catch (const JsonError& error) {
        return Log::Error("Managed Data : {}", error.what());
    }
    // Versions kept by 1.2.0 are dropped when the program is 1.3.0, but stay when both are equal.
    // Only the numbers go; the files remain until they are overwritten or deleted.
    if (stored.appVersion >= VersionNumber(Application::Version())) state->localVersions = std::move(stored);
}

static void SaveLocalModulesVersions() {
    // The stamp that LoadLocalModulesVersions compares at the next start.
    state->localVersions.appVersion = VersionNumber(Application::Version());
    FileUtils::SaveRawDataToStorage(Cache(), VERSIONS_FILENAME + ".json", WriteText(state->localVersions));
}

static void HandleLocalAndNativeComparison(ManagedDataRoot& root) {
    std::string cached;
    // On a tie the cache wins. With 3 in the cache and 4 in the program the cached file isn't even
    // read.
    if (state->localVersions.GetVersion(root.saveKey) >= root.nativeVersion)
        cached = LoadLocalModule(root.saveKey);
    if (!cached.empty()) root.UpdateData(cached);
    // Still unset when there was no usable cache or its JSON didn't take. Then the program's own
    // data goes into the cache under its native version and is used. Callers must have cleared the
    // flag, or this would return too early.
    if (root.initialized) return;
    SaveLocalModule(root.saveKey, root.GetDataAsJson(), root.nativeVersion);
    root.UpdateData();
}

// -- the server -------------------------------------------------------------------------

struct Answer {
    bool isHere = false;
    IDataFeeder::StaticData data;  // empty when the server failed
};

// Needs a feeder at the start. The answer is shared because a callback may still come after this
// routine has ended. There is no limit of time: it waits frame by frame until an answer or a
// failure arrives, or the feeder is taken away.
static Routine Ask(std::vector<std::string> keys, std::shared_ptr<Answer> answer) {
    state->dataFeeder->GetStaticData(
        keys,
        [answer](const IDataFeeder::StaticData& data) {
            answer->data = data;
            answer->isHere = true;
        },
        [answer] { answer->isHere = true; });
    while (!answer->isHere && state->dataFeeder) co_await NextFrame();
}

static Routine LoadServerVersions() {
    // Stays empty without a feeder or a login. Each server version then reads as 0, and the roots
    // make do with local data.
    state->serverVersions = {};
    if (!state->dataFeeder || !state->dataFeeder->UseThisFeeder() || !SaveServer::IsLoggedIn()) co_return;
    const std::string name = state->dataFeeder->VersionsFileName();
    auto answer = std::make_shared<Answer>();
    std::vector<std::string> keys{name};
    Routine asking = Ask(keys, answer);
    co_await std::move(asking);
    try {
        if (!answer->data[name].empty())
            ReadText(FileUtils::DecompressString(answer->data[name]), state->serverVersions, name);
    } catch (const JsonError& error) {
        Log::Error("Managed Data : The server's versions are unreadable: {}", error.what());
    }
}

static Routine RequestRunTimeData(Roots roots) {
    if (roots.empty() || !state->dataFeeder) co_return;
    std::vector<std::string> keys;
    for (ManagedDataRoot* root : roots) keys.push_back(root->saveKey);
    auto answer = std::make_shared<Answer>();
    Routine asking = Ask(keys, answer);
    co_await std::move(asking);
    for (ManagedDataRoot* root : roots) {
        // The wait may have taken many frames, so the reference is checked again.
        if (!root) continue;
        const std::string& json = answer->data[root->saveKey];
        // A deferred root is already filled with local data; without this its old flag would pass
        // for success.
        root->initialized = false;
        if (!json.empty()) root->UpdateData(json);
        if (root->initialized) {
            // Only JSON that the root has accepted is cached. It gets the server's version, so the
            // next start doesn't request it again.
            SaveLocalModule(root->saveKey, json, state->serverVersions.GetVersion(root->saveKey));
        } else {
            HandleLocalAndNativeComparison(*root);
        }
    }
}

bool ManagedDataHandler::RequiresDefferedServerLoading(const ManagedDataRoot& root) {
    return std::ranges::count(state->deferredServerLoadingData, &root, &Ref<ManagedDataRoot>::Get);
}

Routine ManagedDataHandler::LoadManualServerLoadingData(Ref<ManagedDataRoot> root,
                                                        std::function<void()> done) {
    // A root that isn't waiting ends this at once, and done is not called.
    if (!root || !RequiresDefferedServerLoading(*root)) co_return;
    Roots roots{root};
    Routine request = RequestRunTimeData(roots);
    co_await std::move(request);
    // Removed whether or not the server delivered, so a second call does nothing. The versions are
    // saved again because Process has already written its own.
    std::erase(state->deferredServerLoadingData, root);
    SaveLocalModulesVersions();
    SafeInvoke(done);
}

// -- all of it --------------------------------------------------------------------------

// Those that have a place in the cache.
static Roots ManagedRoots(const ManagedDataResources& registry) {
    Roots roots;
    std::ranges::copy_if(registry.dataObjects, std::back_inserter(roots), [](ManagedDataRoot* root) {
        // The save key becomes a file name in the cache, so it has to be a plain one.
        return root->Managed() && FileUtils::IsPlainName(root->saveKey);
    });
    return roots;
}

Routine ManagedDataHandler::Process() {
    co_await NextFrame();
    if (!DataResources()) co_return;
    Roots roots = ManagedRoots(*DataResources()), newer;
    // Without this name DeleteAllBut would remove the versions just before they are read.
    std::set<std::string> names{VERSIONS_FILENAME};
    for (ManagedDataRoot* root : roots) {
        names.insert(root->saveKey);
        root->initialized = false;
    }
    DeleteAllBut(names);
    LoadLocalModulesVersions();
    state->deferredServerLoadingData.clear();
    Routine versions = LoadServerVersions();
    co_await std::move(versions);

    for (ManagedDataRoot* root : roots) {
        if (!root) continue;
        root->Init();
        // The better of what is at hand. With 3 in the cache, 5 in the program and 6 on the server
        // the root is newer there; with 5 on the server it is not.
        int32_t here = std::max(state->localVersions.GetVersion(root->saveKey), root->nativeVersion);
        bool isNewer = state->serverVersions.GetVersion(root->saveKey) > here;
        if (isNewer) (root->defferedServerLoading ? state->deferredServerLoadingData : newer).push_back(root);
        // Newer roots that aren't deferred are left out: RequestRunTimeData fills them, and falls
        // back to local data itself.
        if (!isNewer || root->defferedServerLoading) HandleLocalAndNativeComparison(*root);
    }
    Routine request = RequestRunTimeData(newer);
    co_await std::move(request);

    // Asked only after the request, as the minimum may itself have come from the server. A program
    // that is too old stops here: the versions on disk stay as they were, and completion is not
    // reported.
    auto* minimum = DataResources()->GetRootData<MinimumDeviceVersions>();
    if (minimum && !minimum->IsVersionHigherThan(Application::Version())) {
        state->onNewerVersionRequired(minimum->GetMinimumVersion());
        co_return;
    }
    SaveLocalModulesVersions();
    // Set before the event, so that listeners who ask DataManagementComplete hear true.
    state->isComplete = true;
    state->onComplete();
}

}  // namespace keepfront
