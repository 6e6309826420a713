#pragma once

// References to what designers write many of, in JSON: a text that holds the item's own JSON with its id.
// Reading it fills the registered item, or a new one when nobody knows the id.

#include "dormant/data/ManagedDataHandler.h"

namespace keepfront {

template <class T>
concept SubDataItem = std::derived_from<T, ManagedSubData> && !LoadedByPath<T>;

template <SubDataItem T>
T* FindOrMakeSubData(const std::string& id) {
    if (T* item = ManagedDataHandler::GetSubDataFromUniqueID<T>(id)) return item;
    if (T* item = dynamic_cast<T*>(ManagedDataHandler::GetSubDataFromUniqueID(id))) return item;
    auto made = std::make_unique<T>();
    made->uniqueID = id;
    std::string path = "ManagedData/" + std::to_string(made->InstanceId());
    return Assets::Put(path, std::move(made));
}

template <SubDataItem T>
void ReadJson(const JsonReader& from, Ref<T>& value) {
    value = nullptr;
    if (from.IsNull()) return;
    std::string text;
    from.Read(text);
    try {
        ManagedSubData named;
        T trial;  // meets the mistakes
        ReadText(text, named);
        ReadText(text, trial);
        value = FindOrMakeSubData<T>(named.uniqueID);
        ReadText(text, *value);
    } catch (const JsonError& error) {
        from.Mistake(error.what());
    }
}

template <SubDataItem T>
void WriteJson(const Ref<T>& value, Json& to) {
    if (!value) return WriteNull(to);
    JsonDocument document;
    Write(*value, *document);
    if (std::ranges::find(FieldsOf<T>(), "uniqueID", &Field::name) == FieldsOf<T>().end())
        Write(value->uniqueID, Member(*document, "uniqueID"));
    WriteValue(std::string_view(JsonText(*document)), to);
}

}  // namespace keepfront
