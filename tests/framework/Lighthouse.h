/*
 * Keeps saves in memory and answers object requests at once, while a request for user data only
 * stores its callback in answer until the test calls it. The state is static, so it is shared
 * between instances and passes from one test to the next unless it is reset.
 */
#pragma once

#include "framework/save/ISaveInterface.h"

namespace keepfront {

// A server in the hands of the test.
struct Lighthouse : ISaveInterface {
    static inline std::map<std::string, std::string> files;
    static inline std::function<void(const UserData&)> answer;
    static inline int uploads;

    float PeriodBetweenUploads() const override { return 5; }
    std::string SaveFolderName() const override { return "player"; }
    int32_t QueuedRequests() const override { return 0; }
    void GetUserData(const std::vector<std::string>&, std::function<void(const UserData&)> done,
                     std::function<void()>) override {
        answer = done;
    }
    void SendUserData(const std::string& key, const std::string& saveData) override {
        files[key] = saveData;
        uploads++;
    }
    void GetObjectData(const std::string& name, const std::string&,
                       std::function<void(const std::string&)> done) override {
        // An unknown name gives an empty text, and the lookup adds it to files.
        done(files[name]);
    }
    void ClearObjectData(const std::string& name, const std::string&, std::function<void()> done) override {
        files.erase(name);
        done();
    }
};

}  // namespace keepfront
