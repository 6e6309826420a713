#include "framework/save/SaveSystem.h"

#include "engine/Application.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Preferences.h"
#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"
#include "engine/core/TypeName.h"
#include "framework/save/SaveServer.h"
#include "framework/util/DirectoryUtils.h"
#include "framework/util/FileUtils.h"

#include <future>
#include <nlohmann/json.hpp>
#include <optional>

namespace keepfront {

namespace fs = std::filesystem;

// A component on its way to the disk.
struct Writing {
    BaseSaveComponent* component;
    std::string fileName;
    bool hasSoundFile;
    JsonDocument document;
    std::string text;  // what becomes of it
};

// All that is written together.
struct Moment {
    std::vector<Writing> files;
    std::map<std::string, std::string> lost;  // files that come back as they were
    std::string preferences;                  // empty when they haven't changed
    std::string failure;
};

// Where a component's data comes from: the first that is any good.
ENUM(SaveTarget, Local, Backup, Server)

struct SaveState {
    SaveSystem::Components components;
    std::optional<FolderLock> lock;  // two games would write over each other's saves
    fs::path folder;
    bool loadComplete = false;
    Event<> onLoadComplete;

    bool saveRequested = false, immediateSaveRequested = false, disableSave = false;
    double lastWrite = 0;
    std::future<Moment> writing;
    std::map<std::string, std::string> texts;  // of the files, as they were read or written last
    bool isFailing = false;

    SaveState() { Application::OnFlush() += SaveSystem::Flush; }
};
static ProcessState<SaveState> saves;

fs::path SaveSystem::SavePath() { return Folders::Data() / "SaveFolder"; }
bool SaveSystem::LoadComplete() { return saves->loadComplete; }
Event<>& SaveSystem::OnLoadComplete() { return saves->onLoadComplete; }

static fs::path FolderOf(SaveTarget target, const BaseSaveComponent& component) {
    fs::path folder = saves->folder.lexically_relative(Folders::Data());
    if (target == SaveTarget::Backup) folder /= SaveSystem::BackupFolder;
    return FileSet::Find(Folders::Data(), folder / component.SaveFileName()).parent_path();
}
static std::string ReadFrom(SaveTarget target, const BaseSaveComponent& component) {
    return FileUtils::LoadStringFromFile(FolderOf(target, component), component.SaveFileName(), true);
}

BaseSaveComponent* SaveSystem::Find(std::type_index type) {
    for (auto& component : saves->components) {
        if (typeid(*component) == type) return component.get();
    }
    return nullptr;
}

// -- loading ------------------------------------------------------------------

void SaveSystem::Initialize(Components components, std::function<void()> onTimeout) {
    EndWriting();
    saves->components = std::move(components);
    saves->folder = SavePath();
    saves->loadComplete = false;
    saves->lastWrite = Time::Now();
    EnableSave();
    if (SaveServer::ServerInterfacesAreSetup()) saves->folder /= SaveServer::Interface()->SaveFolderName();
    fs::create_directories(saves->folder);
    LockFolder();
    if (SaveServer::IsLoggedIn()) {
        std::vector<std::string> files;
        for (auto& component : saves->components) files.push_back(component->SaveFileName());
        SaveServer::Interface()->GetUserData(files, OnServiceLoadComplete, std::move(onTimeout));
    } else {
        for (auto& component : saves->components) Load(*component);
        Complete();
    }
}

void SaveSystem::Complete() {
    saves->loadComplete = true;
    saves->onLoadComplete();
}

// Each component falls back alone: one bad file costs the others nothing. False when there were files and
// none was any good.
bool SaveSystem::Load(BaseSaveComponent& component) {
    component.hasSoundFile = LoadFrom(SaveTarget::Local, component);
    if (component.hasSoundFile) {
        const std::string file = component.SaveFileName();
        saves->texts[file] = ReadFile(FolderOf(SaveTarget::Local, component) / file).value_or("");
        return true;
    }
    bool isLost = false;
    if (LoadFrom(SaveTarget::Backup, component)) {
        Log::Warning("[SaveSystem] {} is read from its backup.", component.SaveFileName());
    } else if (!Salvage(SaveTarget::Local, component) && !Salvage(SaveTarget::Backup, component)) {
        isLost = fs::exists(FolderOf(SaveTarget::Local, component) / component.SaveFileName()) ||
                 fs::exists(FolderOf(SaveTarget::Backup, component) / component.SaveFileName());
        component.CreateNewSaveObject();
    }
    if (isLost && !SaveServer::IsLoggedIn()) PutAside(component);
    component.SetDirty();
    return !isLost;
}

// What begins anew would replace them. Somebody may still be able to read them.
void SaveSystem::PutAside(const BaseSaveComponent& component) {
    for (SaveTarget target : {SaveTarget::Local, SaveTarget::Backup}) {
        const fs::path file = FolderOf(target, component) / component.SaveFileName();
        fs::path aside;
        for (int i = 1; aside.empty() || fs::exists(aside); i++)
            aside = fmt::format("{}.unreadable-{}", file.string(), i);
        std::error_code error;
        if (!fs::exists(file)) continue;
        fs::rename(file, aside, error);
        Log::Error("[SaveSystem] {} can't be read. {}", file.string(),
                   error ? "It can't be kept either: " + error.message() : "It is kept as " + aside.string());
    }
}

// Of two versions of one component most members have the same names.
static void RefuseForeign(std::string_view json, BaseSaveComponent& component) {
    const JsonDocument given(json), own = component.ObjectToJSON();
    int known = 0, unknown = 0;
    for (auto& member : (*given).items()) {
        bool isCommon = std::ranges::count(FieldsOf<BaseSaveData>(), member.key(), &Field::name) > 0;
        if (!isCommon) ++((*own).contains(member.key()) ? known : unknown);
    }
    if (known <= unknown) throw JsonError("this is the save of something else");
}

bool SaveSystem::LoadFrom(SaveTarget target, BaseSaveComponent& component) {
    try {
        std::string json = ReadFrom(target, component);
        if (!BaseSaveComponent::HoldsDocument(json) || !component.LoadFromJSON(json, false)) return false;
        RefuseForeign(json, component);
        return true;
    } catch (const std::exception& error) {
        auto next = static_cast<SaveTarget>(static_cast<int>(target) + 1);
        Log::Error("Could not load local data for component {} in {} folder. Attempting to get from {}: {}",
                   FullTypeName(typeid(component)), NameOf(target), NameOf(next), error.what());
        component.Clear();
        return false;
    }
}

// A whole file of another version of the game may name what this one doesn't know. That alone is lost.
bool SaveSystem::Salvage(SaveTarget target, BaseSaveComponent& component) {
    std::vector<std::string> mistakes;
    try {
        std::string json = ReadFrom(target, component);
        if (!json.starts_with('{') || !component.LoadFromJSON(json, false, &mistakes)) return false;
        RefuseForeign(json, component);
    } catch (const std::exception&) {  // LoadFrom has told of it
        component.Clear();
        return false;
    }
    for (const std::string& mistake : mistakes)
        Log::Warning("[SaveSystem] {} is read without this: {}", component.SaveFileName(), mistake);
    return true;
}

void SaveSystem::Reload(BaseSaveComponent& component) {
    if ((*component.ObjectToJSON()).is_null())
        component.isDirty = false;  // cleared: nothing is left to write
    Flush();
    const bool isRefused = component.isDirty;  // by the disk: it still waits, as it was
    component.LoadFromJSON(
        isRefused ? JsonText(*component.ObjectToJSON()) : ReadFrom(SaveTarget::Local, component), true);
}

// The newer of the two copies counts, this device's or the server's.
void SaveSystem::OnServiceLoadComplete(const ISaveInterface::UserData& files) {
    if (!files) throw std::runtime_error("[SaveSystem] Loading from the backend service failed.");
    bool isLost = false;
    for (auto& component : saves->components) {
        bool isHere = Load(*component);
        auto found = files->find(component->SaveFileName());
        bool isThere = found != files->end() && LoadFromServer(*component, found->second);
        isLost |= !isHere && !isThere;
    }
    if (isLost) {
        DisableSave();
        throw std::runtime_error(
            "[SaveSystem] Breaking save error, all possible save game layers corrupted. Aborting...");
    }
    Complete();
}

bool SaveSystem::LoadFromServer(BaseSaveComponent& component, const std::string& text) {
    try {
        std::string json = FileUtils::DecompressString(text);
        if (!BaseSaveComponent::HoldsDocument(json)) return false;
        component.LoadFromJSON(json, false);
    } catch (const std::exception& error) {
        Log::Error("[SaveSystem] Could not load save `{}`: {}", component.SaveFileName(), error.what());
        return false;
    }
    component.isDirty = true;
    RequestSave();
    return true;
}

// -- writing ------------------------------------------------------------------

void SaveSystem::RequestSave() { saves->saveRequested |= !saves->disableSave; }

void SaveSystem::RequestImmediateSave() {
    RequestSave();
    saves->immediateSaveRequested = true;
}

void SaveSystem::Update() {
    if (IsWriting() || !saves->saveRequested || !saves->loadComplete) return;
    bool now = saves->immediateSaveRequested;
    if (now || Time::Now() - saves->lastWrite >= PeriodBetweenSaves) BeginWriting();
    // On a clock of its own, a frame must not depend on how fast the disk is.
    if (Time::IsHeld()) EndWriting();
    SaveServer::Upload(saves->components, now);
    saves->immediateSaveRequested = false;
}

bool SaveSystem::IsWriting() {
    if (!saves->writing.valid()) return false;
    if (saves->writing.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return true;
    EndWriting();
    return false;
}

void SaveSystem::Flush() {
    EndWriting();
    if (!saves->saveRequested || !saves->loadComplete) return;
    BeginWriting();
    EndWriting();
}

// The backup is the file before this one, unless that is no good: then both become the new one.
static Moment WriteAll(const fs::path& root, const fs::path& folder, Moment moment) {
    try {
        FileSet files(root);
        for (auto& [file, text] : moment.lost) files.Write(folder / file, text);
        for (Writing& one : moment.files) {
            one.text = FileUtils::CompressString(JsonText(*one.document, true));
            *one.document = nullptr;
            const fs::path backup = folder / SaveSystem::BackupFolder / one.fileName;
            if (!one.hasSoundFile || !files.Keep(root / folder / one.fileName, backup))
                files.Write(backup, one.text);
            files.Write(folder / one.fileName, one.text);
        }
        if (!moment.preferences.empty()) files.Write(Preferences::FileName, moment.preferences);
        files.TakePlaces();
    } catch (const std::exception& error) {
        moment.failure = error.what();
    }
    return moment;
}

// The documents are made here, so that they agree with each other. Packing and writing them takes longer than
// a frame and happens beside the game.
void SaveSystem::BeginWriting() {
    saves->saveRequested = false;
    saves->lastWrite = Time::Now();
    Moment moment;
    // If the folder was deleted or moved, its files come back as they were: a run may be in a wave by now.
    if (std::error_code none; !fs::exists(saves->folder, none)) {
        moment.lost = saves->texts;
        Preferences::ReturnChanges();
    }
    for (auto& component : saves->components) {
        if (!component->isDirty) continue;
        component->UpdateSaveData();
        JsonDocument document = component->ObjectToJSON();
        if ((*document).is_null()) {
            Log::Error("[SaveSystem] {} holds nothing to save.", FullTypeName(typeid(*component)));
            RequestSave();
            continue;
        }
        moment.files.push_back(
            {component.get(), component->SaveFileName(), component->hasSoundFile, std::move(document)});
        component->isDirty = false;
    }
    moment.preferences = Preferences::TakeChanges();
    if (moment.files.empty() && moment.preferences.empty()) return;
    const fs::path& root = Folders::Data();
    saves->writing = std::async(std::launch::async, WriteAll, root, saves->folder.lexically_relative(root),
                                std::move(moment));
}

// What fails is tried again after the period, together with what has come since.
void SaveSystem::EndWriting() {
    if (!saves->writing.valid()) return;
    Moment moment = saves->writing.get();
    const bool isWritten = moment.failure.empty();
    for (Writing& one : moment.files) {
        if (isWritten) saves->texts[one.fileName] = std::move(one.text);
        one.component->hasSoundFile |= isWritten;
        one.component->isDirty |= !isWritten;
    }
    if (!isWritten && !moment.preferences.empty()) Preferences::ReturnChanges();
    if (!isWritten) RequestSave();
    const bool isKnown = std::exchange(saves->isFailing, !isWritten);
    if (!isWritten && !isKnown) Log::Error("[SaveSystem] Nothing could be saved: {}", moment.failure);
}

bool SaveSystem::IsFailing() { return saves->isFailing; }

// Nothing is touched until it is certain that no other game has it.
void SaveSystem::LockFolder() {
    fs::create_directories(Folders::Data());
    Preferences::Keeper() = [] { return true; };
    saves->lock.reset();
    saves->lock.emplace(Folders::Data());
    Preferences::Keeper() = KeepPreferences;
    FinishWriting();
}

// A moment that the last program had written, but not brought to its places.
void SaveSystem::FinishWriting() {
    try {
        FileSet finished(Folders::Data());
    } catch (const std::exception& error) {
        Log::Error("[SaveSystem] The last save stays where it is: {}", error.what());
    }
}

bool SaveSystem::KeepPreferences() {
    if (!saves->loadComplete || saves->disableSave) return false;
    RequestSave();
    return true;
}

// -- switches and tools ---------------------------------------------------------

void SaveSystem::EnableSave() { saves->disableSave = false; }

void SaveSystem::DisableSave() {
    saves->disableSave = true;
    saves->saveRequested = false;
}

void SaveSystem::ResetAllSaves() {
    DisableSave();
    ClearAllDirectoriesAndFiles();
}

void SaveSystem::ClearAllDirectoriesAndFiles() {
    EndWriting();
    FinishWriting();
    saves->texts.clear();
    DirectoryUtils::RemoveDirectory(SavePath());
}

void SaveSystem::Reset() {
    EndWriting();
    saves->loadComplete = false;
    saves->components.clear();
}

Routine SaveSystem::ClearServerSave(std::function<void()> done) {
    for (auto& component : saves->components) {
        component->CreateNewSaveObject();
        component->SetDirty();
    }
    EndWriting();
    RequestImmediateSave();
    Update();
    DisableSave();
    while (SaveServer::Interface() && SaveServer::Interface()->QueuedRequests() > 0)
        co_await RealSeconds(0.1f);
    if (done) done();
}

struct SaveFileEntry {
    std::string fileName, fileContent;
    FIELDS(fileName, fileContent)
};
struct SaveFileWrapper {
    std::vector<SaveFileEntry> files;
    FIELDS(files)
};

void SaveSystem::PreSetSave(std::string_view json, const std::string& saveFolderPath) {
    if (json.empty()) return Log::Error("Import data is empty or null.");
    LockFolder();
    SaveFileWrapper wrapper;
    try {
        ReadText(json, wrapper);
    } catch (const JsonError& error) {
        return Log::Error("The saves to import are unreadable: {}", error.what());
    }
    for (const SaveFileEntry& entry : wrapper.files) {
        if (FileUtils::IsPlainName(entry.fileName)) {
            FileUtils::SaveRawDataToStorage(Folders::Data() / saveFolderPath, entry.fileName,
                                            entry.fileContent);
        } else {
            Log::Error("The saves to import hold '{}', which is no plain file name.", entry.fileName);
        }
    }
}

}  // namespace keepfront
