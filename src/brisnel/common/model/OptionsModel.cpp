#include "brisnel/common/model/OptionsModel.h"

#include "platform/core/Log.h"

namespace brisnel {

void OptionsModel::initWithConfig(proto::OptionsConfig config) {
    const auto keep = [](auto, auto& loaded, const auto& set) {
        if (set.has())
            loaded = set;
    };
    proto::forEachField(keep, config, _config);
    _config = std::move(config);
    _isLoaded = true;
}

bool OptionsModel::loadConfig() {
    if (!exists(_configFile))
        return false;
    try {
        initWithConfig(proto::read<proto::OptionsConfig>(platform::files::read(_configFile)));
        return true;
    } catch (const std::exception& error) {
        platform::logWarn("The saved options can't be read: {}", error.what());
        platform::files::remove(_configFile);
        return false;
    }
}

void OptionsModel::saveConfig() const {
    if (_isLoaded)
        platform::files::write(_configFile, proto::write(_config));
}

double OptionsModel::volume() const {
    const float volume = _config.volume;
    return _config.volume.has() && volume >= 0 && volume <= 1 ? volume : 1;
}

} // namespace brisnel
