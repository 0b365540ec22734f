/*
 * Hands out a function that reads one entry of a pack's archive. load() completes at once without
 * opening the file, so a damaged entry shows only as an exception from that function.
 */
#pragma once

#include "platform/files/Files.h"
#include "sorbel/assets/ResourceLoader.h"
#include "sorbel/assets/ZipFile.h"

namespace sorbel {

/// Reads an asset from the file of its pack.
class ZipResourceLoader : public Described<ZipResourceLoader, ResourceLoader> {
public:
    ZipResourceLoader(files::Path archive, ZipEntry entry) : _archive(std::move(archive)), _entry(std::move(entry)) {}

    void load() override {
        // Captures copies, so the function doesn't depend on the loader still being there.
        onCompleted([archive = _archive, entry = _entry] {
            std::string contents;
            files::readParts(archive, [&](std::istream& stream) { contents = readZip(stream, entry); });
            return contents;
        });
    }

private:
    files::Path _archive;
    ZipEntry _entry;
};

} // namespace sorbel
