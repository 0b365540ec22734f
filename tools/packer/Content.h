#pragma once

#include "packer/Layout.h"
#include "packer/Tables.h"
#include "packer/Zip.h"

#include <functional>
#include <memory>

namespace packer {

/// A file that the game loads, or several that are made together, before they are made.
struct Product {
    /// Of the first file.
    std::string name;
    std::function<std::vector<ZipEntry>()> make;
    /// Everything that the files depend on, when making them takes long; then they are made once and kept.
    std::string recipe;
    bool isSound = false;
};

class Content;

/// A folder "NAME.pak" of the sources, which becomes the pack NAME.
class Pack {
public:
    Pack(const Content& content, std::filesystem::path folder);

    const std::filesystem::path& folder() const { return _folder; }
    const std::string& name() const { return _name; }
    const Content& content() const { return _content; }

    /// The files of one kind, by the end of their names, such as ".svg"; sorted.
    const Sources& sources(const std::string& kind) const;
    const std::vector<Picture>& pictures() const;
    /// Those that its layouts have made of them.
    const std::vector<Picture>& madePictures() const;
    Layout& layout() const;
    const Definitions& texts() const;
    /// The sounds, sets and variations that it tells how to play.
    const Definitions& sounds() const;
    /// The names of its sound files.
    std::set<std::string> soundFiles() const;

    /// Whether its files differ from one tier of devices to the other, since they hold images.
    bool isTiered() const;
    std::vector<Product> products(double scale) const;

private:
    const Content& _content;
    std::filesystem::path _folder;
    std::string _name;
    std::map<std::string, Sources> _sources;
    mutable std::optional<std::vector<Picture>> _pictures;
    mutable std::optional<std::vector<Picture>> _madePictures;
    mutable std::unique_ptr<Layout> _layout;
    mutable std::optional<Definitions> _texts;
    mutable std::optional<Definitions> _sounds;
};

/// What is installed with the game, and what the game is served. Other folders of the sources hold what these share.
constexpr const char* application = "application";
constexpr const char* downloads = "downloads";

/// The packs whose texts and sounds all others can use. The game knows them from its start.
constexpr const char* commonTexts = "localization";
constexpr const char* commonSounds = "configAudio";

/// All sources of the content.
class Content {
public:
    explicit Content(const std::filesystem::path& folder);

    const std::filesystem::path& folder() const { return _folder; }
    const std::map<std::string, std::unique_ptr<Pack>>& packs() const { return _packs; }
    /// None when there is no such pack.
    const Pack* pack(const std::string& name) const;
    /// What the layouts of some pack declare; none when none does.
    const Component* component(const std::string& name) const;
    /// Whether every pack can show the text.
    bool hasCommonText(const std::string& id) const;
    /// What "code.names" lists, by its kind, such as "class".
    const std::map<std::string, std::set<std::string>>& definedByCode() const { return _definedByCode; }
    bool isDefinedByCode(const std::string& kind, const std::string& name) const;
    /// The sources outside packs.
    const Sources& looseSources() const { return _looseSources; }
    Sources looseSources(const std::string& kind) const;
    /// Their texts, which the game has before any pack.
    const Definitions& looseTexts() const { return _looseTexts; }
    /// The languages that the game can choose, or just those for devices in one, such as "ja".
    std::set<std::string> languages(const std::string& ofDevice = "") const;
    const Alphabets& alphabets() const;

private:
    void collect(const std::filesystem::path& folder);

    std::filesystem::path _folder;
    std::map<std::string, std::unique_ptr<Pack>> _packs;
    Sources _looseSources;
    Definitions _looseTexts;
    std::map<std::string, std::set<std::string>> _definedByCode;
    mutable std::optional<Alphabets> _alphabets;
};

/// What a source outside the packs becomes: each is a file.
std::vector<Product> looseProducts(const Content& content, const std::filesystem::path& source);

} // namespace packer
