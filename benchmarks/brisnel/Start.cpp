#include "Measure.h"
#include "brisnel/Program.h"
#include "platform/context/Injector.h"
#include "platform/display/Bitmap.h"
#include "platform/files/Files.h"
#include "server/Server.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/assets/SoundAsset.h"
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

/// What the sounds hold that can be heard now, in MB.
double memoryOfSounds() {
    std::size_t bytes = 0;
    for (const sorbel::IAssetPack* pack : Injector::current().get<sorbel::AssetManager>()->loadedPacks())
        for (const auto& asset : pack->assets())
            if (const auto sound = std::dynamic_pointer_cast<sorbel::SoundAsset>(asset))
                bytes +=
                    sound->sound()->isDecoded() ? sound->sound()->frames().size_bytes() : sound->sound()->fileSize();
    return static_cast<double>(bytes) / 1e6;
}

/// A player's phone, with everything downloaded, and the server beside it.
class Phone {
public:
    Phone() {
        files::setApplicationDirectory(PACKED_CONTENT "/application");
        _options.visibility = NativeStage::Visibility::headless;
        _options.isDriven = true;
        _options.dataDirectory = _folder / "data";
        _options.server = fmt::format("http://127.0.0.1:{}/", _server.start());
        start();
    }
    ~Phone() { remove_all(_folder); }

    /// From nothing to the first screen that can be touched.
    void start() {
        brisnel::Program program(_options);
        const auto& views = *Injector::current().get<sorbel::MainViewManager>();
        program.loop().runUntil([&] { return views.currentScreenView() != nullptr; }, 60'000);
        _packs = loadedPacks();
    }

    /// The work from the lobby into a machine. Whatever is to be measured there is called then.
    double enterMachine(const std::function<void()>& onMachine = [] {}) {
        brisnel::Program program(_options);
        const auto screens = Injector::current().get<sorbel::ScreenNavigationContext>();
        const auto isAt = [&](const std::string& screen) {
            return screens->getCurrentScreenKey() == screen && !screens->isChangingScreen();
        };
        program.loop().runUntil([&] { return screens->hasScreen() && isAt(screens->getHome()); }, 60'000);
        const double work = workOf([&] {
            screens->goToScreen({"", "from_lobby_to_base_mode", "s1g1m1"});
            program.loop().runUntil([&] { return isAt("s1g1m1"); }, 60'000);
        });
        onMachine();
        return work;
    }

    /// What of the start no device can do without: to decode the packs, and to have all of it in memory.
    void decode() const {
        std::vector<std::shared_ptr<const void>> decoded;
        for (const files::Path& pack : _packs) {
            std::ifstream file(pack, std::ios::binary);
            for (const sorbel::ZipEntry& entry : sorbel::listZip(file)) {
                const std::string bytes = sorbel::readZip(file, entry);
                if (entry.name.ends_with(".webp"))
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
                for (const auto& file : pack->allFiles())
                    packs.insert(file.path);
        return packs;
    }

    const files::Path _folder = std::filesystem::temp_directory_path() / ("start-" + std::to_string(getpid()));
    server::Server _server{PACKED_CONTENT "/downloads", (create_directories(_folder), _folder / "server.db")};
    brisnel::Options _options;
    std::set<files::Path> _packs;
};

double startWork() {
    Phone phone;
    return bench::median(7, [&] { return workOf([&] { phone.start(); }); });
}

double startAgainstDecoding() {
    Phone phone;
    return bench::median(7, [&] {
        const double start = workOf([&] { phone.start(); });
        return start / workOf([&] { phone.decode(); });
    });
}

/// It grows when a machine also loads what only its bonus games need.
double machineAgainstStart() {
    Phone phone;
    return bench::median(7, [&] {
        const double start = workOf([&] { phone.start(); });
        return phone.enterMachine() / start;
    });
}

/// All that the game holds on a machine.
double machineMemory() {
    Phone phone;
    const double before = bench::memoryHeld();
    double onMachine = 0;
    phone.enterMachine([&] { onMachine = bench::memoryHeld(); });
    return onMachine - before;
}

double machineSounds() {
    Phone phone;
    double sounds = 0;
    phone.enterMachine([&] { sounds = memoryOfSounds(); });
    return sounds;
}

const bool isStartRegistered = bench::add({"start", "s", 1, startWork}) &&
                               bench::add({"start_against_decoding", "x", 2.5, startAgainstDecoding}) &&
                               bench::add({"machine_against_start", "x", 0.6, machineAgainstStart}) &&
                               bench::add({"machine_memory", "MB", 250, machineMemory}) &&
                               bench::add({"machine_sounds", "MB", 15, machineSounds});

} // namespace
