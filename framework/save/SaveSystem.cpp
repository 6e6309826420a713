#include "framework/save/SaveSystem.h"

#include "engine/Application.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"
#include "engine/core/TypeName.h"
#include "framework/util/DirectoryUtils.h"
#include "framework/util/FileUtils.h"

#include <future>

namespace keepfront {

namespace fs = std::filesystem;

// A component on its way to the disk.
struct Writing {
    BaseSaveComponent* component;
    std::string fileName, json;
    bool hasSoundFile;
    std::string failure;
};

struct SaveState {
    SaveSystem::Components components;
    fs::path folder;
    bool loadComplete = false;
    Event<> onLoadComplete;

    bool saveRequested = false, immediateSaveRequested = false, disableSave = false;
    float diskElapsedTime = 0;
    std::future<std::vector<Writing>> writing;

    SaveState() { Application::OnFlush() += SaveSystem::Flush; }
};
static ProcessState<SaveState> state;

fs::path SaveSystem::SavePath() { return Folders::Data() / "SaveFolder"; }
bool SaveSystem::LoadComplete() { return state->loadComplete; }
Event<>& SaveSystem::OnLoadComplete() { return state->onLoadComplete; }

BaseSaveComponent* SaveSystem::Find(std::type_index type) {
    for (auto& component : state->components) {
        if (typeid(*component) == type) return component.get();
    }
    return nullptr;
}

// -- loading ------------------------------------------------------------------

void SaveSystem::Initialize(Components components) {
    EndWriting();
    state->components = std::move(components);
    state->folder = SavePath();
    EnableSave();
    for (auto& component : state->components) Load(*component);
    state->loadComplete = true;
    state->onLoadComplete();
}

// Each component falls back alone: one bad file costs the others nothing.
void SaveSystem::Load(BaseSaveComponent& component) {
    component.hasSoundFile = LoadFrom(state->folder, component);
    if (component.hasSoundFile) return;
    if (!LoadFrom(state->folder / BackupFolder, component)) component.CreateNewSaveObject();
    component.SetDirty();
}

bool SaveSystem::LoadFrom(const fs::path& folder, BaseSaveComponent& component) {
    try {
        std::string json = FileUtils::LoadStringFromFile(folder, component.SaveFileName(), true);
        if (!BaseSaveComponent::HoldsDocument(json)) return false;
        return component.LoadFromJSON(json, false);
    } catch (const std::exception& error) {
        Log::Error("Could not load local data for component {} in {}: {}", FullTypeName(typeid(component)),
                   folder.string(), error.what());
        component.Clear();
        return false;
    }
}

void SaveSystem::Reload(BaseSaveComponent& component) {
    Flush();
    if (component.isDirty) return;  // the disk refused it: what the program holds is all there is
    std::string json = FileUtils::LoadStringFromFile(state->folder, component.SaveFileName(), true);
    component.LoadFromJSON(json, true);
}

// -- writing ------------------------------------------------------------------

void SaveSystem::RequestSave() { state->saveRequested |= !state->disableSave; }

void SaveSystem::RequestImmediateSave() {
    RequestSave();
    state->immediateSaveRequested = true;
}

void SaveSystem::Update() {
    state->diskElapsedTime += Time::Delta();
    if (state->writing.valid()) {
        if (state->writing.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
        EndWriting();
    }
    if (!state->saveRequested || !state->loadComplete) return;
    if (!state->immediateSaveRequested && state->diskElapsedTime < PeriodBetweenSaves) return;
    BeginWriting();
    // On a clock of its own, a frame must not depend on how fast the disk is.
    if (Time::IsHeld()) EndWriting();
}

void SaveSystem::Flush() {
    EndWriting();
    if (!state->saveRequested || !state->loadComplete) return;
    BeginWriting();
    EndWriting();
}

// Raises an error, and leaves whole files in any case.
static void Write(const fs::path& folder, const Writing& one) {
    std::string text = FileUtils::CompressString(one.json);
    // The backup is the file before this one, unless that is no good: then both become the new one.
    if (one.hasSoundFile)
        FileUtils::CopyBinaryFile(folder, folder / SaveSystem::BackupFolder, one.fileName, text);
    FileUtils::SaveBinaryToStorage(folder, one.fileName, text);
    if (!one.hasSoundFile)
        FileUtils::CopyBinaryFile(folder, folder / SaveSystem::BackupFolder, one.fileName, text);
}

static std::vector<Writing> WriteAll(const fs::path& folder, std::vector<Writing> all) {
    for (Writing& one : all) {
        try {
            Write(folder, one);
        } catch (const std::exception& error) {
            one.failure = error.what();
        }
        one.json.clear();
    }
    return all;
}

// The texts are made here, so that they agree with each other. Packing and writing them takes longer than a
// frame and happens beside the game.
void SaveSystem::BeginWriting() {
    state->saveRequested = state->immediateSaveRequested = false;
    state->diskElapsedTime = 0;
    std::vector<Writing> all;
    for (auto& component : state->components) {
        if (!component->isDirty) continue;
        Writing one{component.get(), component->SaveFileName(), {}, component->hasSoundFile, {}};
        try {
            component->UpdateSaveData();
            one.json = component->ObjectToJSON();
            if (one.json.empty()) throw std::runtime_error("it holds no data");
        } catch (const std::exception& error) {
            Failed(*component, error.what());
            continue;
        }
        component->isDirty = false;
        all.push_back(std::move(one));
    }
    if (!all.empty())
        state->writing = std::async(std::launch::async, WriteAll, state->folder, std::move(all));
}

void SaveSystem::EndWriting() {
    if (!state->writing.valid()) return;
    for (Writing& one : state->writing.get()) {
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

void SaveSystem::EnableSave() { state->disableSave = false; }

void SaveSystem::DisableSave() {
    state->disableSave = true;
    state->saveRequested = false;
}

void SaveSystem::ResetAllSaves() {
    EndWriting();
    DisableSave();
    DirectoryUtils::RemoveDirectory(SavePath());
}

struct SaveFileEntry {
    std::string fileName, fileContent;
    FIELDS(fileName, fileContent)
};
struct SaveFileWrapper {
    std::vector<SaveFileEntry> files;
    FIELDS(files)
};

static bool IsPlainName(const std::string& name) {
    return !name.empty() && name != "." && name != ".." && name.find_first_of("/\\") == name.npos;
}

void SaveSystem::PreSetSave(std::string_view json, const std::string& saveFolderPath) {
    if (json.empty()) return Log::Error("Import data is empty or null.");
    SaveFileWrapper wrapper;
    try {
        ReadText(json, wrapper);
    } catch (const JsonError& error) {
        return Log::Error("The saves to import are unreadable: {}", error.what());
    }
    for (const SaveFileEntry& entry : wrapper.files) {
        if (IsPlainName(entry.fileName)) {
            FileUtils::SaveRawDataToStorage(Folders::Data() / saveFolderPath, entry.fileName,
                                            entry.fileContent);
        } else {
            Log::Error("The saves to import hold '{}', which is no plain file name.", entry.fileName);
        }
    }
}

}  // namespace keepfront
