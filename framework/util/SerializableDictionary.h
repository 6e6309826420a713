#pragma once

#include "engine/core/Json.h"
#include "engine/core/Ordered.h"

#include <stdexcept>
#include <vector>

namespace keepfront {

// A table by key, in the order of insertion, that knows two forms in JSON:
//
//     {"en": true, "de": false}                           one member for each key; this is what is written
//     {"keys": ["en", "de"], "values": [true, false]}     two lists side by side, as designers' files have it
template <class K, class V>
class SerializableDictionary : public OrderedMap<K, V> {
public:
    using OrderedMap<K, V>::OrderedMap;

    struct Lists {
        std::vector<K> keys;
        std::vector<V> values;
        FIELDS(keys, values)
    };

    Lists ToLists() const {
        Lists lists;
        for (const auto& [key, value] : *this) {
            lists.keys.push_back(key);
            lists.values.push_back(value);
        }
        return lists;
    }

    void FromLists(const Lists& lists) {
        this->clear();
        size_t count = lists.keys.size();
        if (count != lists.values.size()) {
            throw std::invalid_argument(
                fmt::format("There are {} keys and {} values after deserialization. Make sure that both keys "
                            "and values are of the same length.",
                            count, lists.values.size()));
        }
        for (size_t i = 0; i < count; i++) {
            if (!this->Add(lists.keys[i], lists.values[i])) {
                throw std::invalid_argument(fmt::format(
                    "An item with the same key has already been added: {}", detail::KeyText(lists.keys[i])));
            }
        }
    }
};

// Where the values themselves are lists, "keys" and "values" can only be keys.
template <class V>
bool HoldsLists(const JsonReader& from) {
    if (detail::Growing<V> && !std::is_same_v<V, std::string>) return false;
    if (!from.IsObject() || from.Members() != 2) return false;
    auto keys = from.Find("keys"), values = from.Find("values");
    return keys && values && keys->IsList() && values->IsList();
}

template <class K, class V>
void ReadJson(const JsonReader& from, SerializableDictionary<K, V>& value) {
    if (!HoldsLists<V>(from)) return Read(from, static_cast<OrderedMap<K, V>&>(value));
    typename SerializableDictionary<K, V>::Lists lists;
    Read(from, lists);
    try {
        value.FromLists(lists);
    } catch (const std::invalid_argument& error) {
        from.Mistake(error.what());
    }
}

template <class K, class V>
void WriteJson(const SerializableDictionary<K, V>& value, Json& to) {
    Write(static_cast<const OrderedMap<K, V>&>(value), to);
}

}  // namespace keepfront
