#pragma once

#include "framework/data/ManagedDataRoot.h"
#include "framework/data/ManagedSubData.h"

#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

namespace keepfront {

// The registry of what designers write, in the order in which they arranged it.
class ManagedDataResources : public Asset {
public:
    std::vector<Ref<ManagedDataRoot>> dataObjects;
    std::vector<Ref<ManagedSubData>> subDataObjects;

    // The first of exactly this class, not of one derived from it; nothing when there is none.
    template <class T>
    T* GetRootData() const {
        for (ManagedDataRoot* root : dataObjects) {
            if (root && typeid(*root) == typeid(T)) return static_cast<T*>(root);
        }
        return nullptr;
    }

    // All of exactly this class.
    template <class T>
    std::vector<T*> GetSubDataOfType() const {
        std::vector<T*> found;
        for (ManagedSubData* item : subDataObjects) {
            if (item && typeid(*item) == typeid(T)) found.push_back(static_cast<T*>(item));
        }
        return found;
    }

    // Forgets what has been destroyed.
    void Cleanup();

    // All that the Database knows.
    static std::unique_ptr<ManagedDataResources> LoadAsset(const std::string& path);
};

}  // namespace keepfront
