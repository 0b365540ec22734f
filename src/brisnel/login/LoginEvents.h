#pragma once

#include "brisnel/login/LoginModel.h"
#include "platform/core/Value.h"
#include "proto/AccountLink.h"

namespace brisnel {

// Sign-ins with another account.

/// Asks the player to sign in there.
struct OfferLogin {
    static constexpr const char* TYPE = "LoginEvent_SHOW_START_DIALOG";
    LoginEndpointType endpoint = LoginEndpointType::FACEBOOK;
    /// Follows when the player has signed in that way.
    Callback<void()> goal = {};
    /// The text that tells what that is; empty for what everybody gets.
    std::string reason = {};

    void read(const Record& data) { endpoint = endpointTypeNamed(data.get("endpoint").text()); }
};

/// Has the player sign in there and link that account with the one that is played.
struct StartLogin {
    static constexpr const char* TYPE = "LoginEvent_StartLoginFlow";
    LoginEndpointType endpoint;
    /// Whether the first link brings a reward. Who only tries again doesn't say so, and gets what was promised before.
    std::optional<bool> isIncentivized = {};
};

/// Asks whether the player wants to go on with another account of the game, which the one there belongs to.
struct OfferToReplaceAccount {
    static constexpr const char* TYPE = "LoginEvent_SHOW_REPLACE_DATA_DIALOG";
    LoginEndpointType endpoint;
    proto::GameSummary other = {};
};

/// The account there belongs to the one that is played, from now on or all along.
struct LoginSucceeded {
    static constexpr const char* TYPE = "LoginEvent_LoginSuccess";
    LoginEndpointType endpoint;
    /// Whether they have just been linked.
    bool isNewUser = false;
};

/// The player is to be signed out there again, and told why.
struct LoginFailed {
    static constexpr const char* TYPE = "LoginEvent_LoginFailure";
    LoginEndpointType endpoint;
};

/// Tells the player that the sign-in there hasn't worked.
struct ShowLoginError {
    static constexpr const char* TYPE = "LoginEvent_SHOW_ERROR_DIALOG";
    LoginEndpointType endpoint;
};

/// Signs the player out there, and goes on with the device's own account.
struct StartLogout {
    static constexpr const char* TYPE = "LoginEvent_StartLogoutFlow";
    LoginEndpointType endpoint;
};

/// Signs out there and in again, and then starts a new session.
struct RepeatLogin {
    static constexpr const char* TYPE = "LoginEvent_REAUTHORIZE";
    LoginEndpointType endpoint;
};

/// The account there opens the game that the player has chosen, and nobody is signed in with it any more. There is no
/// session until the player has signed in again, or chosen another game.
struct LoginMissing {
    static constexpr const char* TYPE = "LoginEvent_MISSING";
    LoginEndpointType endpoint;
};

/// Goes on with the device's own account, since the player can't or doesn't want to sign in there again.
struct LeaveLinkedGame {
    static constexpr const char* TYPE = "LoginEvent_LEAVE_LINKED_GAME";
    LoginEndpointType endpoint;
};

} // namespace brisnel
