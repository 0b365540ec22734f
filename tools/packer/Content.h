#pragma once

#include "packer/Layout.h"
#include "packer/Tables.h"

#include <functional>
#include <memory>

namespace packer {

/// A file that the game loads, before it is made.
struct Product {
    std::string name;
    std::function<std::string()> make;
    /// Everything that the bytes depend on, when making them takes long; then they are made once and kept.
    std::string recipe;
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
    Layout& layout() const;

    /// Whether its files differ from one tier of devices to the other, since they hold images.
    bool isTiered() const;
    std::vector<Product> products(double scale) const;

private:
    const Content& _content;
    std::filesystem::path _folder;
    std::string _name;
    std::map<std::string, Sources> _sources;
    mutable std::optional<std::vector<Picture>> _pictures;
    mutable std::unique_ptr<Layout> _layout;
};

/// What is installed with the game, and what the game is served. Other folders of the sources hold what these share.
constexpr const char* application = "application";
constexpr const char* downloads = "downloads";

/// All sources of the content.
class Content {
public:
    explicit Content(const std::filesystem::path& folder);

    const std::filesystem::path& folder() const { return _folder; }
    const std::map<std::string, std::unique_ptr<Pack>>& packs() const { return _packs; }
    /// The sources outside packs.
    const Sources& looseSources() const { return _looseSources; }

private:
    void collect(const std::filesystem::path& folder);

    std::filesystem::path _folder;
    std::map<std::string, std::unique_ptr<Pack>> _packs;
    Sources _looseSources;
};

/// What a source outside the packs becomes.
Product looseProduct(const std::filesystem::path& source);

} // namespace packer
