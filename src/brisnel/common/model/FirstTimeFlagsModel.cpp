/*
 * Replaces the seen flags as a whole and looks them up by number.
 */
#include "brisnel/common/model/FirstTimeFlagsModel.h"

namespace brisnel {

void FirstTimeFlagsModel::setFlags(const std::vector<proto::FirstTimeFlag>& flags) {
    _seen.clear();
    for (const proto::FirstTimeFlag& flag : flags)
        setSeenFlag(flag.ftEnum, flag.hasSeen);
}

bool FirstTimeFlagsModel::hasSeen(std::uint32_t id) const {
    const auto flag = _seen.find(id);
    // An event without a flag is unseen, but UNSET is seen whatever the flags say.
    return id == FirstTimeConfigModel::UNSET || (flag != _seen.end() && flag->second);
}

} // namespace brisnel
