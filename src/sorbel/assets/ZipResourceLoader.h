#pragma once

#include "platform/files/Files.h"
#include "sorbel/assets/ResourceLoader.h"
#include "sorbel/assets/ZipFile.h"

#include <fstream>

namespace sorbel {

/// Reads an asset from the file of its pack.
class ZipResourceLoader : public Described<ZipResourceLoader, ResourceLoader> {
public:
    ZipResourceLoader(files::Path archive, ZipEntry entry) : _archive(std::move(archive)), _entry(std::move(entry)) {}

    void load() override {
        onCompleted([archive = _archive, entry = _entry] {
            std::ifstream stream(archive, std::ios::binary);
            return readZip(stream, entry);
        });
    }

private:
    files::Path _archive;
    ZipEntry _entry;
};

} // namespace sorbel
