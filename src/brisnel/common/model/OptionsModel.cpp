/*
 * Keeps the options of the current account in one file, and those of other accounts beside it
 * under names made from their ids. Switching accounts swaps these files, while the volume stays
 * with the device.
 */
#include "brisnel/common/model/OptionsModel.h"

#include "platform/core/Log.h"
#include "platform/files/OwnFiles.h"
#include "platform/http/HttpRequest.h"

namespace brisnel {

void OptionsModel::initWithConfig(proto::OptionsConfig config) {
    // Asked before the merge, after which the volume may come from the loaded options. Fields
    // already set here win over loaded ones.
    const bool isVolumeSet = _config.volume.has();
    const auto keep = [](auto, auto& loaded, const auto& set) {
        if (set.has())
            loaded = set;
    };
    proto::forEachField(keep, config, _config);
    _config = std::move(config);
    _isLoaded = true;
    // Whoever plays next, the device is as loud as it was.
    if (isVolumeSet)
        saveConfig();
}

bool OptionsModel::loadConfig(const std::string& account) {
    if (!_isLoaded)
        read();
    // Nobody knows whose the unread ones are, so they stay where they are.
    if (account.empty() || *_config.account == account || _areSavedUnread)
        return _isLoaded;
    // From "A" to "B", A's file is set aside and B's, if any, takes its place. Options without an
    // account skip this and pass to the new one.
    if (_isLoaded && _config.account.has()) {
        saveConfig();
        if (exists(_configFile))
            files::move(_configFile, fileOf(_config.account), files::Existing::replace);
        _config = {.volume = _config.volume};
        _isLoaded = false;
    }
    if (!_isLoaded && exists(fileOf(account))) {
        files::move(fileOf(account), _configFile, files::Existing::replace);
        read();
    }
    // Set even when nothing is loaded, so that a later initWithConfig keeps this account.
    _config.account = account;
    saveConfig();
    return _isLoaded;
}

void OptionsModel::read() {
    const auto decode = [](const std::string& bytes) {
        return std::optional(proto::read<proto::OptionsConfig>(bytes));
    };
    try {
        if (auto saved = files::readUndamaged(_configFile, decode))
            initWithConfig(std::move(*saved));
        _areSavedUnread = false;
    } catch (const std::filesystem::filesystem_error& error) {
        logWarn("The saved options can't be read, and stay for the next run: {}", error.what());
        _areSavedUnread = true;
    }
}

/// The account's id comes from outside, and must not lead to another folder.
files::Path OptionsModel::fileOf(const std::string& account) const {
    return _configFile.string() + '-' + percentEncoded(account);
}

void OptionsModel::saveConfig() const {
    // Writing earlier could overwrite saved options that haven't been read.
    if (_isLoaded && !_areSavedUnread)
        files::writeIfPossible(_configFile, proto::write(_config));
}

double OptionsModel::volume() const {
    const float volume = _config.volume;
    // Unset, out of range or NaN gives full volume; 0 stays silent.
    return _config.volume.has() && volume >= 0 && volume <= 1 ? volume : 1;
}

} // namespace brisnel
