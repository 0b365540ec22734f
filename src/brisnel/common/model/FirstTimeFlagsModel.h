#pragma once

#include "brisnel/common/model/FirstTimeConfigModel.h"
#include "platform/core/Find.h"
#include "proto/PlayerStats.h"

namespace brisnel {

/// Which first-time events the player has seen.
class FirstTimeFlagsModel : public Described<FirstTimeFlagsModel, Object> {
public:
    /// Without a configuration every event counts as seen.
    explicit FirstTimeFlagsModel(std::shared_ptr<FirstTimeConfigModel> config) : _config(std::move(config)) {}

    void setFlags(const std::vector<proto::FirstTimeFlag>& flags) {
        _seen.clear();
        for (const proto::FirstTimeFlag& flag : flags)
            setSeenFlag(flag.ftEnum, flag.hasSeen);
    }
    /// In memory only: whoever shows the event reports it to the server.
    void setSeenFlag(std::uint32_t id, bool seen = true) { _seen[id] = seen; }

    bool hasSeen(std::uint32_t id) const { return id == FirstTimeConfigModel::UNSET || valueIn(_seen, id); }
    /// By the event's key. One that the configuration doesn't know counts as seen.
    bool hasSeenById(std::string_view type) const { return !_config || hasSeen(_config->getConfigMapping(type)); }

private:
    std::shared_ptr<FirstTimeConfigModel> _config;
    std::unordered_map<std::uint32_t, bool> _seen;
};

} // namespace brisnel
