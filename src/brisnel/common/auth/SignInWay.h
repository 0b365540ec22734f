#pragma once

#include "brisnel/login/LoginModel.h"
#include "platform/runtime/Error.h"
#include "proto/AccountLink.h"

#include <algorithm>

namespace brisnel {

enum class AuthStates {
    UNAUTH,
    REQUESTING_ANON_AUTH,
    REQUESTING_FACEBOOK_AUTH,
    REQUESTING_GOOGLE_AUTH,
    REQUESTING_AUTHORIZATION,
    AUTHORIZED,
    /// Another device has the account.
    PLAYED_ELSEWHERE
};

/// All that differs between the ways to sign in.
struct SignInWay {
    /// Where the player has the account; none for the device's own.
    std::optional<LoginEndpointType> network;
    AuthStates state;
    /// What is asked at the account service, and how that calls the proof of who the player is.
    const char* endpoint;
    const char* proof;
    /// The events that tell what it has said.
    const char* signedIn;
    const char* failed;
    // How links between accounts call the network, in messages and in addresses.
    proto::AccountLinkDefinition::Network linkedNetwork;
    const char* linkedAccount = "";
};

inline constexpr std::array signInWays{
    SignInWay{.network = std::nullopt,
              .state = AuthStates::REQUESTING_ANON_AUTH,
              .endpoint = "orx_oauth_anon",
              .proof = "anonymousSecret",
              .signedIn = "OrxAuthAnonSuccess",
              .failed = "OrxAuthAnonFail",
              .linkedNetwork = proto::AccountLinkDefinition::ANONYMOUS},
    SignInWay{.network = LoginEndpointType::FACEBOOK,
              .state = AuthStates::REQUESTING_FACEBOOK_AUTH,
              .endpoint = "orx_oauth_facebook",
              .proof = "facebookAccessToken",
              .signedIn = "OrxAuthFacebookSuccess",
              .failed = "OrxAuthFacebookFailure",
              .linkedNetwork = proto::AccountLinkDefinition::FACEBOOK,
              .linkedAccount = "facebook"},
    SignInWay{.network = LoginEndpointType::GOOGLE,
              .state = AuthStates::REQUESTING_GOOGLE_AUTH,
              .endpoint = "orx_oauth_google",
              .proof = "googleAccessToken",
              .signedIn = "OrxAuthGoogleSuccess",
              .failed = "OrxAuthGoogleFailure",
              .linkedNetwork = proto::AccountLinkDefinition::GOOGLE_PLAY,
              .linkedAccount = "googleplus"},
};

/// Throws for a network whose accounts don't open the game.
inline const SignInWay& wayOf(std::optional<LoginEndpointType> network) {
    const auto way = std::ranges::find(signInWays, network, &SignInWay::network);
    if (way == signInWays.end())
        throw Error("Network Not Supported");
    return *way;
}

} // namespace brisnel
