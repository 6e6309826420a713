#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace keepfront {

// Small values that outlive the program, beside the saved games.
class Preferences {
public:
    static bool Has(const std::string& key);
    static int32_t GetInt(const std::string& key, int32_t otherwise = 0);
    static float GetFloat(const std::string& key, float otherwise = 0);
    static std::string GetText(const std::string& key, const std::string& otherwise = {});

    static void SetInt(const std::string& key, int32_t value);
    static void SetFloat(const std::string& key, float value);
    static void SetText(const std::string& key, const std::string& value);

    static void Delete(const std::string& key);
    static void DeleteAll();

    // Writes what has changed. The program does so when it pauses and when it quits.
    static void Save();

    // Where they stand in the data folder.
    static constexpr const char* FileName = "preferences.json";
    // Somebody who writes them together with all else that the program keeps. He answers whether he does.
    static std::function<bool()>& Keeper();
    // What he writes; empty when nothing has changed. It counts as written until he says that it isn't.
    static std::string TakeChanges();
    static void ReturnChanges();
};

}  // namespace keepfront
