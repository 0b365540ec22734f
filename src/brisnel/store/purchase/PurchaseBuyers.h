#pragma once

#include "platform/files/Files.h"

#include <map>

namespace brisnel {

/// Remembers on the device who asked its store for a product last. So a payment that the game hears of only in a later
/// run belongs to who has paid, whoever plays by then.
class PurchaseBuyers {
public:
    explicit PurchaseBuyers(const platform::files::Path& directory) : _file(directory / "purchaseBuyers.json") {}

    void remember(const std::string& platformProductId, const std::string& account) const;
    /// The account; empty when that isn't known.
    std::string find(const std::string& platformProductId) const;

private:
    std::map<std::string, std::string> load() const;

    platform::files::Path _file;
};

} // namespace brisnel
