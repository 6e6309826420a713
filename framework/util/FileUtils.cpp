#include "framework/util/FileUtils.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "framework/util/Base64.h"
#include "framework/util/DirectoryUtils.h"

#include <zlib.h>

namespace keepfront {

static constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
static constexpr int GzipWindow = 15 + 16;

static std::string_view Trimmed(std::string_view text) {
    if (text.starts_with(ByteOrderMark)) text.remove_prefix(ByteOrderMark.size());
    size_t first = text.find_first_not_of(" \t\r\n");
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
}

static std::string Gzip(std::string_view text) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, GzipWindow, 9, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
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

// Nothing when the bytes are no gzip, or not all of it.
static std::optional<std::string> Gunzip(std::string_view packed) {
    z_stream stream{};
    if (inflateInit2(&stream, GzipWindow) != Z_OK) throw std::bad_alloc();
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = static_cast<uInt>(packed.size());
    std::string text;
    char part[65536];
    int result = Z_OK;
    while (result == Z_OK) {
        stream.next_out = reinterpret_cast<Bytef*>(part);
        stream.avail_out = sizeof part;
        result = inflate(&stream, Z_NO_FLUSH);
        text.append(part, sizeof part - stream.avail_out);
    }
    inflateEnd(&stream);
    if (result != Z_STREAM_END) return {};
    return text;
}

std::string FileUtils::CompressString(std::string_view text) { return ToBase64(Gzip(Trimmed(text))); }

std::string FileUtils::DecompressString(std::string_view text) {
    auto packed = FromBase64(Trimmed(text));
    auto plain = packed ? Gunzip(*packed) : std::nullopt;
    return plain ? *std::move(plain) : std::string(text);
}

std::string FileUtils::LoadStringFromFile(const std::filesystem::path& folder, const std::string& fileName,
                                          bool shouldDecompress) {
    std::string text = ReadFile(folder / fileName).value_or("");
    return shouldDecompress ? DecompressString(text) : text;
}

void FileUtils::SaveBinaryToStorage(const std::filesystem::path& folder, const std::string& fileName,
                                    std::string_view contents) {
    DirectoryUtils::CreateIfNeeded(folder);
    WriteFile(folder / fileName, contents);
}

void FileUtils::CopyBinaryFile(const std::filesystem::path& from, const std::filesystem::path& to,
                               const std::string& fileName, std::string_view contentsWhenMissing) {
    auto contents = ReadFile(from / fileName);
    SaveBinaryToStorage(to, fileName, contents ? *contents : contentsWhenMissing);
}

bool FileUtils::SaveRawDataToStorage(const std::filesystem::path& folder, const std::string& fileName,
                                     std::string_view contents) {
    try {
        SaveBinaryToStorage(folder, fileName, contents);
        return true;
    } catch (const std::exception& error) {
        Log::Error("Error writing to `{}`: {}", (folder / fileName).string(), error.what());
        return false;
    }
}

}  // namespace keepfront
