#pragma once

// JSON into objects and back. Everything with FIELDS can be read and written, and lists, maps and pointers of
// it.
//
// What an object already holds is filled, not replaced: lists are emptied first, maps keep what the text
// lacks, members that the class lacks are skipped, values of the wrong kind are mistakes.

#include "engine/core/DateTime.h"
#include "engine/core/Enum.h"
#include "engine/core/Fields.h"
#include "engine/core/Math.h"
#include "engine/core/Object.h"

#include <array>
#include <functional>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace keepfront {

using Json = nlohmann::ordered_json;

struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Of two members with one name in one object only the last counts; with a list, such names go there.
Json ParseJson(std::string_view text, std::string_view file = {},
               std::vector<std::string>* repeated = nullptr);
std::string JsonText(const Json& json, bool indented = false);

// One value of a document, which knows its place in it.
class JsonReader {
public:
    // What the readers of one document share.
    struct Options {
        std::string file;
        // With a list, mistakes go there and reading goes on; without, the first one is raised.
        std::vector<std::string>* mistakes = nullptr;
        // Members that the class lacks are mistakes as well.
        bool strict = false;
        // Finds what a reference names, now or as soon as all objects exist, and offers it until it is
        // accepted.
        std::function<void(const JsonReader& from, std::function<bool(Object*)> accept)> link;
    };

    JsonReader(const Json& json, const Options& options) : json(json), options(options) {}

    bool IsNull() const;
    bool IsObject() const;
    bool IsList() const;
    bool IsText() const;

    // Elements of a list, or members of an object in their order. Anything else is a mistake and has none.
    size_t Elements() const;
    size_t Members() const;
    JsonReader operator[](size_t index) const;
    std::string_view Name(size_t member) const;
    std::optional<JsonReader> Find(std::string_view member) const;

    void Read(bool& value) const;
    void Read(int32_t& value) const;
    void Read(uint32_t& value) const;
    void Read(int64_t& value) const;
    void Read(uint8_t& value) const;
    void Read(float& value) const;
    void Read(double& value) const;
    void Read(std::string& value) const;
    void Read(DateTime& value) const;

    // Raises or notes "file: place: text".
    void Mistake(std::string_view text) const;
    std::string Place() const;

    const Json& json;
    const Options& options;

private:
    JsonReader(const Json& json, const JsonReader& parent, std::string_view name, size_t index)
        : json(json), options(parent.options), parent(&parent), name(name), index(index) {}

    const JsonReader* parent = nullptr;
    std::string_view name;
    size_t index = 0;

    void Unexpected(std::string_view expected) const;
    template <class T>
    void ReadWhole(T& value) const;
};

// A record whose lists are merged by position: what the JSON says of the third goes into the third.
struct JsonDataClass {};

struct Field {
    std::string_view name;
    void (*read)(const JsonReader& from, void* object);
};

template <class T>
std::span<const Field> FieldsOf();

void ReadFields(const JsonReader& from, std::span<const Field> fields, void* object);
template <class T>
void WriteFields(const T& object, Json& to);

// Types with a form of their own have ReadJson and WriteJson beside them, like these.
void ReadJson(const JsonReader& from, Vector2& value);
void ReadJson(const JsonReader& from, Vector3& value);
void ReadJson(const JsonReader& from, Vector4& value);
void ReadJson(const JsonReader& from, glm::ivec2& value);
void ReadJson(const JsonReader& from, glm::ivec3& value);
void ReadJson(const JsonReader& from, Quaternion& value);
void ReadJson(const JsonReader& from, Color& value);
void ReadJson(const JsonReader& from, Rect& value);
void ReadJson(const JsonReader& from, Bounds& value);
void ReadJson(const JsonReader& from, Matrix& value);
void ReadJson(const JsonReader& from, Json& value);
void WriteJson(const Vector2& value, Json& to);
void WriteJson(const Vector3& value, Json& to);
void WriteJson(const Vector4& value, Json& to);
void WriteJson(const glm::ivec2& value, Json& to);
void WriteJson(const glm::ivec3& value, Json& to);
void WriteJson(const Quaternion& value, Json& to);
void WriteJson(const Color& value, Json& to);
void WriteJson(const Rect& value, Json& to);
void WriteJson(const Bounds& value, Json& to);
void WriteJson(const Matrix& value, Json& to);
void WriteJson(const Json& value, Json& to);

void WriteValue(bool value, Json& to);
void WriteValue(int64_t value, Json& to);
void WriteValue(uint64_t value, Json& to);
void WriteValue(float value, Json& to);
void WriteValue(double value, Json& to);
void WriteValue(std::string_view value, Json& to);
void WriteValue(const DateTime& value, Json& to);
void WriteNull(Json& to);
void BeginList(Json& to);
void BeginObject(Json& to);
Json& Append(Json& list);
Json& Member(Json& object, std::string_view name);

namespace detail {

template <class T>
concept OwnForm = requires(const JsonReader& from, T& value) {
    ReadJson(from, value);
};
template <class T>
concept Plain = requires(const JsonReader& from, T& value) {
    from.Read(value);
};
template <class T>
concept Pointer = requires(T& value) {
    value.reset();
    *value;
};
template <class T>
concept MapLike = requires {
    typename T::mapped_type;
};
template <class T>
concept Growing = requires(T& value) {
    value.resize(1);
    value[0];
};
template <class T>
concept SetLike = requires(T& value) {
    typename T::value_type;
    value.clear();
}
&&!MapLike<T> && !Growing<T>;

template <class T>
void InsertInto(T& set, typename T::value_type item) {
    if constexpr (requires { set.Add(item); }) {
        set.Add(std::move(item));
    } else {
        set.insert(std::move(item));
    }
}

// A key stands in JSON as text: enumerations by name, numbers in decimal.
template <class K>
std::string KeyText(const K& key) {
    if constexpr (NamedEnum<K>) {
        return std::string(NameOf(key));
    } else if constexpr (std::is_integral_v<K>) {
        return std::to_string(key);
    } else if constexpr (requires { key.KeyText(); }) {
        return key.KeyText();
    } else {
        return std::string(key);
    }
}

int64_t WholeNumber(const JsonReader& from, std::string_view text);

template <class K>
std::optional<K> KeyOf(const JsonReader& from, std::string_view text) {
    if constexpr (NamedEnum<K>) {
        auto key = ValueOf<K>(text);
        if (!key) from.Mistake("'" + std::string(text) + "' is no known name");
        return key;
    } else if constexpr (std::is_integral_v<K>) {
        return static_cast<K>(WholeNumber(from, text));
    } else {
        return K(std::string(text));
    }
}

}  // namespace detail

template <class T>
void Read(const JsonReader& from, T& value) {
    using namespace detail;
    if constexpr (OwnForm<T>) {
        ReadJson(from, value);
    } else if constexpr (Plain<T>) {
        from.Read(value);
    } else if constexpr (NamedEnum<T>) {
        if (!from.IsText()) {
            int32_t number = static_cast<int32_t>(value);
            from.Read(number);
            value = static_cast<T>(number);
        } else {
            std::string name;
            from.Read(name);
            if (auto known = KeyOf<T>(from, name)) value = *known;
        }
    } else if constexpr (Described<T>) {
        ReadFields(from, FieldsOf<T>(), &value);
    } else if constexpr (Pointer<T>) {
        if (from.IsNull()) return value.reset();
        if (!value) {
            if constexpr (requires { value.emplace(); }) {
                value.emplace();
            } else {
                value.reset(new typename T::element_type());
            }
        }
        Read(from, *value);
    } else if constexpr (MapLike<T>) {
        for (size_t i = 0; i < from.Members(); i++) {
            JsonReader member = from[i];
            auto key = KeyOf<typename T::key_type>(member, from.Name(i));
            if (!key) continue;
            auto& slot = value[*key];
            slot = typename T::mapped_type();
            Read(member, slot);
        }
    } else if constexpr (SetLike<T>) {
        if (from.IsNull()) return;
        value.clear();
        for (size_t i = 0; i < from.Elements(); i++) {
            typename T::value_type item{};
            Read(from[i], item);
            InsertInto(value, std::move(item));
        }
    } else {
        if (from.IsNull()) return;
        size_t count = from.Elements();
        if constexpr (Growing<T>) {
            if constexpr (!std::is_base_of_v<JsonDataClass, typename T::value_type>) value.clear();
            value.resize(count);
        } else if (count != value.size()) {
            return from.Mistake("expected " + std::to_string(value.size()) + " elements, found " +
                                std::to_string(count));
        }
        for (size_t i = 0; i < count; i++) {
            if constexpr (std::is_same_v<T, std::vector<bool>>) {
                bool item = false;
                Read(from[i], item);
                value[i] = item;
            } else {
                Read(from[i], value[i]);
            }
        }
        if constexpr (Growing<T> && Pointer<typename T::value_type>) {
            if (from.options.strict) std::erase(value, nullptr);  // content has no gaps
        }
    }
}

template <class T>
void Write(const T& value, Json& to) {
    using namespace detail;
    if constexpr (OwnForm<T>) {
        WriteJson(value, to);
    } else if constexpr (std::is_same_v<T, bool> || std::is_floating_point_v<T>) {
        WriteValue(value, to);
    } else if constexpr (std::is_integral_v<T>) {
        WriteValue(static_cast<std::conditional_t<std::is_signed_v<T>, int64_t, uint64_t>>(value), to);
    } else if constexpr (Plain<T>) {
        WriteValue(value, to);
    } else if constexpr (NamedEnum<T>) {
        if (std::string_view name = NameOf(value); !name.empty()) {
            WriteValue(name, to);
        } else {
            WriteValue(static_cast<int64_t>(value), to);
        }
    } else if constexpr (Described<T>) {
        WriteFields(value, to);
    } else if constexpr (Pointer<T>) {
        if (value) {
            Write(*value, to);
        } else {
            WriteNull(to);
        }
    } else if constexpr (MapLike<T>) {
        BeginObject(to);
        for (const auto& [key, item] : value) Write(item, Member(to, KeyText(key)));
    } else {
        BeginList(to);
        for (const auto& item : value) Write(static_cast<const typename T::value_type&>(item), Append(to));
    }
}

template <class T>
void WriteFields(const T& object, Json& to) {
    BeginObject(to);
    T::EachField([&](const char* name, auto get) { Write(get(object), Member(to, name)); });
}

// References inside a copied tree of objects are led to the copies.
using Copies = std::unordered_map<const Object*, Object*>;

template <class T>
void Relink(T& value, const Copies& copies) {
    if constexpr (requires { value.RelinkTo(copies); }) {
        value.RelinkTo(copies);
    } else if constexpr (Described<T>) {
        T::EachField([&](const char*, auto get) { Relink(get(value), copies); });
    } else if constexpr (detail::Growing<T> && !std::is_same_v<T, std::string> &&
                         !std::is_same_v<T, std::vector<bool>>) {
        for (auto& item : value) Relink(item, copies);
    }
}

template <class T>
void Relink(Ref<T>& value, const Copies& copies) {
    if constexpr (std::is_convertible_v<T*, const Object*>) {
        auto found = copies.find(value.Get());
        if (value && found != copies.end()) value = dynamic_cast<T*>(found->second);
    }
}

template <class T>
std::span<const Field> FieldsOf() {
    static const std::vector<Field> fields = [] {
        std::vector<Field> all;
        T::EachField([&](const char* name, auto get) {
            using Get = decltype(get);
            all.push_back({name, [](const JsonReader& from, void* object) {
                               Read(from, Get{}(*static_cast<T*>(object)));
                           }});
        });
        return all;
    }();
    return fields;
}

// A reference stands in JSON as the name by which the document's owner finds its target.
template <class T>
void ReadJson(const JsonReader& from, Ref<T>& value) {
    if (from.IsNull()) {
        value = nullptr;
    } else if (!from.options.link) {
        from.Mistake("a reference has no meaning here");
    } else {
        from.options.link(
            from, [&value](Object* target) { return (value = dynamic_cast<T*>(target)).Get() != nullptr; });
    }
}
template <class T>
void WriteJson(const Ref<T>& value, Json& to) {
    value ? WriteValue(std::string_view(value->name), to) : WriteNull(to);
}

// Whole texts. Reading fills `value` in place and raises a JsonError at the first mistake.
template <class T>
void ReadText(std::string_view text, T& value, std::string_view file = {});
template <class T>
std::string WriteText(const T& value, bool indented = false);

class JsonDocument {
public:
    JsonDocument();
    explicit JsonDocument(std::string_view text, std::string_view file = {},
                          std::vector<std::string>* repeated = nullptr);
    JsonDocument(JsonDocument&&) noexcept;
    ~JsonDocument();
    Json& operator*() { return *json; }
    const Json& operator*() const { return *json; }

private:
    std::unique_ptr<Json> json;
};

template <class T>
void ReadText(std::string_view text, T& value, std::string_view file) {
    JsonDocument document(text, file);
    JsonReader::Options options{.file = std::string(file)};
    Read(JsonReader(*document, options), value);
}

template <class T>
std::string WriteText(const T& value, bool indented) {
    JsonDocument document;
    Write(value, *document);
    return JsonText(*document, indented);
}

}  // namespace keepfront
