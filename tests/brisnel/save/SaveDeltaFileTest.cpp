#include "brisnel/save/SaveDeltaFile.h"

#include "brisnel/common/AnalyticsRecorder.h"
#include "platform/FullDisk.h"
#include "platform/TemporaryStorage.h"
#include "proto/SaveChange.h"

#include <gmock/gmock.h>

#include <algorithm>

using namespace brisnel;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

namespace {

using Kind = SaveDeltaFile::Kind;

EncodedChanges changes(int count) {
    EncodedChanges all;
    proto::Change change;
    for (int i = 0; i < count; ++i) {
        change.timestamp = i;
        all.push_back(encode(change));
    }
    return all;
}

bool keep(SaveDeltaFile& file, const EncodedChanges& changes, std::int32_t revision) {
    file.replace({revision, changes});
    return file.store();
}

class SaveDeltaFileTest : public testing::Test {
protected:
    SaveDelta read(Kind kind) { return SaveDeltaFile(kind, storage.directory(), "42").read(*analytics); }
    std::string bytes(const char* name = "serverSaveDeltaBatch42") { return platform::files::read(storage / name); }

    TemporaryStorage storage;
    SaveDeltaFile server{Kind::server, storage.directory(), "42"};
    SaveDeltaFile local{Kind::local, storage.directory(), "42"};
    std::shared_ptr<AnalyticsRecorder> analytics = platform::create<AnalyticsRecorder>();
};

} // namespace

TEST_F(SaveDeltaFileTest, HasTheBytesThatOtherVersionsOfTheGameRead) {
    const EncodedChanges one{encode({})};
    keep(server, one, 7);
    keep(local, one, 8);
    const std::string list = "\x0A\x2B\x51"
                             "com.ombrix.sorbel.save.change.ChangeList\x11revision\x0F"
                             "changes\x04";
    const std::string rest("\x0C\x09\x0A\x02\x08\x00\x01\x00\x02"
                           "42",
                           11);
    EXPECT_EQ(bytes(), std::string("\0\x02"
                                   "42\0\0\0\x07",
                                   8) +
                           list + '\x07' + rest);
    EXPECT_EQ(bytes("localSaveDeltaBatch42"), std::string("\0\x02"
                                                          "42\0\0\0\x08",
                                                          8) +
                                                  list + '\0' + rest);
    EXPECT_EQ(read(Kind::server), (SaveDelta{7, one}));
    EXPECT_EQ(read(Kind::local), (SaveDelta{8, one}));
}

TEST_F(SaveDeltaFileTest, KeepsChangesAsTheyCome) {
    constexpr int most = 520;
    keep(local, {}, 7);
    for (int count = 1; count <= most; ++count) {
        local.add(changes(count).back());
        ASSERT_TRUE(local.store());
        ASSERT_EQ(read(Kind::local), (SaveDelta{7, changes(count)})) << count;
    }
    // One that the end of the game has cut short was never said to be kept.
    const std::string whole = bytes("localSaveDeltaBatch42");
    for (std::size_t cut = 1; cut < changes(most).back().size() + 4; ++cut) {
        platform::files::write(storage / "localSaveDeltaBatch42", whole.substr(0, whole.size() - cut));
        ASSERT_EQ(read(Kind::local), (SaveDelta{7, changes(most - 1)})) << cut;
    }
    // The disk may have made room for one, and then lost its power.
    platform::files::write(storage / "localSaveDeltaBatch42", whole + std::string(100, '\0'));
    ASSERT_EQ(read(Kind::local), (SaveDelta{7, changes(most)}));
    keep(local, changes(most - 1), 8);
    EXPECT_EQ(read(Kind::local), (SaveDelta{8, changes(most - 1)}));
    keep(local, {}, 8);
    EXPECT_THAT(platform::files::list(storage.directory()), IsEmpty());
}

TEST_F(SaveDeltaFileTest, RefusesAFileThatDoesNotFit) {
    keep(server, changes(3), 7);
    const std::string good = bytes();
    const auto replaced = [&](std::size_t place, char letter) {
        std::string changed = good;
        changed[place] = letter;
        return changed;
    };
    struct Case {
        std::string bytes;
        const char* event;
    };
    for (const Case& expected : {Case{replaced(12, 'x'), "error_server_save_file_failed_to_open"},
                                 {replaced(8, '\x01'), "error_server_save_file_failed_to_open"},
                                 {replaced(good.size() - 1, 'x'), "error_server_save_file_corrupt"}}) {
        analytics->names.clear();
        platform::files::write(storage / "serverSaveDeltaBatch42", expected.bytes);
        EXPECT_EQ(read(Kind::server), SaveDelta());
        EXPECT_FALSE(exists(storage / "serverSaveDeltaBatch42"));
        EXPECT_EQ(bytes("serverSaveDeltaBatch42.unreadable"), expected.bytes);
        EXPECT_THAT(analytics->names, ElementsAre(expected.event));
    }
    analytics->names.clear();
    SaveDeltaFile other(Kind::local, storage.directory(), "43");
    keep(other, changes(1), 7);
    platform::files::move(storage / "localSaveDeltaBatch43", storage / "localSaveDeltaBatch42",
                          platform::files::Existing::replace);
    EXPECT_EQ(read(Kind::local), SaveDelta());
    EXPECT_THAT(analytics->names, ElementsAre("error_local_save_file_orxid_mismatch"));
    // One that can't be read is kept, but not in the way of the next.
    for (std::size_t size = 0; size < good.size(); ++size) {
        platform::files::write(storage / "serverSaveDeltaBatch42", good.substr(0, size));
        ASSERT_EQ(read(Kind::server), SaveDelta()) << size;
        ASSERT_FALSE(exists(storage / "serverSaveDeltaBatch42")) << size;
        ASSERT_EQ(bytes("serverSaveDeltaBatch42.unreadable"), good.substr(0, size));
    }
}

/// A player can be without the server for long.
TEST_F(SaveDeltaFileTest, ReadsBackHoweverManyThereAre) {
    const EncodedChanges many = changes(100'001);
    keep(local, many, 7);
    EXPECT_TRUE(read(Kind::local) == SaveDelta(7, many));
}

TEST_F(SaveDeltaFileTest, StaysInItsFolderWhateverTheAccount) {
    SaveDeltaFile file(Kind::local, storage.directory(), "/../../x");
    keep(file, changes(1), 1);
    EXPECT_THAT(platform::files::list(storage.directory()), ElementsAre(storage / "localSaveDeltaBatch%2F..%2F..%2Fx"));
}

TEST_F(SaveDeltaFileTest, KeepsWhatItHasWhenTheDiskIsFull) {
    ASSERT_TRUE(keep(local, changes(600), 7));
    {
        const FullDisk fullDisk(file_size(storage / "localSaveDeltaBatch42") + 5);
        local.add(changes(601).back());
        EXPECT_FALSE(local.store());
        EXPECT_EQ(read(Kind::local).changes, changes(600));
        EXPECT_FALSE(keep(server, changes(700), 7));
        EXPECT_FALSE(exists(storage / "serverSaveDeltaBatch42"));
    }
    local.add(changes(602).back());
    EXPECT_TRUE(local.store());
    EXPECT_EQ(read(Kind::local).changes, changes(602));
}
