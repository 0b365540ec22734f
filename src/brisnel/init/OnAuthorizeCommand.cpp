/*
 * Ties the sending of saves and analytics to a pause of the game, and the session check to its
 * return.
 */
#include "brisnel/init/OnAuthorizeCommand.h"

#include "brisnel/common/analytics/FlushAnalyticsCommand.h"
#include "brisnel/common/auth/CheckSessionCommand.h"
#include "brisnel/save/FlushSaveCommand.h"
#include "platform/context/CommandMap.h"
#include "sorbel/game/GameEvents.h"

namespace brisnel {

// Runs for each SessionGiven, not just the first, so whatever is added here must bear being
// repeated.
void OnAuthorizeCommand::execute(const SessionGiven&) {
    // Mapping a second time changes nothing.
    commandMap().map<FlushSaveCommand, GamePaused>();
    commandMap().map<FlushAnalyticsCommand, GamePaused>();
    commandMap().map<CheckSessionCommand, GameResumed>();
}

} // namespace brisnel
