/*
 * Loads a content release from a folder and keeps the newest one that could be read. The index is
 * read first; packs are only compared with their listed length, while the files beside them are
 * held in memory and checked whole. Releases compares the text of the index at a request to notice
 * a new release, and replaces its pointer only after everything was read, so whoever holds the old
 * one can finish with it.
 */
#include "server/Release.h"

#include "proto/ReleasedFile.h"
#include "proto/runtime/Error.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <cstdio>
#include <fstream>

namespace server {

namespace {

namespace fs = std::filesystem;
using nlohmann::json;

std::string readFile(const fs::path& path) {
    std::ifstream stream(path, std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(stream), {});
    // A stream may open a directory without failing, hence the second check.
    if (!stream || !is_regular_file(path))
        throw std::runtime_error(path.string() + " can't be read");
    return bytes;
}

std::string readIndex(const fs::path& folder) {
    return readFile(folder / "release.json");
}

/// Players fetch them later.
void checkPacks(const json& index, const fs::path& folder) {
    for (const json& group : index.value("DlcIndex", json::array()))
        for (const json& listed : group.at("Package").at("assetPacks")) {
            const json& pack = listed.at("assetPack");
            const fs::path path = folder / pack.at("src").get<std::string>();
            if (!is_regular_file(path) || file_size(path) != pack.at("length"))
                throw std::runtime_error(path.string() + " isn't as long as the index says");
        }
}

/// A configuration that the game can't do without.
template <class Config>
Config read(const Release& release, const char* name) {
    const Release::File* const file = release.find(name);
    if (!file)
        throw std::runtime_error(fmt::format("there is no \"{}\"", name));
    try {
        // Parsing knows only the bytes, so the path is added to its error here.
        return proto::read<Config>(file->bytes);
    } catch (const std::exception& problem) {
        throw std::runtime_error(fmt::format("{}: {}", file->path.string(), problem.what()));
    }
}

} // namespace

const Release::File* Release::find(const std::string& name) const {
    const auto found = files.find(name);
    return found == files.end() ? nullptr : &found->second;
}

Release readRelease(const fs::path& folder) {
    // The text is kept exactly as read, because Releases::current() compares it with the file to
    // see whether anything is new.
    Release release{.index = readIndex(folder)};
    const json index = json::parse(release.index);
    checkPacks(index, folder);
    const json configurations = index.value("configuration-index", json::object());
    for (const auto& [name, entry] : configurations.items())
        if (entry.contains("cdn-url")) {
            const fs::path path = folder / entry.at("cdn-url").get<std::string>();
            const auto& file = release.files[name] = {path, readFile(path)};
            if (!proto::isWhole(path, file.bytes))
                throw std::runtime_error(path.string() + " isn't whole");
        }
    // Without this file the release can still be served, with the other members left at their
    // defaults. With it, the four configurations below are required too, and a missing one throws.
    if (!release.find("brisnel_config"))
        return release;
    release.catalogue = read<proto::BrisnelConfig>(release, "brisnel_config");
    release.newPlayer = read<proto::BasePlayer>(release, "new_player");
    release.store = read<proto::StoreConfig>(release, "store_catalogue");
    release.tournaments = TournamentPlan(read<proto::TournamentsConfig>(release, "tournaments"));
    release.pushMessages = read<proto::PushMessagesConfig>(release, "push_messages");
    return release;
}

std::shared_ptr<const Release> Releases::current() {
    const std::lock_guard lock(_mutex);
    // Only a failure sets _nextTry, so the first call tries at once, and as long as reading
    // succeeds, each call looks at the index.
    if (const auto now = std::chrono::steady_clock::now(); now >= _nextTry) {
        try {
            if (!_current || _current->index != readIndex(_folder))
                _current = std::make_shared<Release>(readRelease(_folder));
            _problem.clear();
        } catch (const std::exception& problem) {
            // The same problem is logged once, however often it is met. Success clears it, so that
            // it is logged anew if it returns.
            if (_problem != problem.what())
                std::fprintf(stderr, "brisnel_server: the newest release isn't used. %s\n", problem.what());
            _problem = problem.what();
            _nextTry = now + patience;
        }
    }
    if (!_current)
        throw std::runtime_error("no content is released: " + _problem);
    return _current;
}

} // namespace server
