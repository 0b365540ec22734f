#include "brisnel/FeatureFixture.h"
#include "brisnel/access/FakeEndpoint.h"
#include "brisnel/common/Features.h"

#include <gmock/gmock.h>

using namespace brisnel;
using AccountSwitchTest = FeatureFixture;

/// Facebook is left for all devices at once. One that is still connected brings the name back, and a sign-in that
/// changes nothing saves nothing, or another device would have to load the player anew.
TEST_F(AccountSwitchTest, WhoHasLeftFacebookElsewhereComesBackWhereItStillOpensTheGame) {
    setUp<LoginSetupCommand>();
    get<LoginModel>().addEndpoint(LoginEndpointType::FACEBOOK,
                                  std::make_shared<FakeEndpoint>("facebook", game->context()->bus()));
    const auto returns = [this] {
        return std::ranges::count_if(saves->changes, [](const proto::Change& change) {
            return change.facebookConnectionChange.has() && change.facebookConnectionChange->isConnected;
        });
    };
    load({.id = "player", .hasLeftFacebook = true});
    EXPECT_EQ(returns(), 0);
    link(LoginEndpointType::FACEBOOK);
    load({.id = "player"});
    EXPECT_EQ(returns(), 0);
    load({.id = "player", .hasLeftFacebook = true});
    EXPECT_EQ(returns(), 1);
    bus().tell(PlayerReady{});
    EXPECT_EQ(returns(), 1);
}
