/*
 * Shares the session and the Graph requests and starts the stories in any case, but adds Facebook
 * as a way to sign in only where the service is supported.
 */
#include "brisnel/common/Features.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/facebook/FacebookPosts.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

void FacebookSetupCommand::execute() {
    share<SpreelFacebookService>();
    share<FacebookGraph>();
    start<FacebookPosts>();
    const auto facebook = injector().get<SpreelFacebookService>();
    if (!facebook->isSupported())
        return;
    injector().get<LoginModel>()->addEndpoint(LoginEndpointType::FACEBOOK, facebook);
    hearViews<InviteFriends>();
    addLayoutWord<UIButton>("FriendsButtonComponent");
}

} // namespace brisnel
