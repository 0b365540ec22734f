#include "brisnel/init/PlayerSetupCommand.h"

#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"

namespace brisnel {

void PlayerSetupCommand::execute() {
    share<BrisnelConfigModel>();
    share<FirstTimeConfigModel>();
    share<BasePlayerModel>();
    share<PlayerStatsModel>();
}

} // namespace brisnel
