/*
 * Exercises files, the key store, shared objects and XML in a temporary storage folder that each
 * fixture gets anew. Much of it is about failure: a file that can't be read for now is reported as
 * Unreadable and stays where it is, while one that is damaged, or unreadable for long, is set
 * aside under another name so that its owner can start afresh. Refusals, BadSectors and a stepped
 * clock produce such failures on demand. The folders that the files functions use are set for the
 * whole process, so tests that change the application folder put it back.
 */
#include "Refusals.h"
#include "platform/TemporaryStorage.h"
#include "platform/files/KeyStore.h"
#include "platform/files/OwnFiles.h"
#include "platform/files/SharedObject.h"
#include "platform/files/Xml.h"
#include "platform/runtime/Loop.h"

#include <gtest/gtest.h>
#include <unistd.h>

using namespace platform;

namespace {

class FilesTest : public testing::Test {
protected:
    // Callers compare these with a list in a fixed order, so the order of files::list() matters
    // too.
    std::vector<std::string> names(const files::Path& directory) const {
        std::vector<std::string> all;
        for (const files::Path& entry : files::list(directory))
            all.push_back(entry.filename());
        return all;
    }

    // KeyStore and SharedObject are given no path and still put their files here, so it has to
    // exist before either is used.
    TemporaryStorage storage;
};

using KeyStoreTest = FilesTest;
using SharedObjectTest = FilesTest;

// The octal digits cover every permission of the group and of others.
constexpr mode_t othersMayNot = 0077;

} // namespace

TEST_F(FilesTest, WritesAWholeFileOrNone) {
    const files::Path file = storage / "a/b/text";
    // The length is given because the text would otherwise end at the zero byte.
    const std::string bytes("one\0two", 7);
    files::write(file, bytes);
    EXPECT_EQ(files::read(file), bytes);
    files::write(file, "");
    EXPECT_EQ(files::read(file), "");

    // A folder in the file's place can't be replaced, and nothing is left lying about.
    create_directories(storage / "taken/inside");
    EXPECT_THROW(files::write(storage / "taken", "x"), std::exception);
    EXPECT_THROW(files::read(storage / "missing"), std::exception);
    EXPECT_EQ(names(storage.directory()), (std::vector<std::string>{"a", "taken"}));
    EXPECT_TRUE(files::list(storage / "missing").empty());
}

TEST_F(FilesTest, TellsWhatCannotBeReadFromWhatIsDamagedOrAbsent) {
    using Call = Refusals::Call;
    const files::Path file = storage / "number";
    files::write(file, "12");
    const auto read = [&] {
        return files::readUndamaged(file, [](const std::string& text) { return std::stoi(text); });
    };
    {
        const Refusals once(Call::openFile, 1, "number");
        // A single refusal isn't even noticed by the caller, as the file is opened again within
        // the same call.
        EXPECT_EQ(read(), 12);
        EXPECT_EQ(once.count(), 1);
    }
    {
        const Refusals always(Call::openFile, Refusals::all, "number");
        EXPECT_THROW(read(), files::Unreadable);
        EXPECT_THROW(files::readParts(file, [](std::istream&) {}), files::Unreadable);
    }
    // The refusals before must not have set the file aside, or this would give 0.
    EXPECT_EQ(read(), 12);
    // Here the system lets it be opened, and no more.
    EXPECT_THROW(files::readParts("/proc/self/mem", [](std::istream& stream) { stream.get(); }), files::Unreadable);

    files::write(file, "no number");
    // std::stoi throws here, which counts as damage: the file is renamed and the result is a
    // default value. The next read finds no file and gives the same.
    EXPECT_EQ(read(), 0);
    EXPECT_EQ(names(storage.directory()), (std::vector<std::string>{"number.damaged"}));
    EXPECT_EQ(read(), 0);
    // Unreadable would invite the caller to try later, so an absent file must throw something
    // else. Its handler stands first, since the general one would catch both.
    try {
        files::read(file);
        ADD_FAILURE() << "There is no such file";
    } catch (const files::Unreadable&) {
        ADD_FAILURE() << "It isn't there to be read later";
    } catch (const std::exception&) {
    }
}

TEST_F(FilesTest, SetsAsideWhatCannotBeReadForLong) {
    SteppedClock clock;
    const Clock::Replacement replacement(clock);
    const files::Path file = storage / "number";
    files::write(file, "12");
    const auto read = [&] {
        return files::readUndamaged(file, [](const std::string& text) { return std::stoi(text); });
    };
    const BadSectors badSectors({file});
    constexpr int hour = 3'600'000;
    // The reads come at 0, 5, 3605 and 3614 s. The long gap begins a new series at 3605, and the
    // last read is 9 s into it. One second later the refusals have lasted 10 s, and the file is
    // set aside.
    for (const int pauseMs : {0, 5000, hour, 9000}) {
        clock.advance(pauseMs);
        EXPECT_THROW(read(), files::Unreadable) << "Two refusals an hour apart aren't one that lasts";
    }
    clock.advance(1000);
    EXPECT_EQ(read(), 0);
    EXPECT_EQ(names(storage.directory()), (std::vector<std::string>{"number.damaged"}));
    files::write(file, "13");
    EXPECT_EQ(read(), 13);
}

TEST_F(FilesTest, AddsToTheEndOfAFile) {
    // Appending doesn't create a file that isn't there.
    EXPECT_THROW(files::append(storage / "text", "x"), std::exception);
    files::write(storage / "text", "one ", files::Durable::soon);
    files::append(storage / "text", "two");
    EXPECT_EQ(files::read(storage / "text"), "one two");
}

TEST_F(FilesTest, MovesWithAndWithoutReplacing) {
    files::write(storage / "new", "new");
    files::write(storage / "old", "old");
    // With keep, a file in the way is an error and stays as it was. Further down, the same option
    // works as the target is free, and the missing folder is created.
    EXPECT_THROW(files::move(storage / "new", storage / "old", files::Existing::keep), std::exception);
    EXPECT_EQ(files::read(storage / "old"), "old");
    files::move(storage / "new", storage / "old", files::Existing::replace);
    EXPECT_EQ(files::read(storage / "old"), "new");
    files::move(storage / "old", storage / "deep/er", files::Existing::keep);
    EXPECT_EQ(names(storage.directory()), (std::vector<std::string>{"deep"}));
}

TEST_F(FilesTest, MovesToAnotherDisk) {
    const files::Path elsewhere = "/dev/shm";
    // /dev/shm is held in memory and is normally a file system of its own. A rename can't cross
    // from one to another, so the move has to copy the file and then delete the first.
    if (access(elsewhere.c_str(), W_OK) != 0)
        GTEST_SKIP() << "There is no other disk";
    const files::Path file = files::makeTemporary(elsewhere);
    files::write(file, "far");
    files::move(file, storage / "near", files::Existing::keep);
    EXPECT_EQ(files::read(storage / "near"), "far");
    // remove() returns false as the move left nothing behind.
    EXPECT_FALSE(files::remove(file));
}

TEST_F(FilesTest, FindsOnlyTheApplicationsOwnFilesByAddress) {
    const files::Path former = files::applicationDirectory();
    const files::Path application = storage / "application";
    files::write(application / "config/x.xml", "<x/>");
    files::setApplicationDirectory(application);
    EXPECT_EQ(files::applicationFile("app:/config/x.xml"), application / "config/x.xml");
    // Doubled slashes and dots are resolved before the lookup. A path that climbs out of the
    // folder gives nothing, even if it goes down first.
    EXPECT_EQ(files::applicationFile("app://config//./x.xml"), application / "config/x.xml");
    EXPECT_EQ(files::addressOf(application / "config/x.xml"), "app:/config/x.xml");
    EXPECT_EQ(files::addressOf(storage / "y"), "file://" + (storage / "y").string());
    for (const char* address : {"app:/../y", "app:/a/../../y", "/etc/passwd", "https://x/y"})
        EXPECT_EQ(files::applicationFile(address), std::nullopt) << address;
    files::setApplicationDirectory(former);
}

TEST_F(FilesTest, OnlyReadsTheApplicationsFolder) {
    const files::Path former = files::applicationDirectory();
    const files::Path file = storage / "application/x";
    files::write(file, "x");
    // The file is written before this line, since the folder can't be written to once it is the
    // application's. The storage folder is then moved beside it, as until now it enclosed it.
    files::setApplicationDirectory(storage / "application");
    files::setStorageDirectory(storage / "storage");
    EXPECT_THROW(files::write(file, "y"), std::exception);
    EXPECT_THROW(files::remove(file), std::exception);
    // A move also deletes its source, so it is refused as well.
    EXPECT_THROW(files::move(file, storage / "storage/x", files::Existing::keep), std::exception);
    EXPECT_EQ(files::read(file), "x");
    files::setApplicationDirectory(former);
}

TEST_F(FilesTest, ReadsAndWritesBesideTheLoop) {
    SteppedClock clock;
    const Clock::Replacement replacement(clock);
    Loop loop(&clock);
    std::string heard;
    files::writeLater(storage / "x", "bytes", [&](bool isWritten) {
        heard += isWritten ? "written " : "failed ";
        files::readLater(storage / "x", [&](const std::optional<std::string>& bytes) { heard += *bytes + " "; });
        files::readLater(storage / "y",
                         [&](const std::optional<std::string>& bytes) { heard += bytes ? "?" : "none "; });
    });
    // Nothing is reported inside the call itself; the callbacks come from the loop.
    EXPECT_EQ(heard, "");
    const double start = clock.sinceStart();
    // "written ", "bytes " and "none " have 8, 6 and 5 characters. The two reads may end in either
    // order, and so both are accepted.
    EXPECT_TRUE(loop.runUntil([&] { return heard.size() == 19; }, 100));
    EXPECT_LT(clock.sinceStart() - start, 50);
    EXPECT_TRUE(heard == "written bytes none " || heard == "written none bytes ") << heard;
}

TEST_F(KeyStoreTest, KeepsSecretsThatNobodyElseReads) {
    // Each line makes a new KeyStore, so what one keeps reaches the next through the file alone.
    KeyStore().set("token", "s3cret");
    KeyStore().set("empty", "");
    KeyStore().set("gone", "x");
    KeyStore().remove("gone");
    EXPECT_EQ(KeyStore().get("token"), "s3cret");
    // An empty secret is still there, unlike one that was removed.
    EXPECT_EQ(KeyStore().get("empty"), "");
    EXPECT_EQ(KeyStore().get("gone"), std::nullopt);
    for (const files::Path& file : files::list(storage.directory())) {
        EXPECT_EQ(files::read(file).find("s3cret"), std::string::npos) << file;
        EXPECT_EQ(static_cast<mode_t>(status(file).permissions()) & othersMayNot, 0u) << file;
    }
    KeyStore().clear();
    EXPECT_EQ(KeyStore().get("token"), std::nullopt);
}

TEST_F(KeyStoreTest, StartsAnewWhenItIsDamaged) {
    KeyStore().set("token", "secret");
    std::string bytes = files::read(storage / "keystore.bin");
    // One changed bit is enough for the whole store to count as damaged. Its bytes are kept under
    // another name, and a new store takes its place.
    bytes.back() ^= 1;
    files::write(storage / "keystore.bin", bytes);
    EXPECT_EQ(KeyStore().get("token"), std::nullopt);
    KeyStore().set("token", "new");
    EXPECT_EQ(KeyStore().get("token"), "new");
    EXPECT_EQ(files::read(storage / "keystore.damaged"), bytes);
}

TEST_F(SharedObjectTest, KeepsTextsFromRunToRun) {
    SharedObject first("Saved");
    // Quotes, a line break and a letter beyond ASCII all have to survive being written as JSON.
    first.values["devices"] = "<a b=\"ü\"/>\n";
    first.flush();
    EXPECT_EQ(SharedObject("Saved").values, first.values);
    // This JSON breaks off in the middle, and the object then starts empty instead of throwing.
    files::write(storage / "shared-objects/Saved.json", "{\"a\": ");
    EXPECT_TRUE(SharedObject("Saved").values.empty());
}

TEST(Xml, ReadsWhatComesFromOutside) {
    const auto document = parseXml("<!DOCTYPE a [<!ENTITY e SYSTEM \"file:///etc/passwd\">]><a>&e;</a>");
    // The entity stays as it is written, so the file that it names isn't read into the document.
    EXPECT_STREQ(document.child_value("a"), "&e;");

    const auto fault = [](const std::string& text) {
        try {
            parseXml(text);
        } catch (const std::exception& error) {
            return std::string(error.what());
        }
        // An empty text means that there was no fault.
        return std::string();
    };
    EXPECT_NE(fault("<a>\n<b>\n</a>").find("line 3"), std::string::npos);
    EXPECT_NE(fault(""), "");
    // This is well-formed but 100,000 levels deep. It has to end in an exception, as code that
    // goes down one call per level could run out of stack.
    std::string deep;
    for (int depth = 0; depth < 100000; ++depth)
        deep += "<a>";
    for (int depth = 0; depth < 100000; ++depth)
        deep += "</a>";
    EXPECT_NE(fault(deep), "");
}
