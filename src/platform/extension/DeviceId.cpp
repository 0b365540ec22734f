#include "platform/extension/DeviceId.h"

#include "platform/core/Digest.h"
#include "platform/files/Files.h"

#include <random>

namespace platform {
namespace {

std::string ownId() {
    const files::Path file = files::storageDirectory() / "device-id";
    if (!exists(file)) {
        std::random_device chance;
        std::string id;
        for (int word = 0; word < 8; ++word)
            id += std::to_string(chance());
        files::write(file, id);
    }
    return files::read(file);
}

} // namespace

DeviceId::DeviceId() {
    add("getSaltedId", 1, [](std::span<const Value> arguments) { return sha256(ownId() + arguments[0].text()); });
    add("getIdentifierForVendor", 0, [](auto) { return sha256(ownId()); });
}

} // namespace platform
