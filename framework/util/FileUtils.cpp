/*
 * Stores texts and bytes as files and converts texts to and from their packed form. Packing trims,
 * gzips and encodes as Base64; unpacking goes the same way back and falls back to the input when a
 * step fails. The saving methods create the folder and end in WriteFile, either directly, where
 * errors reach the caller, or through WriteDataAsBinaryToStorage, which turns them into a log
 * entry and false.
 */
#include "framework/util/FileUtils.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "framework/util/Base64.h"
#include "framework/util/DirectoryUtils.h"

#include <iconv.h>
#include <zlib.h>

namespace keepfront {

namespace fs = std::filesystem;

static constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
// The largest window, 15 bits; the added 16 asks zlib for a gzip header and trailer in place of
// its own.
static constexpr int GzipWindow = 15 + 16;

// The mark goes first, because it is no white space and would hide the blanks behind it. A text of
// nothing but white space comes back empty.
static std::string_view Trimmed(std::string_view text) {
    if (text.starts_with(ByteOrderMark)) text.remove_prefix(ByteOrderMark.size());
    size_t first = text.find_first_not_of(" \t\r\n");
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
}

static std::string Gzip(std::string_view text) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, GzipWindow, 9, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
    // deflateBound gives the worst case, so a single call with Z_FINISH can complete the stream.
    // The unused rest is cut off by total_out.
    std::string packed(deflateBound(&stream, text.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
    stream.avail_in = static_cast<uInt>(text.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

// Nothing when the bytes are no gzip, or not all of it, or a few that hold far more than any text of ours.
static std::optional<std::string> Gunzip(std::string_view packed) {
    z_stream stream{};
    if (inflateInit2(&stream, GzipWindow) != Z_OK) throw std::bad_alloc();
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = static_cast<uInt>(packed.size());
    std::string text;
    char part[65536];
    int result = Z_OK;
    // The length is tested before each part, so a small input that unpacks to a huge text stops at
    // most one part beyond the limit.
    while (result == Z_OK && text.size() <= FileUtils::LongestText) {
        stream.next_out = reinterpret_cast<Bytef*>(part);
        stream.avail_out = sizeof part;
        result = inflate(&stream, Z_NO_FLUSH);
        text.append(part, sizeof part - stream.avail_out);
    }
    inflateEnd(&stream);
    // Only Z_STREAM_END means that the end was reached and the checksum fits. Input that is cut
    // short runs into Z_BUF_ERROR, and a stop at the limit leaves Z_OK.
    if (result != Z_STREAM_END) return {};
    return text;
}

std::string FileUtils::CompressString(std::string_view text) { return ToBase64(Gzip(Trimmed(text))); }

// Being Base64 isn't enough: "abcd" decodes to three bytes, but they are no gzip, so the text
// comes back as it was, with its white space.
std::string FileUtils::DecompressString(std::string_view text) {
    auto packed = FromBase64(Trimmed(text));
    auto plain = packed ? Gunzip(*packed) : std::nullopt;
    return plain ? *std::move(plain) : std::string(text);
}

bool FileUtils::IsStringCompressed(std::string_view text) {
    // Blank text decodes to no bytes at all and so counts as not compressed.
    return !FromBase64(Trimmed(text)).value_or("").empty();
}

std::string FileUtils::LoadStringFromFile(const fs::path& folder, const std::string& fileName,
                                          bool shouldDecompress) {
    const fs::path file = folder / fileName;
    std::error_code none;
    // Asks for the size before reading, so that an oversized file never gets into memory. When the
    // size cannot be had, as for a missing file, ReadFile below decides.
    if (auto size = fs::file_size(file, none); !none && size > LongestText)
        throw std::runtime_error(fmt::format("{}: too long, {} bytes", file.string(), size));
    std::string text = ReadFile(file).value_or("");
    return shouldDecompress ? DecompressString(text) : text;
}

bool FileUtils::IsPlainName(std::string_view name) {
    // Both slashes are refused on every platform, so "a/b" and "a\b" fail alike, as do the names
    // for the folder itself and its parent.
    return !name.empty() && name != "." && name != ".." && name.find_first_of("/\\") == name.npos;
}

void FileUtils::SaveBinaryToStorage(const fs::path& folder, const std::string& fileName,
                                    std::string_view contents) {
    DirectoryUtils::CreateIfNeeded(folder);
    WriteFile(folder / fileName, contents);
}

void FileUtils::CopyBinaryFile(const fs::path& from, const fs::path& to, const std::string& fileName,
                               std::string_view contentsWhenMissing) {
    // The contents pass through memory. Without a source the target is still written, with the
    // contents given for that case.
    auto contents = ReadFile(from / fileName);
    SaveBinaryToStorage(to, fileName, contents ? *contents : contentsWhenMissing);
}

void FileUtils::SaveByteArrayToStorage(const fs::path& folder, const std::string& fileName,
                                       std::span<const uint8_t> contents) {
    DirectoryUtils::CreateIfNeeded(folder);
    WriteBytesToStorage(folder / fileName, contents);
}

void FileUtils::WriteBytesToStorage(const fs::path& file, std::span<const uint8_t> contents) {
    WriteFile(file, {reinterpret_cast<const char*>(contents.data()), contents.size()});
}

bool FileUtils::SaveRawDataToStorage(const fs::path& folder, const std::string& fileName,
                                     std::string_view contents) {
    DirectoryUtils::CreateIfNeeded(folder);
    return WriteDataAsTextToStorage(folder, fileName, contents);
}

bool FileUtils::WriteDataAsTextToStorage(const fs::path& folder, const std::string& fileName,
                                         std::string_view contents) {
    return WriteDataAsBinaryToStorage(folder / fileName, contents);
}

bool FileUtils::WriteDataAsBinaryToStorage(const fs::path& file, std::string_view contents) {
    // The border between the two kinds of methods: errors thrown by WriteFile end here as a log
    // entry and false.
    try {
        WriteFile(file, contents);
        return true;
    } catch (const std::exception& error) {
        Log::Error("Error writing to `{}`: {}", file.string(), error.what());
        return false;
    }
}

// Nothing when there is no such encoding, or it lacks some of the letters.
static std::optional<std::string> Encoded(std::string_view text, const std::string& encoding) {
    iconv_t converter = ::iconv_open(encoding.c_str(), "UTF-8");
    if (converter == iconv_t(-1)) return {};
    // Room for the widest case, UTF-32, where one ASCII byte becomes four, plus four for a byte
    // order mark.
    std::string bytes(4 * text.size() + 4, '\0');
    char *from = const_cast<char*>(text.data()), *to = bytes.data();
    size_t left = text.size(), room = bytes.size();
    // iconv moves both pointers and lowers both counts as it goes; -1 means that it stopped before
    // the end of the text.
    bool isWhole = ::iconv(converter, &from, &left, &to, &room) != size_t(-1);
    ::iconv_close(converter);
    if (!isWhole) return {};
    // What is left of the room was never written: "é" has two bytes, gets 12, and in ISO-8859-1
    // leaves 11, so one byte remains.
    bytes.resize(bytes.size() - room);
    return bytes;
}

bool FileUtils::WriteRawStringToStorage(const fs::path& file, std::string_view contents,
                                        const std::string& encoding) {
    DirectoryUtils::CreateIfNeeded(file.parent_path());
    // Encoded as a whole before the file is touched, so a text that doesn't fit the encoding
    // leaves an existing file as it was.
    auto bytes = Encoded(contents, encoding);
    if (!bytes)
        Log::Error("Error writing to `{}`: not all of it can be written in {}", file.string(), encoding);
    return bytes && WriteDataAsBinaryToStorage(file, *bytes);
}

void FileUtils::ChangeReadonlyAttribute(const fs::path& file, bool setReadonly) {
    if (!fs::exists(file)) return;
    // Taking the right away concerns everybody, giving it back only the owner: 0666 becomes 0444
    // and then 0644.
    constexpr auto Everybody = fs::perms::owner_write | fs::perms::group_write | fs::perms::others_write;
    if (setReadonly) {
        fs::permissions(file, Everybody, fs::perm_options::remove);
    } else {
        fs::permissions(file, fs::perms::owner_write, fs::perm_options::add);
    }
}

}  // namespace keepfront
