/*
 * Makes one attempt to sign in, with two requests: the account service turns a network's token or
 * the device's secret into an account and a code, and the game server turns these into a session.
 * The account is announced before the game server is asked, and succeeded or failed tells how the
 * attempt ended. Google's proof is renewed at most once, either before the first request or after
 * a refusal; when the renewal stays without an answer, the old proof is sent.
 */
#include "brisnel/common/auth/SignIn.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/auth/RenewProof.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/deviceid/DeviceIdService.h"
#include "brisnel/tessik/TessikIdentity.h"

namespace brisnel {
namespace {

/// Asks the account service who the player is.
struct OpenAccount {
    static constexpr auto session = Server::Session::none;
    using Answer = SignIn::Account;

    const char* endpoint;
    /// The name that the endpoint has for it.
    const char* proofName;
    std::string proof;

    void write(Record& values) const {
        values.set("gameId", CommonIdentifiers::GAME_ID);
        if (!proof.empty())
            values.set(proofName, proof);
    }
    Answer read(const RestAnswer& answer) const {
        const Answer account{.id = textIn(*answer.json, "orxId"),
                             .code = textIn(*answer.json, "code"),
                             .secret = textIn(*answer.json, "anonymousSecret")};
        // The secret may be missing, but without the code Authorize has nothing to show.
        if (account.id.empty() || account.code.empty())
            throw Error("The sign-in lacks the account or the code for a session");
        return account;
    }
};

/// Asks the game server for a session of the account that has just signed in.
struct Authorize {
    static constexpr const char* endpoint = "authorize_proto";
    static constexpr auto session = Server::Session::none;
    using Answer = proto::AuthResponse;
    proto::AuthRequest request;

    void write(Record& values) const {
        values.set("authRequest", proto::write(request));
        values.set("Accept", "application/x-protobuf");
        const Shared<TessikIdentity> identity;
        if (!identity->isCached())
            return;
        values.set("tessikId", identity->cachedTessikUserId());
        values.set("ombrixDeviceId", identity->cachedOmbrixDeviceId());
    }
    static void check(const Answer& answer) {
        if (answer.sessionToken->empty())
            throw Error("The authorisation lacks a session");
    }
};

} // namespace

void SignIn::start(Proof proof) {
    if (proof == Proof::renewed && _way.network == LoginEndpointType::GOOGLE)
        renewProof({});
    else
        askAccountService();
}

void SignIn::askAccountService() {
    // Read anew for each request, so the one after a renewal carries the new token.
    const std::string proof = _way.network ? Shared<LoginModel>()->endpoint(*_way.network)->accessToken() : _secret;
    server().ask(OpenAccount{_way.endpoint, _way.proof, proof}, bound<&SignIn::askGameServer>(this),
                 bound<&SignIn::onRefused>(this));
}

// The status of a refused old proof is dropped, so that AuthService doesn't take it for a verdict
// on the player.
void SignIn::onRefused(const RestAnswer& refusal) {
    if (_way.network == LoginEndpointType::GOOGLE && !_isProofRenewed)
        renewProof(refusal);
    else
        failed.dispatch(_isProofOld ? RestAnswer{.failure = refusal.failure} : refusal);
}

void SignIn::renewProof(const RestAnswer& refusal) {
    _isProofRenewed = true;
    const auto askWithOldProof = [this] {
        _isProofOld = true;
        askAccountService();
    };
    // A failed renewal reports the refusal that led to it, or an empty one when start() came here
    // first.
    renewGoogleProof(
        _renewal, [this] { askAccountService(); }, [this, refusal] { failed.dispatch(refusal); }, askWithOldProof);
}

void SignIn::askGameServer(const Account& account) {
    // Has to come before the request: onAccount() moves the state of AuthService on, and a later
    // failure is then put down to the game server.
    accountKnown.dispatch(account);
    const proto::AuthRequest request{
        .orxId = account.id, .accessCode = account.code, .deviceId = Shared<DeviceIdService>()->deviceId()};
    server().ask(Authorize{request},
                 bound(this, [this](const proto::AuthResponse& session) { succeeded.dispatch(session); }),
                 bound(this, [this](const RestAnswer& refusal) { failed.dispatch(refusal); }));
}

} // namespace brisnel
