/*
 * Packs an archive of three entries and reads it back whole, oddly shaped and damaged. The places
 * of the directory and of the end record are looked up once, and with() overwrites bytes at fixed
 * distances from them to spoil one field or two at a time. Reading means listZip() and then
 * readZip() for its entries, and trouble comes back as an exception.
 */
#include "sorbel/assets/ZipFile.h"

#include "packer/Zip.h"

#include <gtest/gtest.h>

#include <sstream>

using namespace sorbel;

namespace {

// These constants build on one another and are initialized from top to bottom, so their order
// matters.
const std::string text(10'000, 'a');
const std::string archive = packer::zip({{"stored.png", "pixels"}, {"deflated.xml", text}, {"Grün.pb", ""}});
const std::size_t directory = archive.find("PK\1\2");
const std::size_t end = archive.find("PK\5\6");

// Keeps the length, so offsets into the archive stay valid. Bytes with a zero among them must come
// as a std::string, since a plain literal would end there.
std::string with(std::size_t offset, std::string_view bytes) {
    return std::string(archive).replace(offset, bytes.size(), bytes);
}

/// Lists and reads everything, and answers the complaint.
std::string complaintOf(const std::string& bytes) {
    try {
        std::istringstream stream(bytes);
        for (const ZipEntry& entry : listZip(stream))
            readZip(stream, entry);
        return "";
    } catch (const std::exception& error) {
        return error.what();
    }
}

} // namespace

TEST(ZipFileTest, ReadsWhatIsInAnArchive) {
    // The first entry's own header has an extra field, of which the directory knows nothing; a comment ends the file.
    std::string odd = with(end + 20, "\xFF\xFF") + std::string(0xFFFF, 'P');
    odd.replace(28, 2, std::string("\0\0", 2));
    // A comment of 65,535 letters is the longest that its two-byte length can tell, and each P in
    // it could be the start of a signature.
    for (const std::string& bytes : {archive, odd}) {
        std::istringstream stream(bytes);
        const auto entries = listZip(stream);
        ASSERT_EQ(entries.size(), 3);
        EXPECT_EQ(entries[2].name, "Grün.pb");
        EXPECT_EQ(readZip(stream, entries[1]), text);
        EXPECT_EQ(readZip(stream, entries[0]), "pixels");
        EXPECT_EQ(readZip(stream, entries[2]), "");
    }
}

TEST(ZipFileTest, NoticesEveryDamagedByteThatMatters) {
    const auto contentsOf = [](const std::string& bytes) {
        std::istringstream stream(bytes);
        std::string contents;
        for (const ZipEntry& entry : listZip(stream))
            contents += entry.name + '=' + readZip(stream, entry) + ';';
        return contents;
    };
    const std::string whole = contentsOf(archive);
    for (std::size_t offset = 0; offset < archive.size(); ++offset) {
        for (const int bit : {1, 8, 128}) {
            std::string damaged = archive;
            damaged[offset] = static_cast<char>(damaged[offset] ^ bit);
            // complaintOf() has to come first: contentsOf() would throw out of the test on an
            // archive that is refused. A flip may go unnoticed as long as names and contents stay
            // the same.
            EXPECT_TRUE(!complaintOf(damaged).empty() || contentsOf(damaged) == whole) << offset;
        }
    }
}

TEST(ZipFileTest, RefusesWhatIsMalformed) {
    using namespace std::string_literals;
    const std::string cut = "the archive ends before its entry";
    // In a directory entry, 28 is the length of the name and 42 the place of the entry's own
    // header; in the end record, 16 is the place of the directory. The 0x10000 spaces are one more
    // than a comment can have, which puts the end record out of reach.
    const struct {
        std::string bytes;
        std::string complaint;
    } cases[] = {
        {"", "invalid zip"},
        {"PK\5\6"s + std::string(6, '\0'), "invalid zip"},
        {std::string(1000, 'P'), "invalid zip"},
        {archive + std::string(0x10000, ' '), "invalid zip"},
        {with(directory, "XX"), "invalid CEN header (bad signature)"},
        {with(end + 16, "\xFF\xFF\xFF\xFF"), "invalid CEN header (bad signature)"},
        {with(end + 10, "\xFF\xFF"), "invalid CEN header (bad signature)"},
        {with(directory + 28, "\0\0"s), "missing entry name"},
        {with(directory + 8, "\1"), "encrypted ZIP entry not supported"},
        {with(directory + 10, "\x0C"), "invalid compression method"},
        {with(directory + 20, "\xFF\xFF\xFF\xFF"), cut},
        {with(directory + 42, "\xFF\xFF\xFF\xFF"), cut},
        {with(26, "\xFF\xFF\xFF\xFF"), cut},
        {with(archive.find("deflated.xml") + 12, "\xFF\xFF\xFF"), "damaged entry"},
    };
    for (const auto& [bytes, complaint] : cases)
        EXPECT_EQ(complaintOf(bytes), complaint);
}
