#include "brisnel/common/Features.h"
#include "brisnel/facebook/FacebookPosts.h"
#include "brisnel/facebook/FriendsButton.h"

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
    addLayoutWord<FriendsButton>("FriendsButtonComponent");
}

} // namespace brisnel
