#pragma once

#include "engine/core/Event.h"
#include "engine/core/Routine.h"
#include "framework/save/BaseSaveComponent.h"
#include "framework/save/ISaveInterface.h"

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

namespace keepfront {

enum class SaveTarget : int32_t;

// Everything that the game keeps on disk. Each component is loaded from its file, or from that file's backup,
// or from what can be read of them, or begins anew. What changes is written soon after, beside the game, and
// with it the preferences: the old files stay until all new ones are whole.
class SaveSystem {
public:
    using Components = std::vector<std::unique_ptr<BaseSaveComponent>>;

    // The order of the components is the order of loading and writing. With a user who is logged in (see
    // SaveServer) loading is complete when the server has answered.
    static void Initialize(Components components, std::function<void()> onTimeout = nullptr);
    static bool LoadComplete();
    static Event<>& OnLoadComplete();

    // The component of exactly this class, or nothing.
    template <class T>
    static T* GetComponent() {
        return static_cast<T*>(Find(typeid(T)));
    }

    // Once a frame. Writes what was requested, all at once, at most every 1.5 seconds of game time.
    static void Update();
    static void RequestSave();
    // For the next frame.
    static void RequestImmediateSave();
    // Writes what waits, and returns when it is on disk. Happens by itself when the program pauses or ends.
    static void Flush();
    // The disk refused the last save. It is tried again until it succeeds.
    static bool IsFailing();

    // Reads a component's file again. What waits to be written is written first, unless it was cleared.
    template <class T>
    static void TryLoadLocally() {
        if (BaseSaveComponent* component = Find(typeid(T))) Reload(*component);
    }

    static void EnableSave();
    static void DisableSave();
    // Deletes all saves; nothing is written any more. The program has to end.
    static void ResetAllSaves();
    // Deletes them alone: what changes from now on is written again.
    static void ClearAllDirectoriesAndFiles();
    // Forgets the components, and what they had still to write.
    static void Reset();
    // Lets everything begin anew, here and on the server; nothing is written any more after that.
    static Routine ClearServerSave(std::function<void()> done);

    // A help for testers: puts files into the folder before they are loaded. The text holds
    // {"files": [{"fileName": "Progress.gd", "fileContent": "..."}]}.
    static void PreSetSave(std::string_view json, const std::string& saveFolderPath);

    static std::filesystem::path SavePath();
    static constexpr const char* BackupFolder = "Backup";
    static constexpr float PeriodBetweenSaves = 1.5f;

private:
    static BaseSaveComponent* Find(std::type_index type);
    static bool Load(BaseSaveComponent& component);
    static bool LoadFrom(SaveTarget target, BaseSaveComponent& component);
    static bool Salvage(SaveTarget target, BaseSaveComponent& component);
    static void PutAside(const BaseSaveComponent& component);
    static void Reload(BaseSaveComponent& component);
    static void OnServiceLoadComplete(const ISaveInterface::UserData& files);
    static bool LoadFromServer(BaseSaveComponent& component, const std::string& text);
    static void Complete();
    static bool IsWriting();
    static void BeginWriting();
    static void EndWriting();
    static void LockFolder();
    static void FinishWriting();
    static bool KeepPreferences();
};

}  // namespace keepfront
