#include "framework/save/SaveSystem.h"

#include "engine/Application.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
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
    std::future<std::vector<Writing>> writing;

    SaveState() { Application::OnFlush() += SaveSystem::Flush; }
};
static ProcessState<SaveState> saves;

fs::path SaveSystem::SavePath() { return Folders::Data() / "SaveFolder"; }
bool SaveSystem::LoadComplete() { return saves->loadComplete; }
Event<>& SaveSystem::OnLoadComplete() { return saves->onLoadComplete; }

static fs::path FolderOf(SaveTarget target) {
    return target == SaveTarget::Backup ? saves->folder / SaveSystem::BackupFolder : saves->folder;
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
    saves->lock.reset();
    saves->lock.emplace(Folders::Data());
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
    if (component.hasSoundFile) return true;
    bool isLost = false;
    if (LoadFrom(SaveTarget::Backup, component)) {
        Log::Warning("[SaveSystem] {} is read from its backup.", component.SaveFileName());
    } else if (!Salvage(SaveTarget::Local, component) && !Salvage(SaveTarget::Backup, component)) {
        isLost = fs::exists(FolderOf(SaveTarget::Local) / component.SaveFileName()) ||
                 fs::exists(FolderOf(SaveTarget::Backup) / component.SaveFileName());
        component.CreateNewSaveObject();
    }
    if (isLost && !SaveServer::IsLoggedIn()) PutAside(component.SaveFileName());
    component.SetDirty();
    return !isLost;
}

// What begins anew would replace them. Somebody may still be able to read them.
void SaveSystem::PutAside(const std::string& fileName) {
    for (SaveTarget target : {SaveTarget::Local, SaveTarget::Backup}) {
        const fs::path file = FolderOf(target) / fileName;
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
        std::string json = FileUtils::LoadStringFromFile(FolderOf(target), component.SaveFileName(), true);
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
        std::string json = FileUtils::LoadStringFromFile(FolderOf(target), component.SaveFileName(), true);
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
    if (component.isDirty) return;  // the disk refused it: what the program holds is all there is
    component.LoadFromJSON(
        FileUtils::LoadStringFromFile(FolderOf(SaveTarget::Local), component.SaveFileName(), true), true);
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

static fs::path NewFileOf(const fs::path& folder, const Writing& one) {
    return folder / (one.fileName + ".next");
}

// Beside the old file. Raises an error, and leaves whole files in any case.
static void Write(const fs::path& folder, const Writing& one) {
    std::string text = FileUtils::CompressString(JsonText(*one.document, true));
    // The backup is the file before this one, unless that is no good: then both become the new one.
    const fs::path backup = folder / SaveSystem::BackupFolder;
    if (one.hasSoundFile) {
        FileUtils::CopyBinaryFile(folder, backup, one.fileName, text);
    } else {
        FileUtils::SaveBinaryToStorage(backup, one.fileName, text);
    }
    WriteFile(NewFileOf(folder, one), text);
}

// When all are written, they take their places at once: whatever ends the program, it finds files of one
// moment.
static std::vector<Writing> WriteAll(const fs::path& folder, std::vector<Writing> all) {
    auto each = [&](auto step) {
        for (Writing& one : all) {
            if (!one.failure.empty()) continue;
            try {
                step(one);
            } catch (const std::exception& error) {
                one.failure = error.what();
            }
        }
    };
    each([&](Writing& one) { Write(folder, one); });
    each([&](Writing& one) { fs::rename(NewFileOf(folder, one), folder / one.fileName); });
    DirectoryUtils::Flush(folder);
    for (Writing& one : all) *one.document = nullptr;
    return all;
}

// The documents are made here, so that they agree with each other. Packing and writing them takes longer than
// a frame and happens beside the game.
void SaveSystem::BeginWriting() {
    saves->saveRequested = false;
    saves->lastWrite = Time::Now();
    std::vector<Writing> all;
    for (auto& component : saves->components) {
        if (!component->isDirty) continue;
        try {
            component->UpdateSaveData();
            JsonDocument document = component->ObjectToJSON();
            if ((*document).is_null()) throw std::runtime_error("it holds no data");
            all.push_back({component.get(),
                           component->SaveFileName(),
                           component->hasSoundFile,
                           std::move(document),
                           {}});
            component->isDirty = false;
        } catch (const std::exception& error) {
            Failed(*component, error.what());
        }
    }
    if (!all.empty())
        saves->writing = std::async(std::launch::async, WriteAll, saves->folder, std::move(all));
}

void SaveSystem::EndWriting() {
    if (!saves->writing.valid()) return;
    for (Writing& one : saves->writing.get()) {
        if (one.failure.empty()) {
            one.component->hasSoundFile = true;
        } else {
            Failed(*one.component, one.failure);
        }
    }
}

// It is tried again after the period.
void SaveSystem::Failed(BaseSaveComponent& component, std::string_view reason) {
    Log::Error("[SaveSystem] Failed to save local file for {}, ABORT: {}", FullTypeName(typeid(component)),
               reason);
    component.isDirty = true;
    RequestSave();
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
