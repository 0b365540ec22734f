/*
 * Gives each test its own application folder, download folder and local server, all below one
 * temporary storage. A test first writes and serves packs, then calls `start`, which builds the
 * manager from the folders and the index as they are at that moment, and then loads packs while
 * the stepped clock is driven by the loop.
 */
#pragma once

#include "packer/Zip.h"
#include "platform/TemporaryStorage.h"
#include "platform/display/Bitmap.h"
#include "platform/runtime/Loop.h"
#include "server/Server.h"
#include "sorbel/LogRecorder.h"
#include "sorbel/assets/AssetManager.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace sorbel {

/// An asset manager over packs that a test writes: some come with the application, others are on a server.
class AssetFixture : public testing::Test {
protected:
    using Files = std::vector<packer::ZipEntry>;

    AssetFixture() {
        create_directories(application);
        create_directories(served / "packs");
    }

    /// Such as "application/ui-hdpi-r1.pak".
    void writePack(const std::string& file, const Files& contents) {
        platform::files::write(storage / file.c_str(), packer::zip(contents));
    }
    /// Puts a pack on the server, and into its index.
    void servePack(const std::string& file, const Files& contents) {
        const std::string bytes = packer::zip(contents);
        platform::files::write(served / "packs" / file, bytes);
        // The index entry is derived from the file name and the bytes: "slots-hdpi-r4.pak" gives
        // the pack "slots" and the tier "hdpi", with the checksum and size of what is really
        // served.
        const AssetPackFileName name(file);
        const auto size = static_cast<std::uint32_t>(bytes.size());
        index.assetPackGroups.push_back({name.pack, {{packer::checksum(bytes), size, "packs/" + file, name.tier}}});
    }

    /// What a start of the game does.
    void start(DeviceCategory category = {"hdpi", 2}) {
        // May be called again to play a restart: the manager is replaced, while files, index and
        // server stay as they are.
        manager = platform::create<AssetManager>(application, downloads, index, baseUrl(), category);
    }
    std::string baseUrl() const { return fmt::format("http://127.0.0.1:{}/content", port); }

    IAssetPack& pack(const char* name) { return *manager->assetPack(name); }
    /// Asks for a pack, and waits for it.
    bool load(const char* name, double ms = 10'000) {
        // Each call takes another hold on the pack, which a test gives back by `release`. The
        // result is false if the pack has not loaded when the time is up.
        manager->enqueuePack(manager->assetPack(name));
        return loop.runUntil([&] { return pack(name).isLoaded(); }, ms);
    }

    // The picture takes the way through a temporary file because `save` writes to a path, while a
    // pack wants bytes.
    static std::string png(int width, int height, std::uint32_t color = 0xFF8000) {
        const platform::files::Path file = platform::files::makeTemporary();
        platform::create<platform::Bitmap>(width, height, color)->save(file);
        const std::string bytes = platform::files::read(file);
        std::filesystem::remove(file);
        return bytes;
    }

    // The whole line has to match, not a part of it.
    bool hasLogged(const std::string& line) const {
        return std::find(log.lines.begin(), log.lines.end(), line) != log.lines.end();
    }

    // The order of the members matters. The paths are built from the storage, the server from
    // `served`, and the port from the server. The manager comes last, so it is destroyed while the
    // loop, the log and the files still exist.
    TemporaryStorage storage;
    const platform::files::Path application = storage / "application";
    const platform::files::Path downloads = storage / "downloads";
    const platform::files::Path served = storage / "served";
    server::Server server{served};
    int port = server.start();

    platform::SteppedClock clock;
    platform::Clock::Replacement replacement{clock};
    platform::Loop loop{&clock};
    LogRecorder log;
    DlcIndex index;
    std::shared_ptr<AssetManager> manager;
};

} // namespace sorbel
