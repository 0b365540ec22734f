/*
 * Lists the entries of a zip archive and unpacks them, checking each claim against the bytes.
 * listZip() finds the end record, follows it to the directory and reads the entries one after
 * another. readZip() takes such an entry, finds its contents behind the local header, and compares
 * their checksum. Both set the stream's position themselves, so they can be called on one stream
 * in any order. Every malformed archive they detect ends in an Error from fail().
 */
#include "sorbel/assets/ZipFile.h"

#include "platform/runtime/Error.h"

#include <zlib.h>

#include <algorithm>
#include <array>
#include <memory>

namespace sorbel {
namespace {

constexpr std::string_view directorySignature = "PK\1\2";
constexpr std::string_view endSignature = "PK\5\6";
constexpr std::uint64_t localHeaderSize = 30;
constexpr std::uint64_t endRecordSize = 22;
// The comment's length is a 16-bit number, so the end record begins within the last 22 + 65535
// bytes.
constexpr std::uint64_t longestComment = 0xFFFF;

constexpr std::uint16_t stored = 0;
constexpr std::uint16_t deflated = 8;
constexpr std::uint16_t encryptedFlag = 1;

/// A small archive can hold gigabytes of zeros.
constexpr std::size_t largestContents = 256 << 20;

[[noreturn]] void fail(const char* message) {
    throw Error(message, 0, "ZipError");
}

std::uint64_t sizeOf(std::istream& archive) {
    // An earlier read past the end leaves the stream failed, and seeking would then do nothing.
    // The position is left at the end, so callers have to seek afterwards.
    archive.clear();
    archive.seekg(0, std::ios::end);
    return static_cast<std::uint64_t>(std::max<std::streamoff>(archive.tellg(), 0));
}

std::string read(std::istream& archive, std::size_t size, const char* complaint) {
    std::string bytes(size, '\0');
    if (!archive.read(bytes.data(), static_cast<std::streamsize>(size)))
        fail(complaint);
    return bytes;
}

/// The little-endian number at a place that is known to be there.
template <class Number>
Number numberAt(std::string_view bytes, std::size_t offset) {
    Number number = 0;
    for (std::size_t index = 0; index < sizeof(Number); ++index)
        number = static_cast<Number>(number | Number{static_cast<unsigned char>(bytes[offset + index])} << 8 * index);
    return number;
}

/// The last record, which tells where the directory is. Only a comment follows it.
std::string findEndRecord(std::istream& archive) {
    constexpr const char* complaint = "invalid zip";
    const std::uint64_t size = sizeOf(archive);
    const std::uint64_t searched = std::min(size, endRecordSize + longestComment);
    if (size < endRecordSize)
        fail(complaint);
    archive.seekg(static_cast<std::streamoff>(size - searched));
    const std::string tail = read(archive, searched, complaint);
    // Searches backwards from the last place where a whole record fits: in a tail of 100 bytes,
    // from offset 78. The size check above keeps this subtraction from wrapping round.
    const std::size_t found = tail.rfind(endSignature, tail.size() - endRecordSize);
    if (found == std::string::npos)
        fail(complaint);
    return tail.substr(found, endRecordSize);
}

ZipEntry readDirectoryEntry(std::istream& archive) {
    constexpr const char* complaint = "invalid CEN header (bad signature)";
    const std::string header = read(archive, 46, complaint);
    if (!header.starts_with(directorySignature))
        fail(complaint);
    const auto nameLength = numberAt<std::uint16_t>(header, 28);
    // The extra field and the comment follow the name. Skipping them puts the stream at the next
    // entry, where the next call begins.
    const std::streamoff unread = numberAt<std::uint16_t>(header, 30) + numberAt<std::uint16_t>(header, 32);
    if (nameLength == 0)
        fail("missing entry name");
    if (numberAt<std::uint16_t>(header, 8) & encryptedFlag)
        fail("encrypted ZIP entry not supported");
    ZipEntry entry{read(archive, nameLength, complaint), numberAt<std::uint16_t>(header, 10),
                   numberAt<std::uint32_t>(header, 16), numberAt<std::uint32_t>(header, 20),
                   numberAt<std::uint32_t>(header, 42)};
    archive.seekg(unread, std::ios::cur);
    return entry;
}

std::string inflate(std::string_view compressed) {
    z_stream stream{};
    // Negative window bits mean raw deflate data, as zip entries have no zlib header.
    if (inflateInit2(&stream, -MAX_WBITS) != Z_OK)
        fail("no memory for the contents");
    // Frees the stream's memory on every way out, also when fail() throws.
    const std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, &inflateEnd);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(compressed.data()));
    stream.avail_in = static_cast<uInt>(compressed.size());

    std::string contents;
    std::array<char, 1 << 16> piece;
    for (int result = Z_OK; result != Z_STREAM_END;) {
        stream.next_out = reinterpret_cast<Bytef*>(piece.data());
        stream.avail_out = static_cast<uInt>(piece.size());
        result = ::inflate(&stream, Z_NO_FLUSH);
        // Input that is cut short ends here too: zlib reports Z_BUF_ERROR when it can't go on, so
        // the loop doesn't run forever.
        if (result != Z_OK && result != Z_STREAM_END)
            fail("damaged entry");
        contents.append(piece.data(), piece.size() - stream.avail_out);
        // Checked after each piece, so the contents exceed the limit by at most 64 KiB before this
        // stops them.
        if (contents.size() > largestContents)
            fail("the contents of an entry are too large");
    }
    return contents;
}

} // namespace

std::vector<ZipEntry> listZip(std::istream& archive) {
    const std::string end = findEndRecord(archive);
    const auto start = numberAt<std::uint32_t>(end, 16);
    archive.seekg(start);
    std::vector<ZipEntry> entries;
    for (int left = numberAt<std::uint16_t>(end, 10); left > 0; --left)
        entries.push_back(readDirectoryEntry(archive));
    // A damaged count would leave out the last files.
    if (archive.tellg() != std::streamoff(start) + numberAt<std::uint32_t>(end, 12))
        fail("the directory has more entries than it says");
    return entries;
}

std::string readZip(std::istream& archive, const ZipEntry& entry) {
    constexpr const char* complaint = "the archive ends before its entry";
    const std::uint64_t size = sizeOf(archive);
    archive.seekg(entry.position);
    const std::string header = read(archive, localHeaderSize, complaint);
    if (read(archive, numberAt<std::uint16_t>(header, 26), complaint) != entry.name)
        fail("an entry has two names");
    // Its extra field can be longer than the one in the directory.
    const std::uint64_t start =
        entry.position + localHeaderSize + entry.name.size() + numberAt<std::uint16_t>(header, 28);
    // With the header at 100, a name of 5 bytes and an extra field of 8, the contents start at
    // 143. The sum has 64 bits and can't overflow. Checking it first keeps a false size from
    // making read() allocate gigabytes.
    if (start + entry.compressedSize > size)
        fail(complaint);
    archive.seekg(static_cast<std::streamoff>(start));
    std::string contents = read(archive, entry.compressedSize, complaint);
    if (entry.method == deflated)
        contents = inflate(contents);
    else if (entry.method != stored)
        fail("invalid compression method");
    // Compared after unpacking, since the checksum is that of the plain contents.
    if (crc32_z(0, reinterpret_cast<const Bytef*>(contents.data()), contents.size()) != entry.checksum)
        fail("damaged entry");
    return contents;
}

void checkZip(std::istream& archive) {
    for (const ZipEntry& entry : listZip(archive))
        readZip(archive, entry);
}

} // namespace sorbel
