#pragma once

#include "engine/core/Asset.h"

namespace keepfront {

// Settings that designers write and of which there is one: the global settings, the currencies. Whoever has a
// save key may be replaced by a newer version, once a game with a server wakes the ManagedDataHandler.
class ManagedDataRoot : public Asset {
public:
    bool enabled = true, managed = true;  // takes part when it is both
    std::string saveKey;                  // its name in the cache and on the server
    int32_t nativeVersion = 1;            // of the data that the program brings along
    bool compressed = true;               // in the cache
    bool defferedServerLoading = false;   // a newer version is only fetched when somebody asks for it
    bool initialized = false;             // it is settled which version counts

    bool Managed() const { return managed && enabled; }
    virtual void Init() {}  // called before its versions are compared

    void UpdateData() { initialized = true; }
    // Fills it from JSON, packed or not. What doesn't fit changes nothing and settles nothing.
    void UpdateData(std::string_view json);
    std::string GetDataAsJson() const;

protected:
    virtual void Populate(const JsonReader& from) = 0;
    virtual void Serialize(Json& to) const = 0;
};

// T names what it holds with FIELDS.
template <class T>
class ManagedData : public ManagedDataRoot {
    void Populate(const JsonReader& from) override {
        T trial;  // meets the mistakes
        Read(from, trial);
        Read(from, static_cast<T&>(*this));
    }
    void Serialize(Json& to) const override { Write(static_cast<const T&>(*this), to); }
};

}  // namespace keepfront
