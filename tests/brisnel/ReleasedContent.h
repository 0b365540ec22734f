#pragma once

#include "platform/files/Files.h"
#include "proto/BrisnelConfig.h"
#include "server/Release.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>
#include <zlib.h>

namespace brisnel {

/// The sample content for a server, which is released anew while people play: all that they download changes a little,
/// and what is said here can be quite different.
class ReleasedContent {
    const platform::files::Path _packedFolder = PACKED_CONTENT "/downloads";
    const server::Release _packed = server::readRelease(_packedFolder);
    const platform::files::Path _folder;

public:
    /// Goes on with what is released there, if anything is.
    explicit ReleasedContent(platform::files::Path folder) : _folder(std::move(folder)) {
        restore();
        if (!exists(_folder / "release.json"))
            release();
    }

    const platform::files::Path& folder() const { return _folder; }

    proto::BrisnelConfig catalogue;
    proto::StoreConfig store;
    proto::TournamentsConfig tournaments;

    /// Has the next release say what is packed.
    void restore() {
        catalogue = _packed.catalogue;
        store = _packed.store;
        tournaments = proto::read<proto::TournamentsConfig>(_packed.files.at("tournaments").bytes);
    }

    void release() {
        nlohmann::json index = nlohmann::json::parse(_packed.index);
        for (nlohmann::json& group : index["DlcIndex"])
            for (nlohmann::json& listed : group["Package"]["assetPacks"]) {
                nlohmann::json& source = listed["assetPack"]["src"];
                const std::string packed = source;
                // A game that was just installed has the first ones.
                if (_number > 0)
                    source = named(packed, _number);
                create_directories((_folder / source).parent_path());
                // Whoever made them may have been killed before the index was written.
                if (!exists(_folder / source))
                    create_symlink(_packedFolder / packed, _folder / source);
            }
        for (auto& [name, entry] : index["configuration-index"].items()) {
            const std::string bytes = bytesOf(name);
            const auto checksum = crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
            entry["cdn-url"] = named(entry["cdn-url"], checksum);
            platform::files::write(_folder / entry["cdn-url"], bytes);
        }
        platform::files::write(_folder / "release.json", index.dump());
        ++_number;
    }

private:
    static std::string named(const std::string& packed, unsigned long revision) {
        return fmt::format("{}-r{}{}", packed.substr(0, packed.rfind("-r")), revision,
                           packed.substr(packed.rfind('.')));
    }

    std::string bytesOf(const std::string& name) const {
        const server::Release::File& packed = _packed.files.at(name);
        if (packed.path.extension() != ".pb")
            return packed.bytes;
        // A field that nobody knows.
        constexpr const char* news = "\xFA\x3F\x01";
        const std::string bytes = name == "brisnel_config"    ? proto::write(catalogue)
                                  : name == "store_catalogue" ? proto::write(store)
                                  : name == "tournaments"     ? proto::write(tournaments)
                                                              : packed.bytes;
        return bytes + news + static_cast<char>(_number);
    }

    int _number = 0;
};

} // namespace brisnel
