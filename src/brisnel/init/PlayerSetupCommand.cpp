/*
 * Makes the models that later steps look up available as shared objects. BasePlayerModel and
 * PlayerStatsModel, for instance, are the ones that PlayerLoader fills.
 */
#include "brisnel/common/Features.h"
#include "brisnel/common/PlayerAdmission.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/common/model/QuestsConditionsModel.h"

namespace brisnel {

void PlayerSetupCommand::execute() {
    share<BrisnelConfigModel>();
    share<FirstTimeConfigModel>();
    share<BasePlayerModel>();
    share<PlayerStatsModel>();
    share<QuestsConditionsModel>();
    share<PlayerAdmission>();
}

} // namespace brisnel
