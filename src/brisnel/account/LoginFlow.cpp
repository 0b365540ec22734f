/*
 * Carries one sign-in from the StartLogin event to its ending, with a cover opened over the game.
 * The current game is saved first, then the endpoint signs in, the server is asked for existing
 * links, and judge() decides whether to report success, create a link, look at the other game or
 * refuse. A set _type marks an attempt as running; the steps in between dereference it, so it must
 * stay set until end() or refuse() resets it.
 */
#include "brisnel/account/LoginFlow.h"

#include "brisnel/account/AccountLinks.h"
#include "brisnel/account/AwaitSignIn.h"
#include "brisnel/account/SaveFirst.h"
#include "brisnel/common/auth/RenewProof.h"
#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/events/CoverEvents.h"
#include "brisnel/common/events/InterstitialEvents.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/TextLocalizer.h"

namespace brisnel {
namespace {

std::string titleOf(LoginEndpointType type) {
    return TextLocalizer::current()->getText("login_type_" + std::string(nameOf(type)));
}

} // namespace

void LoginFlow::onCreated() {
    _bus->on(bound<&LoginFlow::start>(this));
}

void LoginFlow::start(const StartLogin& event) {
    const auto endpoint = _logins->endpoint(event.endpoint);
    // Comes before any change of state, so a request that can't be served leaves a running attempt
    // as it is.
    if (!endpoint || !endpoint->checkDevice())
        return;
    // Under the cover, nobody can. So the service's own screens have left the player here without an answer.
    if (_type)
        this->endpoint().logOut();
    _type = event.endpoint;
    _logins->goal = {};
    // An event that says neither true nor false leaves the mark as it was. LoginSucceededCommand
    // reads it to decide on the reward.
    if (event.isIncentivized == true)
        _logins->incentivized.insert(*_type);
    else if (event.isIncentivized == false)
        _logins->incentivized.erase(*_type);
    _bus->tell(OpenCover{});
    _bus->tell(LeaveTournament{});
    saveFirst(_outcome, [this] { signIn(); }, [this] { fail(); });
}

void LoginFlow::signIn() {
    _bus->tell(DisposeActiveBanners{});
    if (endpoint().isLoggedIn() && _type == LoginEndpointType::GOOGLE)
        return renewGoogleProof(_outcome, [this] { findLinks(); }, [this] { fail(); });
    if (endpoint().isLoggedIn())
        return findLinks();
    // Listens before logIn() is called, so that an answer given at once isn't missed.
    awaitSignIn(_outcome, endpoint().outcomes(), [this] { findLinks(); }, [this] { fail(); });
    // The platform's own screens lie within the game.
    if (_type == LoginEndpointType::GOOGLE && BuildGlobalProperties::isAndroid())
        _bus->tell(CloseCover{});
    endpoint().logIn();
}

void LoginFlow::findLinks() {
    server().ask(GetLinks{*_type, endpoint().accountId()}, bound<&LoginFlow::judge>(this),
                 bound<&LoginFlow::fail>(this));
}

/// The first link that says anything decides.
void LoginFlow::judge(const proto::AccountLinkDefinitions& links) {
    // Say account A is played. A link to account B leads to findOther(), a link to A from the same
    // external account is already a success, and a link to A from a different external account is
    // refused. Links of other networks or without an account are passed over; if no other is left,
    // a new link is created.
    for (const auto& link : links.accountLinkDefinitions) {
        if (*link.networkName != wayOf(*_type).linkedNetwork || link.orxId->empty())
            continue;
        if (*link.orxId != _session->orxId())
            return findOther();
        if (*link.externalId == endpoint().accountId())
            return end(LoginSucceeded{.endpoint = *_type, .isNewUser = false});
        return refuse("login_failed_link_taken");
    }
    createLink();
}

void LoginFlow::createLink() {
    server().ask(CreateLink{{*_type, endpoint().accessToken()}, _session->orxId()}, bound<&LoginFlow::onLinked>(this),
                 bound<&LoginFlow::onLinkRefused>(this));
}

void LoginFlow::onLinked() {
    end(LoginSucceeded{.endpoint = *_type, .isNewUser = true});
    _bus->tell(PlayerRegistered{});
}

void LoginFlow::onLinkRefused(const RestAnswer& refusal) {
    // A conflict is no failure of the sign-in: it is handled like a link to another game, which
    // the player may then choose.
    if (refusal.status == HTTP_409_CONFLICT)
        findOther();
    else
        fail();
}

void LoginFlow::findOther() {
    // As long as the player is signed in elsewhere, too, nobody knows which of the two accounts to go on with.
    if (_logins->otherLoggedIn(*_type))
        return refuse("login_failed_link_mismatch");
    server().ask(GetLinkedGame{{*_type, endpoint().accessToken()}}, bound<&LoginFlow::offerOther>(this),
                 bound<&LoginFlow::fail>(this));
}

void LoginFlow::offerOther(const proto::GameSummary& game) {
    end(OfferToReplaceAccount{*_type, game});
}

template <class Content>
void LoginFlow::end(Content content) {
    // The callers have filled in the content from _type by now. The reset comes before the
    // telling, so that a listener that starts a new sign-in finds none under way.
    _type.reset();
    _bus->tell(CloseCover{});
    _bus->tell(std::move(content));
}

void LoginFlow::fail() {
    end(LoginFailed{*_type});
}

void LoginFlow::refuse(const char* reason) {
    const auto parameters = record({{"login_type", titleOf(*_type)}});
    if (const auto other = _logins->otherLoggedIn(*_type))
        parameters->set("login_type_other", titleOf(*other));
    // LoginFailed isn't told on this way, so LoginFailedCommand can't do the logout. The texts
    // above need _type and therefore come before its reset.
    endpoint().logOut();
    _type.reset();
    _bus->tell(CloseCover{});
    _bus->tell(ShowInGameAlert{{.title = "login_failed_link_title",
                                .message = reason,
                                .buttonLabel = "label_ok",
                                .messageTextParameters = parameters}});
}

} // namespace brisnel
