#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace keepfront {

// A server that keeps a copy of every save file, under the file's name and in its stored form. Answers are
// expected on the main thread.
class ISaveInterface {
public:
    virtual ~ISaveInterface() = default;

    virtual float PeriodBetweenUploads() const = 0;  // in seconds
    virtual std::string SaveFolderName() const = 0;  // where this device keeps the player's files
    virtual int32_t QueuedRequests() const = 0;      // uploads that aren't confirmed yet

    // Nothing when the server failed.
    using UserData = std::optional<std::map<std::string, std::string>>;
    virtual void GetUserData(const std::vector<std::string>& keys,
                             std::function<void(const UserData&)> answer,
                             std::function<void()> onTimeout) = 0;
    virtual void SendUserData(const std::string& key, const std::string& saveData) = 0;

    // The object as JSON.
    virtual void GetObjectData(const std::string& entityName, const std::string& entityType,
                               std::function<void(const std::string&)> answer) = 0;
    virtual void ClearObjectData(const std::string& entityName, const std::string& entityType,
                                 std::function<void()> onSuccess) = 0;
};

}  // namespace keepfront
