/*
 * Gives failed asset lookups a type of their own, so that a handler can tell them from other
 * errors, and words the message for an asset missing from its pack.
 */
#pragma once

#include "platform/runtime/Error.h"

#include <fmt/format.h>

namespace sorbel {

/// An asset was asked for that isn't there.
class AssetError : public Error {
public:
    explicit AssetError(const std::string& message) : Error(message, 0, "AssetError") {}

    static AssetError notInPack(std::string_view assetName, std::string_view packName) {
        return AssetError(
            fmt::format("Asset {} is not available in package :{}. Please check that the package is up to "
                        "date or downloaded",
                        assetName, packName));
    }
};

} // namespace sorbel
