#include "Measure.h"
#include "brisnel/Program.h"
#include "platform/context/Injector.h"
#include "platform/display/Bitmap.h"
#include "platform/files/Files.h"
#include "server/Server.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/assets/ZipFile.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/game/ScreenNavigationContext.h"

#include <fmt/format.h>

#include <algorithm>
#include <ctime>
#include <fstream>
#include <set>

using namespace platform;

namespace {

/// The work of all threads, in seconds: what one core would take.
double workOf(const std::function<void()>& run) {
    const std::clock_t begin = std::clock();
    run();
    return static_cast<double>(std::clock() - begin) / CLOCKS_PER_SEC;
}

/// A player's device, with everything downloaded, and the server beside it.
class Device {
public:
    Device() {
        files::setApplicationDirectory(PACKED_CONTENT "/application");
        _options.visibility = NativeStage::Visibility::headless;
        _options.isDriven = true;
        _options.dataDirectory = _folder / "data";
        _options.server = fmt::format("http://127.0.0.1:{}/", _server.start());
        start();
    }
    ~Device() { remove_all(_folder); }

    /// From nothing to the first screen that can be touched.
    void start() {
        brisnel::Program program(_options);
        const auto& views = *Injector::current().get<sorbel::MainViewManager>();
        program.loop().runUntil([&] { return views.currentScreenView() != nullptr; }, 60'000);
        _packs = loadedPacks();
    }

    /// The work from the lobby into a machine.
    double enterMachine() {
        brisnel::Program program(_options);
        const auto screens = Injector::current().get<sorbel::ScreenNavigationContext>();
        const auto isAt = [&](const std::string& screen) {
            return screens->getCurrentScreenKey() == screen && !screens->isChangingScreen();
        };
        program.loop().runUntil([&] { return screens->hasScreen() && isAt(screens->getHome()); }, 60'000);
        const std::set<files::Path> before = loadedPacks();
        const double work = workOf([&] {
            screens->goToScreen({"", "from_lobby_to_base_mode", "s1g1m1"});
            program.loop().runUntil([&] { return isAt("s1g1m1"); }, 60'000);
        });
        _packs = loadedPacks();
        for (const files::Path& pack : before)
            _packs.erase(pack);
        return work;
    }

    /// What of the last of these no device can do without: to decode the packs, and to have all of it in memory.
    void decode() const {
        std::vector<std::shared_ptr<const void>> decoded;
        for (const files::Path& pack : _packs) {
            std::ifstream file(pack, std::ios::binary);
            for (const sorbel::ZipEntry& entry : sorbel::listZip(file)) {
                const std::string bytes = sorbel::readZip(file, entry);
                if (entry.name.ends_with(".png"))
                    decoded.push_back(Bitmap::decode(bytes));
                else if (entry.name.ends_with(".sound"))
                    decoded.push_back(Sound::decode(std::as_bytes(std::span(bytes))));
            }
        }
    }

private:
    std::set<files::Path> loadedPacks() const {
        std::set<files::Path> packs;
        for (const auto& [name, pack] : Injector::current().get<sorbel::AssetManager>()->assetPacks())
            if (pack->isLoaded())
                packs.insert(fileOf(*pack));
        return packs;
    }
    files::Path fileOf(const sorbel::FileAssetPack& pack) const {
        if (pack.origin() == sorbel::FileAssetPack::Origin::application)
            return files::applicationDirectory() / "assets" / pack.fullName();
        for (const auto& entry : std::filesystem::recursive_directory_iterator(_folder))
            if (entry.path().filename() == pack.fullName())
                return entry.path();
        return {};
    }

    const files::Path _folder = std::filesystem::temp_directory_path() / ("start-" + std::to_string(getpid()));
    server::Server _server{PACKED_CONTENT "/downloads", (create_directories(_folder), _folder / "server.db")};
    brisnel::Options _options;
    std::set<files::Path> _packs;
};

double startWork() {
    Device device;
    return bench::median(7, [&] { return workOf([&] { device.start(); }); });
}

double startAgainstDecoding() {
    Device device;
    return bench::median(7, [&] {
        const double start = workOf([&] { device.start(); });
        return start / workOf([&] { device.decode(); });
    });
}

double machineAgainstDecoding() {
    Device device;
    device.start();
    return bench::median(7, [&] {
        const double entry = device.enterMachine();
        return entry / workOf([&] { device.decode(); });
    });
}

const bool registered = bench::add({"start", "s", 1, startWork}) &&
                        bench::add({"start_against_decoding", "x", 2, startAgainstDecoding}) &&
                        bench::add({"machine_against_decoding", "x", 1.5, machineAgainstDecoding});

} // namespace
