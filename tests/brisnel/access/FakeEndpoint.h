/*
 * Plays the part of the Google sign-in service, with an account that is signed in from the start.
 * A test sets the public fields directly, and the outcome of a login or a refresh is told on the
 * bus from within the call.
 */
#pragma once

#include "brisnel/login/GoogleEvents.h"
#include "brisnel/login/IGoogleGamesService.h"
#include "platform/context/Bus.h"
#include "platform/extension/PlatformSignature.h"

/// An account that the player is signed in with.
class FakeEndpoint : public brisnel::IGoogleGamesService {
public:
    FakeEndpoint(std::string network, std::shared_ptr<platform::Bus> bus)
        : _network(std::move(network)), _bus(std::move(bus)) {}

    bool isLoggedIn() const override { return isSignedIn; }
    // Signed on each call for whoever person names at that time, so a change of person shows in
    // the next token.
    std::string accessToken() const override { return platform::signAccess(_network, person); }
    std::string accountId() const override { return person; }
    brisnel::LoginOutcomes outcomes() const override {
        using namespace brisnel;
        return {GoogleInitComplete::TYPE, GoogleLoggedIn::TYPE, GoogleLogInFailed::TYPE, GoogleLoggedOut::TYPE};
    }
    void logOut() override { isSignedIn = false; }
    void refreshAccessToken() override {
        // Counted before the check, so that a test can see that a silent endpoint was asked,
        // though no GoogleTokenRefreshed follows.
        ++refreshed;
        if (!isSilent)
            _bus->tell(brisnel::GoogleTokenRefreshed{});
    }
    void logIn() override {
        isSignedIn = true;
        _bus->tell(brisnel::GoogleLoggedIn{});
    }
    void init() override {}
    bool isGooglePlusAppInstalled() const override { return true; }

    std::string person = "player";
    bool isSignedIn = true;
    bool isSilent = false;
    int refreshed = 0;

private:
    std::string _network;
    std::shared_ptr<platform::Bus> _bus;
};
