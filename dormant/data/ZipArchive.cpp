/*
 * Opens a zip file through the list of contents near its end and unpacks single entries on demand.
 * The constructor loads the whole file and notes for each name where its record in that list
 * begins. Read goes from that record to the packed bytes and returns the text only when its
 * checksum agrees; otherwise it throws.
 */
#include "dormant/data/ZipArchive.h"

#include "framework/util/FileUtils.h"

#include <zlib.h>

namespace keepfront {

ZipArchive::ZipArchive(const std::filesystem::path& file)
    : file(file), bytes(FileUtils::LoadStringFromFile(file.parent_path(), file.filename(), false)) {
    // The end record comes last, with at most a comment behind it, so the search runs from the
    // back.
    size_t end = bytes.rfind("PK\5\6");
    if (end == bytes.npos) Fail("end", "no zip archive");
    size_t at = Number(end + 16, 4);
    for (uint32_t left = Number(end + 10, 2); left > 0; left--) {
        if (Number(at, 4) != 0x02014b50) Fail("contents", "broken");
        uint32_t name = Number(at + 28, 2), extra = Number(at + 30, 2), comment = Number(at + 32, 2);
        if (at + 46 + name > bytes.size()) Fail("contents", "cut off");
        entries[bytes.substr(at + 46, name)] = at;
        at += 46 + name + extra + comment;
    }
}

void ZipArchive::Fail(std::string_view place, std::string_view why) const {
    throw std::runtime_error(fmt::format("{}: {}: {}", file.string(), place, why));
}

uint32_t ZipArchive::Number(size_t at, int length) const {
    if (at + length > bytes.size()) Fail("contents", "cut off");
    // Numbers in a zip begin with their lowest byte, so the loop starts at the last one: 50 4B 01
    // 02 gives 0x02014b50.
    uint32_t number = 0;
    while (length-- > 0) number = number << 8 | static_cast<uint8_t>(bytes[at + length]);
    return number;
}

std::string ZipArchive::Read(const std::string& name) const {
    if (!Has(name)) Fail(name, "missing");
    size_t entry = entries.at(name), from = Number(entry + 42, 4);
    uint32_t method = Number(entry + 10, 2), check = Number(entry + 16, 4);
    uint32_t packed = Number(entry + 20, 4), size = Number(entry + 24, 4);
    // The entry's own header may hold an extra field of another length than the list does, so both
    // lengths are read afresh here. With a name of 8 bytes and no extra field, the data begins 38
    // bytes further on.
    from += 30 + Number(from + 26, 2) + Number(from + 28, 2);
    if (from + packed > bytes.size()) Fail(name, "cut off");
    if (size > FileUtils::LongestText) Fail(name, "too long");

    std::string text(size, '\0');
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data() + from));
    stream.avail_in = packed;
    stream.next_out = reinterpret_cast<Bytef*>(text.data());
    stream.avail_out = size;
    if (method == 0) {
        text = bytes.substr(from, packed);
    } else if (method == Z_DEFLATED) {
        // Negative window bits mean bare deflate data, as zip entries carry no zlib header.
        if (inflateInit2(&stream, -MAX_WBITS) != Z_OK) throw std::bad_alloc();
        // A damaged stream is noticed by the checksum below, not here.
        inflate(&stream, Z_FINISH);
        inflateEnd(&stream);
    } else {
        Fail(name, "packed in an unknown way");
    }
    if (crc32(0, reinterpret_cast<const Bytef*>(text.data()), static_cast<uInt>(text.size())) != check)
        Fail(name, "broken");
    return text;
}

}  // namespace keepfront
