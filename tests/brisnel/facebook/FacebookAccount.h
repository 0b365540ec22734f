/*
 * A stand-alone login endpoint whose state is one public flag. Signing in or out changes nothing,
 * so a test sets the flag itself; token and account id stay empty.
 */
#pragma once

#include "brisnel/login/LoginModel.h"

namespace brisnel {

/// Signed in to Facebook, or not.
class FacebookAccount : public platform::Described<FacebookAccount, platform::Object, ILoginEndpoint> {
public:
    bool isLoggedIn() const override { return isSignedIn; }
    std::string accessToken() const override { return ""; }
    std::string accountId() const override { return ""; }
    LoginOutcomes outcomes() const override { return {}; }
    void init() override {}
    void logIn() override {}
    void logOut() override {}

    bool isSignedIn = true;
};

} // namespace brisnel
