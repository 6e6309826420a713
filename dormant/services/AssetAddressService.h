/*
 * Holds the keys that Initialize collects and checks names against them; before that the set is
 * empty, so IsKeyValid is false for every key.
 */
#pragma once

#include "framework/services/IService.h"

#include <string>
#include <unordered_set>

namespace keepfront {

// Knows the addresses of all templates.
class AssetAddressService : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override {}

    bool IsInitialized() const { return isInitialized; }
    bool IsKeyValid(const std::string& key) const { return keys.contains(key); }

private:
    std::unordered_set<std::string> keys;
    bool isInitialized = false;
};

}  // namespace keepfront
