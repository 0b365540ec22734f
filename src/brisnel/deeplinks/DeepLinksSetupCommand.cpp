/*
 * Starts the service that follows links into the game.
 */
#include "brisnel/common/Features.h"
#include "brisnel/deeplinks/DeepLinkService.h"

namespace brisnel {

void DeepLinksSetupCommand::execute() {
    start<DeepLinkService>();
}

} // namespace brisnel
