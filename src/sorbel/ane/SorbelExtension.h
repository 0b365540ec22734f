#pragma once

#include "platform/extension/Extension.h"

namespace sorbel {

/// What the device's own code tells of the device. Without it the texts are empty, the numbers −1 and nothing can be
/// opened.
class SorbelExtension : public Described<SorbelExtension, Object> {
public:
    SorbelExtension();

    std::string manufacturer() const { return ask("getManufacturer", "").text(); }
    std::string model() const { return ask("getModel", "").text(); }
    std::string macAddress() const { return ask("getMacAddress", "").text(); }
    std::string imei() const { return ask("getImei", "").text(); }
    std::string meid() const { return ask("getMeid", "").text(); }
    int versionCode() const { return ask("getVersionCode", -1).as<int>(); }
    /// In bytes.
    double getTotalDiskSpace() const { return ask("getTotalDiskSpace", -1).number(); }
    double getTotalFreeDiskSpace() const { return ask("getTotalFreeDiskSpace", -1).number(); }
    /// Whether an application on the device opens that address; on Android, the one of that package.
    bool canOpenURL(const std::string& url, const std::string& androidPackage) const;

private:
    Value ask(std::string_view function, Value fallback) const;

    std::shared_ptr<Extension> _extension;
};

} // namespace sorbel
