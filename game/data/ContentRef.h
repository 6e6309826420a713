#pragma once

#include "engine/core/Json.h"
#include "game/data/Database.h"

#include <string>

namespace keepfront {

// The id of another definition. It is a text like any id, leads to what it names, and cannot be read from
// content when nobody has defined that.
template <class T>
struct ContentRef : std::string {
    using std::string::string;
    ContentRef() = default;
    ContentRef(std::string id) : std::string(std::move(id)) {}

    const T& operator*() const { return Database::Get<T>(*this); }
    const T* operator->() const { return &**this; }
};

template <class T>
void ReadJson(const JsonReader& from, ContentRef<T>& id) {
    from.Read(static_cast<std::string&>(id));
    if (!id.empty() && !Database::Find<T>(id)) from.Mistake("there is no '" + id + "'");
}
template <class T>
void WriteJson(const ContentRef<T>& id, Json& to) {
    WriteValue(std::string_view(id), to);
}

}  // namespace keepfront
