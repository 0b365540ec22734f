/*
 * Damages files at random and hands them to the readers of archives, atlases, fonts, web pages and
 * whole packs. One loop, fuzz, serves them all: the number of the round picks the file and seeds
 * the Vandal, so the number is enough to repeat a round as long as the inputs stay the same. A
 * reader may refuse its input with a std::exception, while a crash or a failed expectation shows.
 * The readers produce something from what they have read, because many a wrong number does harm
 * not in parsing but in use.
 */
#include "packer/Zip.h"
#include "platform/display/Painter.h"
#include "platform/files/Files.h"
#include "platform/web/WebPage.h"
#include "sorbel/assets/AssetFixture.h"
#include "sorbel/assets/BitmapAsset.h"
#include "sorbel/assets/BitmapFontAsset.h"
#include "sorbel/assets/FakeAssets.h"
#include "sorbel/assets/TextureAsset.h"
#include "sorbel/assets/ZipFile.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <random>
#include <sstream>

// Feeds the readers of downloaded files with damaged ones. Two seconds each; as long as you like by hand:
//
//     FUZZ_SECONDS=3600 build/sanitizers/tests/sorbel_tests --gtest_filter='*Fuzz*'
//
// After a crash, FUZZ_ROUND=N goes on with round N: the last that was printed is a second before the crash at the most.

using namespace platform;
using namespace sorbel;

namespace {

/// Damages a file in one of the ways in which files get damaged, or in which an attacker would.
class Vandal {
public:
    // The same seed gives the same damage. It is cut to 32 bits, so rounds that lie 4,294,967,296
    // apart repeat each other.
    explicit Vandal(std::uint64_t seed) : _random(static_cast<std::uint32_t>(seed)) {}

    std::string damage(std::string bytes) {
        // One to five damages. It stops at an empty file, for which size() - 1 in damageOnce would
        // wrap around to a huge limit.
        for (std::size_t left = 1 + upTo(4); left > 0 && !bytes.empty(); --left)
            damageOnce(bytes);
        return bytes;
    }

private:
    // Both ends are included: upTo(4) gives 0 to 4, one for each branch of the switch below.
    std::size_t upTo(std::size_t limit) { return std::uniform_int_distribution<std::size_t>(0, limit)(_random); }

    void damageOnce(std::string& bytes) {
        // The entries with a length need it where they hold zero bytes: a view made from the bare
        // literal would end at the first of them.
        constexpr std::string_view evil[] = {{"\xFF\xFF\xFF\xFF", 4},
                                             {"\0\0\0\0", 4},
                                             {"\xFF\xFF\xFF\x7F", 4},
                                             {"\0\0\0\x80", 4},
                                             "-1",
                                             "1e308",
                                             "nan",
                                             "inf",
                                             "1e-320",
                                             "\"",
                                             "<",
                                             "/>"};
        const std::size_t place = upTo(bytes.size() - 1);
        switch (upTo(4)) {
        case 0:
            bytes[place] = static_cast<char>(upTo(255));
            break;
        case 1:
            // May leave nothing, when the place is 0.
            bytes.resize(place);
            break;
        case 2:
            // Erasing stops at the end of the file, however many bytes were asked for.
            bytes.erase(place, upTo(16));
            break;
        case 3:
            // Repeats a piece from anywhere in the file, up to 64 bytes. The piece is copied
            // before the insertion moves anything.
            bytes.insert(place, bytes.substr(upTo(bytes.size() - 1), upTo(64)));
            break;
        default:
            const std::string_view text = evil[upTo(std::size(evil) - 1)];
            // Overwrites, but may make the file longer: at place 9 of 10 bytes, one byte goes and
            // a text of four comes, which makes 13.
            bytes.replace(place, text.size(), text);
        }
    }

    std::mt19937 _random;
};

double setting(const char* name, double fallback) {
    const char* const text = std::getenv(name);
    // Text that is no number counts as 0, so such a FUZZ_SECONDS ends the loop before its first
    // round.
    return text ? std::atof(text) : fallback;
}

/// Has the reader take damaged copies of the files until the time is over. It may only throw.
void fuzz(const std::vector<std::string>& files, const std::function<void(const std::string&)>& read) {
    using Time = std::chrono::steady_clock;
    const auto end = Time::now() + std::chrono::duration<double>(setting("FUZZ_SECONDS", 2));
    auto nextWord = Time::now();
    // Without the setting each run starts somewhere else, so repeated short runs try different
    // damage.
    auto round = static_cast<std::uint64_t>(setting("FUZZ_ROUND", std::random_device()()));
    for (; Time::now() < end; ++round) {
        if (Time::now() >= nextWord) {
            std::printf("round %lu\n", round);
            // A crash would lose a number that still waits in the buffer.
            std::fflush(stdout);
            nextWord = Time::now() + std::chrono::seconds(1);
        }
        try {
            // With two files, even rounds take the first and odd ones the second, so adding or
            // reordering files changes what a known round does.
            read(Vandal(round).damage(files[round % files.size()]));
        } catch (const std::exception&) {
        }
    }
    // This is the peak of the whole process, so tests that ran earlier in it count as well. The
    // limit of 1 << 20 kilobytes is one gigabyte.
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    EXPECT_LT(usage.ru_maxrss, 1 << 20) << "Kilobytes: some input made it allocate a lot";
}

std::string smallPicture() {
    const files::Path file = files::makeTemporary();
    create<Bitmap>(64, 64, 0xFF8000)->save(file);
    const std::string bytes = files::read(file);
    std::filesystem::remove(file);
    return bytes;
}

/// The files that the packer made for the pack "fonts", by their endings.
std::string packedFile(const std::string& ending) {
    for (const files::Path& file : files::list(PACKED_CONTENT "/application/assets")) {
        if (!file.filename().string().starts_with("fonts-mdpi"))
            continue;
        std::ifstream archive(file, std::ios::binary);
        // The first match in the order of the files and their entries wins.
        for (const ZipEntry& entry : listZip(archive))
            if (entry.name.ends_with(ending))
                return readZip(archive, entry);
    }
    throw std::runtime_error("There is no file " + ending);
}

} // namespace

TEST(FuzzTest, ZipReader) {
    // A long repetitive entry, a short one and an empty one. Both steps below work on the damaged
    // bytes: listing the entries, and then reading each by what the list says about it.
    const std::string archive = packer::zip({{"a.xml", std::string(2000, 'a')}, {"b.png", "pixels"}, {"c.pb", ""}});
    fuzz({archive}, [](const std::string& bytes) {
        std::istringstream stream(bytes);
        for (const ZipEntry& entry : listZip(stream))
            readZip(stream, entry);
    });
}

TEST(FuzzTest, Atlas) {
    const auto pack = create<fake::AssetPack>("ui");
    // The picture stays whole and just the atlas is damaged. Both regions lie well inside its 64
    // by 64 pixels, the second ending at 29 and 14, so it takes damage to point outside.
    pack->add<BitmapAsset>("sheet", smallPicture());
    const std::string atlas = "<TextureAtlas imagePath='sheet.png'>"
                              "<SubTexture name='a' x='0' y='0' width='20' height='10'/>"
                              "<SubTexture name='b' x='20' y='5' width='9' height='9' frameX='-1' frameY='-2' "
                              "frameWidth='12' frameHeight='13'/></TextureAtlas>";
    fuzz({atlas}, [&](const std::string& bytes) {
        const auto asset = create<fake::Filled<TextureAsset>>("atlas", bytes);
        asset->setPack(pack);
        // Asking for each texture puts the damaged coordinates to use.
        for (const std::string& name : asset->textureNames())
            asset->texture(name, "id", {0, 0, 5, 5});
    });
}

TEST(FuzzTest, Font) {
    const auto pack = create<fake::AssetPack>("fonts");
    pack->add<BitmapAsset>("font_bitmap", smallPicture());
    // A real font from the packer and a tiny one. In the tiny one the damage hits a measure more
    // often, and of the text below it has just the "A", whose id is 65.
    fuzz({packedFile(".fnt"),
          "<font><info face='a' size='20'/><common lineHeight='25'/><chars><char id='65' x='1' y='1' "
          "width='9' height='9' xoffset='0' yoffset='2' xadvance='10'/></chars></font>"},
         [&](const std::string& bytes) {
             const auto asset = create<fake::Filled<BitmapFontAsset>>("font", bytes);
             asset->setPack(pack);
             const auto font = asset->bitmapFont();
             // Drawing is what uses the measures of the letters, here with a line break and with
             // scaling off and on.
             Painter::record([&](Painter& painter, const DrawState& state) {
                 for (const bool isAutoScaled : {false, true})
                     font->draw("A text with\nsome words", 40, 30, {.isAutoScaled = isAutoScaled}, painter, state);
             });
         });
}

TEST(FuzzTest, WebPage) {
    // The page has things that mislead a simple reader: a closing tag inside a script, a ">"
    // inside an attribute, and list items and cells that are never closed. The second input is
    // nothing but openings.
    fuzz({"<!DOCTYPE html><title>A &amp; B</title><script>if (a < b) c('</p>')</script><!-- a --><h1 id='a>b'>\u00dcber"
          "</h1><ul><li><p>1&nbsp;&#8364;<br><br>&#x20AC;</ul><table><tr><td>a<td>b</table>",
          std::string(2000, '<') + std::string(2000, '&')},
         [](const std::string& bytes) {
             std::size_t size = 0;
             for (const auto& block : WebPage::read(bytes).blocks)
                 size += block.text.size();
             // Decoding can only shorten: "&#8364;" takes 7 bytes and its character 3 in UTF-8.
             // More text than input would mean that something was repeated.
             EXPECT_LE(size, bytes.size());
         });
}

/// From the file to the loaded assets, as the game does it.
class PackFuzzTest : public AssetFixture {};

TEST_F(PackFuzzTest, EveryPackLoadsOrFails) {
    const std::string archive =
        packer::zip({{"atlas.xatlas", "<a imagePath='sheet.png'><SubTexture name='a' width='9'/></a>"},
                     {"sheet.png", smallPicture()},
                     {"sound.wav", fake::soundFile({{0.1f, 0.1f}, {0.2f, 0.2f}})},
                     {"font.fnt", "<font/>"},
                     {"text.xml", "<a><b c='d'/></a>"}});
    fuzz({archive}, [&](const std::string& bytes) {
        // The stream is a temporary, so the file is written and closed before the pack opens it.
        // Each round overwrites the same file.
        std::ofstream(application / "pack-all.pak", std::ios::binary) << bytes;
        const auto pack = create<FileAssetPack>(application / "pack-all.pak", FileAssetPack::Origin::application);
        // Refusing the archive as a whole is a valid end of the round.
        if (!pack->parsePackage())
            return;
        bool hasEnded = false;
        pack->loadingSuccessSignal.add([&] { hasEnded = true; });
        pack->loadingFailureSignal.add([&] { hasEnded = true; });
        pack->retain();
        pack->loadPackage();
        // A damaged asset may make the pack fail, but one of the two signals has to come. A pack
        // that stays silent would leave the game waiting.
        ASSERT_TRUE(loop.runUntil([&] { return hasEnded; }, 1000));
        pack->release();
    });
}
