/*
 * Turns JSON text into values of the program and back. ParseJson checks the depth, parses, and
 * puts the line into its errors. A JsonReader then walks the parsed value, and each reader made
 * from another knows its parent, from which Place builds the path that a mistake names. Mistakes
 * are either thrown or gathered in a list; in the second case reading goes on, mostly with the old
 * value kept. Writing fills a Json in place through Append and Member, and JsonText makes the text
 * of it.
 */
#include "engine/core/Json.h"

#include "engine/core/Colors.h"

#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

namespace keepfront {

// The members of an object, by their number.
static const Json::object_t::Container& ObjectOf(const Json& json) {
    // The members lie in a vector in the order of the text, which is why a number finds them. A
    // value that is no object raises a type error.
    return json.get_ref<const Json::object_t&>();
}

// Watches the names go by, object by object.
struct RepeatedNames {
    // Refers to the caller's list, since the parser works with a copy of this watcher.
    std::vector<std::string>& found;
    // One set for each object that is open at the moment, the innermost last.
    std::vector<std::set<std::string>> open;

    bool operator()(int, Json::parse_event_t event, Json& value) {
        if (event == Json::parse_event_t::object_start) {
            open.emplace_back();
        } else if (event == Json::parse_event_t::object_end) {
            open.pop_back();
        } else if (event == Json::parse_event_t::key) {
            // Only names of the same object count: {"a": 1, "b": {"a": 2}} repeats nothing, {"a":
            // 1, "a": 2} repeats "a".
            if (auto& name = value.get_ref<const std::string&>(); !open.back().insert(name).second)
                found.push_back(name);
        }
        // False would drop the value from the result.
        return true;
    }
};

static JsonError ErrorAt(size_t at, std::string_view text, std::string_view file, std::string_view why) {
    // Lines count from 1. A position past the end, such as npos, gives the last line.
    auto line = 1 + std::ranges::count(text.substr(0, at), '\n');
    return JsonError(fmt::format("{}{}line {}: {}", file, file.empty() ? "" : ": ", line, why));
}

// Whoever reads or writes a value goes down into it, and the stack has an end. No file of ours comes near.
static void RefuseDepth(std::string_view text, std::string_view file) {
    constexpr int Deepest = 100;
    // The length is given because the text holds a zero character, at which it would otherwise
    // end.
    constexpr std::string_view EndsOfRemark("\n\r\0", 3);
    int depth = 0;
    for (size_t at = 0; (at = text.find_first_of("\"/[{]}", at)) < text.size(); at++) {
        if (text[at] == '"') {
            // Brackets within a text don't count. A backslash skips the character behind it, so
            // that \" does not end the text.
            for (at++; at < text.size() && text[at] != '"'; at++) at += text[at] == '\\';
        } else if (text[at] == '/') {
            const bool isLong = text.substr(at).starts_with("/*");
            at = isLong ? text.find("*/", at + 2) : text.find_first_of(EndsOfRemark, at);
            // A remark without an end hides the rest, so no more brackets can follow.
            if (at == text.npos) return;
            at += isLong;
        } else if (text[at] == ']' || text[at] == '}') {
            // May fall below zero for text with too many closing brackets, which the parser then
            // refuses.
            depth--;
        } else if (++depth > Deepest) {
            throw ErrorAt(at, text, file,
                          fmt::format("more than {} lists or objects in each other", Deepest));
        }
    }
}

Json ParseJson(std::string_view text, std::string_view file, std::vector<std::string>* repeated) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    // Goes ahead of the parser, so that nothing too deep becomes a value that others have to walk.
    RefuseDepth(text, file);
    try {
        Json::parser_callback_t watch;
        // Without a list to fill, the watcher stays empty and the parser calls nobody.
        if (repeated) watch = RepeatedNames{*repeated, {}};
        // The two flags ask for exceptions and for remarks to be skipped.
        return Json::parse(text, watch, true, true);
    } catch (const Json::parse_error& error) {
        std::string_view why = error.what();
        // The library puts its own code and position in front. They are cut off, as ErrorAt tells
        // the line.
        if (size_t colon = why.find("syntax error"); colon != why.npos) why.remove_prefix(colon);
        throw ErrorAt(error.byte, text, file, why);
    } catch (const Json::out_of_range& error) {  // it quotes the number, but doesn't say where it stands
        std::string_view number = error.what();
        // The number stands between single quotes in the message: from "... '1e999'" these two
        // steps leave 1e999, which is then looked up in the text to find its line.
        number = number.substr(number.find('\'') + 1);
        number = number.substr(0, number.find('\''));
        throw ErrorAt(text.find(number), text, file, fmt::format("{} is too large a number", number));
    }
}

std::string JsonText(const Json& json, bool indented) {
    // Bytes that are no UTF-8 are replaced instead of raising an error. An indent of -1 puts
    // everything on one line.
    return json.dump(indented ? 2 : -1, ' ', false, Json::error_handler_t::replace);
}

// Without text the document holds null, not a missing value.
JsonDocument::JsonDocument() : json(new Json()) {}
JsonDocument::JsonDocument(std::string_view text, std::string_view file, std::vector<std::string>* repeated)
    : json(new Json(ParseJson(text, file, repeated))) {}
JsonDocument::JsonDocument(JsonDocument&&) noexcept = default;
JsonDocument::~JsonDocument() = default;

// -- where a value stands ---------------------------------------------------

std::string JsonReader::Place() const {
    if (!parent) return {};
    // Built from the root down: "units", then "units[archer]" by the id of the entry, then
    // "units[archer].cost", and "units[archer].cost[2]" for a number in a list.
    std::string place = parent->Place();
    if (parent->json.is_array()) {
        // An entry of a table is told by its id rather than by its number.
        for (const char* key : {"id", "name"}) {
            auto found = json.is_object() ? json.find(key) : json.end();
            if (json.is_object() && found != json.end() && found->is_string()) {
                return fmt::format("{}[{}]", place, found->get_ref<const std::string&>());
            }
        }
        // Entries without a text as "id" or "name" are told by their number, counted from 0.
        return fmt::format("{}[{}]", place, index);
    }
    return place.empty() ? std::string(name) : fmt::format("{}.{}", place, name);
}

// Returns if mistakes are gathered, so callers must be able to go on after it.
void JsonReader::Mistake(std::string_view text) const {
    std::string place = Place(), line = options.file;
    if (!line.empty()) line += ": ";
    if (!place.empty()) line += place + ": ";
    line += text;
    if (!options.mistakes) throw JsonError(line);
    options.mistakes->push_back(std::move(line));
}

void JsonReader::Unexpected(std::string_view expected) const {
    // Nobody knows how much a list holds, and how deep.
    std::string found = json.is_array() ? "a list" : json.is_object() ? "an object" : JsonText(json);
    // At most 40 characters: 37 of the value and three dots.
    if (found.size() > 40) found = found.substr(0, 37) + "...";
    Mistake(fmt::format("expected {}, found {}", expected, found));
}

// -- walking ----------------------------------------------------------------

bool JsonReader::IsNull() const { return json.is_null(); }
bool JsonReader::IsObject() const { return json.is_object(); }
bool JsonReader::IsList() const { return json.is_array(); }
bool JsonReader::IsText() const { return json.is_string(); }

size_t JsonReader::Elements() const {
    if (json.is_array()) return json.size();
    // After the report a length of 0 lets the caller's loop end at once.
    Unexpected("a list");
    return 0;
}

size_t JsonReader::Members() const {
    if (json.is_object()) return json.size();
    // Null passes as an object without members and is no mistake.
    if (!json.is_null()) Unexpected("an object");
    return 0;
}

std::string_view JsonReader::Name(size_t member) const { return ObjectOf(json)[member].first; }

// Takes the number of an entry or of a member, which must be below Elements() or Members(). For
// plain values there is nothing to take, and ObjectOf raises an error.
JsonReader JsonReader::operator[](size_t i) const {
    if (json.is_array()) return JsonReader(json[i], *this, {}, i);
    return JsonReader(ObjectOf(json)[i].second, *this, Name(i), i);
}

std::optional<JsonReader> JsonReader::Find(std::string_view member) const {
    // Members() reports a value that is neither object nor null, so Find can be called on
    // anything.
    for (size_t i = 0; i < Members(); i++) {
        if (Name(i) == member) return (*this)[i];
    }
    return {};
}

// -- plain values -----------------------------------------------------------

template <class T>
void JsonReader::ReadWhole(T& value) const {
    using Limit = std::numeric_limits<T>;
    // The library keeps numbers without a sign as unsigned, so the comparison is made in uint64_t,
    // where every T's maximum fits. 300 for a uint8_t fails here and in both other branches.
    if (json.is_number_unsigned() && json.get<uint64_t>() <= static_cast<uint64_t>(Limit::max())) {
        value = static_cast<T>(json.get<uint64_t>());
    } else if (json.is_number_integer() && !json.is_number_unsigned() &&
               std::in_range<T>(json.get<int64_t>())) {
        value = static_cast<T>(json.get<int64_t>());
    } else if (double number = json.is_number_float() ? json.get<double>() : 0.5;
               number == std::trunc(number) && number >= static_cast<double>(Limit::min()) &&
               number < std::ldexp(1.0, Limit::digits)) {
        value = static_cast<T>(number);
    } else {
        Unexpected("a whole number in range");
    }
}

void JsonReader::Read(int32_t& value) const { ReadWhole(value); }
void JsonReader::Read(uint32_t& value) const { ReadWhole(value); }
void JsonReader::Read(int64_t& value) const { ReadWhole(value); }
void JsonReader::Read(uint8_t& value) const { ReadWhole(value); }

void JsonReader::Read(bool& value) const {
    if (json.is_boolean()) {
        value = json.get<bool>();
    } else {
        Unexpected("true or false");
    }
}

// JSON has no such numbers. They travel as the texts that WriteValue(double) produces.
static std::optional<double> NotFinite(std::string_view name) {
    if (name == "NaN") return std::numeric_limits<double>::quiet_NaN();
    if (name == "Infinity") return std::numeric_limits<double>::infinity();
    if (name == "-Infinity") return -std::numeric_limits<double>::infinity();
    return {};
}

void JsonReader::Read(double& value) const {
    if (json.is_number()) {
        value = json.get<double>();
    } else if (auto special =
                   json.is_string() ? NotFinite(json.get_ref<const std::string&>()) : std::nullopt) {
        value = *special;
    } else {
        Unexpected("a number");
    }
}

void JsonReader::Read(float& value) const {
    // Starts with the present value, so that it survives a mistake.
    double number = value;
    Read(number);
    value = static_cast<float>(number);
}

void JsonReader::Read(std::string& value) const {
    if (json.is_string()) {
        value = json.get_ref<const std::string&>();
    } else if (json.is_null()) {
        // Null stands for the empty text.
        value.clear();
    } else {
        Unexpected("a text");
    }
}

void JsonReader::Read(DateTime& value) const {
    std::string text;
    Read(text);
    try {
        // When Parse throws, nothing has been assigned yet and the old date stays. Null arrives
        // here as an empty text and is reported as no date.
        value = DateTime::Parse(text);
    } catch (const std::invalid_argument&) {
        Unexpected("a date");
    }
}

int64_t detail::WholeNumber(const JsonReader& from, std::string_view text) {
    int64_t number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // from_chars stops at the first character that doesn't fit: for "12a" it reads 12 without an
    // error, and only the end tells that something is left.
    if (error != std::errc() || end != text.data() + text.size())
        from.Mistake(fmt::format("'{}' is no number", text));
    return number;
}

// -- classes ----------------------------------------------------------------

void ReadFields(const JsonReader& from, std::span<const Field> fields, void* object) {
    // Goes by what the text holds, not by the fields: a field that isn't mentioned keeps the value
    // it had.
    for (size_t i = 0; i < from.Members(); i++) {
        std::string_view name = from.Name(i);
        auto field = std::ranges::find(fields, name, &Field::name);
        if (field != fields.end()) {
            field->read(from[i], object);
        } else if (from.options.strict && !name.starts_with("//")) {
            from[i].Mistake("no such field");
        }
    }
}

// -- writing ----------------------------------------------------------------

void WriteNull(Json& to) { to = nullptr; }
void WriteValue(bool value, Json& to) { to = value; }
void WriteValue(int64_t value, Json& to) { to = value; }
void WriteValue(uint64_t value, Json& to) { to = value; }
void WriteValue(std::string_view value, Json& to) { to = std::string(value); }
void WriteValue(const DateTime& value, Json& to) { to = value.Text(); }
void BeginList(Json& to) { to = Json::array(); }
void BeginObject(Json& to) { to = Json::object(); }

Json& Append(Json& list) {
    // The new entry is null until the caller fills it. The reference holds until the next Append
    // to this list, which may move the entries.
    list.push_back(nullptr);
    return list.back();
}

// Fields and keys are unique, so nothing is searched.
Json& Member(Json& object, std::string_view name) {
    Json::object_t::Container& members = object.get_ref<Json::object_t&>();
    // Goes past the object's own insertion, which would compare all names first. As with Append,
    // the reference must be used before the next member is added.
    return members.emplace_back(std::string(name), nullptr).second;
}

void WriteValue(double value, Json& to) {
    if (std::isfinite(value)) {
        to = value;
    } else {
        // NotFinite reads these three texts back.
        to = std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity";
    }
}

// The shortest text that reads back as the same float.
void WriteValue(float value, Json& to) {
    char text[32];
    double shortest = value;
    if (std::isfinite(value)) {
        // Widened directly, 0.1f would be written as 0.10000000149011612. Its shortest text is
        // "0.1", and the double read from that is written as 0.1 again. Values that aren't finite
        // skip this and become texts.
        auto end = std::to_chars(text, text + sizeof text, value).ptr;
        std::from_chars(text, end, shortest);
    }
    WriteValue(shortest, to);
}

// -- vectors and their like ---------------------------------------------------

template <class T>
static void ReadNamed(const JsonReader& from, std::initializer_list<std::pair<const char*, T*>> members) {
    // A list must have exactly as many entries as there are members, and they count in the order
    // given by the caller: [3, 4] sets x to 3 and y to 4.
    if (from.json.is_array() && from.json.size() == members.size()) {
        size_t i = 0;
        for (auto& [name, value] : members) from[i++].Read(*value);
        return;
    }
    if (!from.IsObject()) return from.Mistake("expected an object or a list of its numbers");
    for (auto& [name, value] : members) {
        // Members that are missing keep their values, and unknown ones are passed over.
        if (auto found = from.Find(name)) Read(*found, *value);
    }
}

template <class T>
static void WriteNamed(Json& to, std::initializer_list<std::pair<const char*, T>> members) {
    BeginObject(to);
    // The members appear in the text in the order of this list.
    for (auto& [name, value] : members) Write(value, Member(to, name));
}

void ReadJson(const JsonReader& from, Vector2& v) { ReadNamed<float>(from, {{"x", &v.x}, {"y", &v.y}}); }
void ReadJson(const JsonReader& from, Vector3& v) {
    ReadNamed<float>(from, {{"x", &v.x}, {"y", &v.y}, {"z", &v.z}});
}
void ReadJson(const JsonReader& from, Vector4& v) {
    ReadNamed<float>(from, {{"x", &v.x}, {"y", &v.y}, {"z", &v.z}, {"w", &v.w}});
}
void ReadJson(const JsonReader& from, glm::ivec2& v) { ReadNamed<int32_t>(from, {{"x", &v.x}, {"y", &v.y}}); }
void ReadJson(const JsonReader& from, glm::ivec3& v) {
    ReadNamed<int32_t>(from, {{"x", &v.x}, {"y", &v.y}, {"z", &v.z}});
}
// As a list, w comes last.
void ReadJson(const JsonReader& from, Quaternion& v) {
    ReadNamed<float>(from, {{"x", &v.x}, {"y", &v.y}, {"z", &v.z}, {"w", &v.w}});
}
void ReadJson(const JsonReader& from, Rect& v) {
    ReadNamed<float>(from, {{"x", &v.x}, {"y", &v.y}, {"width", &v.width}, {"height", &v.height}});
}

// Designers write colours as "#rrggbb" or "#rrggbbaa".
static bool ReadHexColor(std::string_view text, Color& color) {
    uint32_t value = 0;
    // A hash sign with six or eight digits.
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
    auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    // Digits must reach to the end, so "#12345g" is refused, and color is still untouched.
    if (error != std::errc() || end != text.data() + text.size()) return false;
    // Six digits get full opacity: "#FFB658" becomes FFB658FF, which is red 255 / 255 = 1, green
    // 182 / 255, blue 88 / 255 and alpha 1.
    if (text.size() == 7) value = value << 8 | 0xFF;
    color = {(value >> 24) / 255.0f, (value >> 16 & 255) / 255.0f, (value >> 8 & 255) / 255.0f,
             (value & 255) / 255.0f};
    return true;
}

void ReadJson(const JsonReader& from, Color& v) {
    // What is no text is read by names or as a list of four numbers. An object without "a" keeps
    // the opacity that v had.
    if (!from.IsText()) return ReadNamed<float>(from, {{"r", &v.r}, {"g", &v.g}, {"b", &v.b}, {"a", &v.a}});
    const std::string& text = from.json.get_ref<const std::string&>();
    if (ReadHexColor(text, v)) return;
    // Names come second, after the hex form has failed.
    if (auto known = NamedColor(text)) {
        v = *known;
    } else {
        from.Mistake("expected a colour such as \"#FFB658\", or a name of content/ui/colors.json");
    }
}

void ReadJson(const JsonReader& from, Bounds& v) {
    // Each half may be missing and then stays as it is.
    if (auto center = from.Find("center")) Read(*center, v.center);
    if (auto extents = from.Find("extents")) Read(*extents, v.extents);
}

// Row first, then column, both from 0: "m03" is the last cell of the first row.
static std::string CellName(int row, int column) { return fmt::format("m{}{}", row, column); }

void ReadJson(const JsonReader& from, Matrix& v) {
    for (int i = 0; i < 16; i++) {
        // The names go by rows, but the matrix is indexed by column first: i = 7 is row 1, column
        // 3, so "m13" goes to v[3][1]. Cells that are missing keep their values.
        if (auto cell = from.Find(CellName(i / 4, i % 4))) cell->Read(v[i % 4][i / 4]);
    }
}
// Copies the value with all it holds, for fields that take any JSON.
void ReadJson(const JsonReader& from, Json& value) { value = from.json; }

void WriteJson(const Vector2& v, Json& to) { WriteNamed<float>(to, {{"x", v.x}, {"y", v.y}}); }
void WriteJson(const Vector3& v, Json& to) { WriteNamed<float>(to, {{"x", v.x}, {"y", v.y}, {"z", v.z}}); }
void WriteJson(const Vector4& v, Json& to) {
    WriteNamed<float>(to, {{"x", v.x}, {"y", v.y}, {"z", v.z}, {"w", v.w}});
}
void WriteJson(const glm::ivec2& v, Json& to) { WriteNamed<int32_t>(to, {{"x", v.x}, {"y", v.y}}); }
void WriteJson(const glm::ivec3& v, Json& to) {
    WriteNamed<int32_t>(to, {{"x", v.x}, {"y", v.y}, {"z", v.z}});
}
void WriteJson(const Quaternion& v, Json& to) {
    WriteNamed<float>(to, {{"x", v.x}, {"y", v.y}, {"z", v.z}, {"w", v.w}});
}
void WriteJson(const Color& v, Json& to) {
    // Written as four numbers rather than as hex digits, which would round each channel to a step
    // of 1 / 255.
    WriteNamed<float>(to, {{"r", v.r}, {"g", v.g}, {"b", v.b}, {"a", v.a}});
}
void WriteJson(const Rect& v, Json& to) {
    WriteNamed<float>(to, {{"x", v.x}, {"y", v.y}, {"width", v.width}, {"height", v.height}});
}
void WriteJson(const Bounds& v, Json& to) {
    // Each half is an object of its own with x, y and z.
    WriteNamed<Vector3>(to, {{"center", v.center}, {"extents", v.extents}});
}
void WriteJson(const Matrix& v, Json& to) {
    BeginObject(to);
    // The same turn of row and column as in ReadJson, so a matrix comes back as it was. Each cell
    // is filled before the next Member call can move it.
    for (int i = 0; i < 16; i++) WriteValue(v[i % 4][i / 4], Member(to, CellName(i / 4, i % 4)));
}
void WriteJson(const Json& value, Json& to) { to = value; }

}  // namespace keepfront
