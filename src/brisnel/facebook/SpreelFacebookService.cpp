/*
 * Speaks with the device's Facebook extension: calls go out by name, and what comes of them
 * returns through onStatus(). A sign-in runs from logIn() over onSession(), the account's id and
 * its permissions to openSession(), which announces it; _isOpeningSession marks that way, and
 * failLogIn() or a sign-out ends it early. Requests wait in _account under a tag that their answer
 * repeats. closeSession() gives up the whole account, fails whoever still waits and tells
 * FacebookLoggedOut.
 */
#include "brisnel/facebook/SpreelFacebookService.h"

#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/login/LoginEvents.h"
#include "platform/core/Log.h"
#include "platform/http/HttpRequest.h"
#include "platform/runtime/Loop.h"
#include "sorbel/core/JsonUtils.h"

#include <fmt/ranges.h>

namespace brisnel {
namespace {

/// Graph's name for a session that isn't valid any more.
constexpr std::string_view OAUTH_EXCEPTION = "OAuthException";
/// Its name for what the player doesn't want.
constexpr std::string_view PERMISSION_DENIED = "PermissionDenied";

// The map is sorted, so equal parameters give equal text, which the tags of requests rely on.
std::string queryOf(const std::map<std::string, std::string>& parameters) {
    std::string query;
    for (const auto& [name, value] : parameters)
        query += (query.empty() ? "?" : "&") + name + "=" + percentEncoded(value);
    return query;
}

std::shared_ptr<Record> recordOf(const std::map<std::string, std::string>& parameters) {
    auto record = platform::record();
    for (const auto& [name, value] : parameters)
        record->set(name, value);
    return record;
}

} // namespace

LoginOutcomes SpreelFacebookService::outcomes() const {
    return {FacebookInitialized::TYPE, FacebookLoggedIn::TYPE, FacebookLogInFailed::TYPE, FacebookLoggedOut::TYPE};
}

// ---- The session

void SpreelFacebookService::init() {
    // The game starts without knowing who is signed in when the network takes longer to say it.
    constexpr double longestStart = 10'000;
    _isStarting = true;
    _extension->status.add(bound<&SpreelFacebookService::onStatus>(this));
    _extension->call("Init", {_build->facebookAppId(), ""});
    if (!isLoggedIn())
        return endStart();
    after(longestStart, bound<&SpreelFacebookService::endStart>(this));
    _identity->begin();
}

void SpreelFacebookService::endStart() {
    // The start ends without a session, with the account's id or its failure, or at the time
    // limit. Whichever comes first is told, and the flag keeps the others silent.
    if (std::exchange(_isStarting, false))
        bus().tell(FacebookInitialized{});
}

// A call during a sign-out returns, too, but has set _isOpeningSession by then; endSignOut() finds
// that and calls again. When the player is signed in already, the flag isn't touched.
void SpreelFacebookService::logIn() {
    // While a sign-out may still be answered, it would end the new session, too.
    if (isLoggedIn() || std::exchange(_isOpeningSession, true) || _signOut == SignOut::asked)
        return;
    // Those to publish are only asked for with the request that needs them.
    std::vector<std::string> permissions = _build->facebookAppPermissions();
    // This takes out "publish_actions", for one, which FacebookGraph::sendScore() names in its
    // request.
    std::erase_if(permissions, [](const std::string& name) { return name.find("publish") != std::string::npos; });
    _extension->call("Authenticate", {fmt::to_string(fmt::join(permissions, ","))});
}

void SpreelFacebookService::onSession() {
    _signOut = SignOut::none;
    if (_isOpeningSession)
        requestAccountId();
    else
        // The player has given up waiting for that.
        logOut();
}

void SpreelFacebookService::requestAccountId() {
    requestWithGraphPath({.path = "me", .parameters = {{"fields", "id"}}},
                         bound(this,
                               [this](const Value& player) {
                                   // The id comes first because the refused permission is stored
                                   // per account, under a key that ends in it.
                                   _account.id = answeredText(player, "id");
                                   _account.refusedPermission =
                                       create<PersistentKeyStringValue>("facebook-refused-permission_" + _account.id);
                                   // The session was begun without that.
                                   if (!_isStarting && !_isOpeningSession)
                                       bus().tell(BeginAuth{});
                                   // This clears _isStarting, so it has to follow the check above.
                                   // The start doesn't wait for the permissions.
                                   endStart();
                                   requestPermissions();
                               }),
                         bound<&SpreelFacebookService::onAccountIdFailed>(this));
}

void SpreelFacebookService::onAccountIdFailed() {
    if (_isOpeningSession)
        failLogIn("Nobody knows who has signed in");
    else
        _identity->refused();
    endStart();
}

/// Without the list, the player is asked for each permission again.
void SpreelFacebookService::requestPermissions() {
    requestWithGraphPath({.path = "me/permissions"}, bound<&SpreelFacebookService::readPermissions>(this),
                         bound<&SpreelFacebookService::openSession>(this));
}

void SpreelFacebookService::readPermissions(const Value& answer) {
    // Expects a list whose first record maps names to numbers: with {"publish_actions": 1} the
    // permission is granted, with 0 it isn't. Any other shape grants nothing, and the sign-in goes
    // on.
    const auto record = answer.object<Record>();
    const auto lists = record ? record->get("data").object<List>() : nullptr;
    if (const auto granted = lists && !lists->values.empty() ? lists->values[0].object<Record>() : nullptr)
        for (const auto& [name, isGranted] : granted->entries())
            if (isGranted.integer() != 0)
                _account.permissions.insert(name);
    openSession();
}

void SpreelFacebookService::openSession() {
    // The requests took their time, and the session may be gone. closeSession() also leads here,
    // when it fails the one for the permissions.
    if (!isLoggedIn())
        return failLogIn("The player has signed out meanwhile");
    _isOpeningSession = false;
    _identity->granted();
    bus().tell(FacebookLoggedIn{});
}

// An empty reason stands for a player who has cancelled, and goes out with the event as it is.
void SpreelFacebookService::failLogIn(const std::string& why) {
    _isOpeningSession = false;
    logWarn("The sign-in at Facebook has failed: {}", why.empty() ? "the player didn't want to" : why);
    _analytics->submitEventWithPlayer(AnalyticsEvents::FACEBOOK_CONNECT_UNSUCCESSFUL);
    bus().tell(FacebookLogInFailed{why});
}

void SpreelFacebookService::logOut() {
    // Cleared first, so that finding it set at the end means a new sign-in was wanted in the
    // meantime.
    _isOpeningSession = false;
    if (!isLoggedIn())
        return closeSession();
    _signOut = SignOut::asked;
    _signOutLimit.set(longestLogoutMs, bound(this, [this] { endSignOut(SignOut::unanswered); }));
    _extension->call("LogOut");
}

void SpreelFacebookService::onLoggedOut() {
    // What is still there has begun since.
    if (!hasSession())
        endSignOut(SignOut::none);
}

void SpreelFacebookService::endSignOut(SignOut result) {
    // The order matters: logIn() returns while _signOut is still asked, and closeSession() clears
    // the flag that says whether another sign-in is due.
    _signOutLimit.stop();
    _signOut = result;
    const bool isNextAwaited = _isOpeningSession;
    closeSession();
    if (isNextAwaited)
        logIn();
}

void SpreelFacebookService::closeSession() {
    _isOpeningSession = false;
    // Swapped out before the callers hear of it: one who asks again from onFailure joins the new
    // account, not the map being walked through.
    const Account former = std::exchange(_account, {});
    for (const auto& [tag, waiting] : former.waiting)
        for (const Waiting& caller : waiting)
            caller.onFailure();
    _identity->end();
    closeFeedDialog(false);
    bus().tell(FacebookLoggedOut{});
}

// ---- Requests

void SpreelFacebookService::requestWithGraphPath(const GraphRequest& request, Callback<void(const Value&)> onAnswer,
                                                 Callback<void()> onFailure) {
    const bool isAllowed = _account.permissions.contains(request.publishPermission);
    // A permission this account has refused before isn't asked for again; the request fails before
    // anything is sent.
    if (!isAllowed && _account.refusedPermission && _account.refusedPermission->value() == request.publishPermission)
        return onFailure();
    // Gives "POST /me/scores?score=12", for example. Equal requests share the tag, and the first
    // answer serves all who wait under it; the next finds nobody.
    const std::string tag = request.method + " " + request.path + queryOf(request.parameters);
    _account.waiting[tag].push_back({std::move(onAnswer), std::move(onFailure), request.publishPermission});
    _extension->call("Request", {request.path, request.method, recordOf(request.parameters),
                                 isAllowed ? "" : request.publishPermission, tag});
}

std::vector<SpreelFacebookService::Waiting> SpreelFacebookService::takeWaiting(const Record& answer) {
    // Taken out of the map before anyone is called, so a callback can make the same request again.
    // A tag nobody waits under yields an empty list.
    const auto waiting = _account.waiting.extract(answer.get("tag").text());
    return waiting ? std::move(waiting.mapped()) : std::vector<Waiting>();
}

void SpreelFacebookService::onAnswer(const Record& answer) {
    for (const Waiting& caller : takeWaiting(answer)) {
        // An answer shows that the player has granted what the request needed, so later ones don't
        // ask.
        if (!caller.publishPermission.empty())
            _account.permissions.insert(caller.publishPermission);
        caller.onAnswer(answer.get("data"));
    }
}

void SpreelFacebookService::onFailure(const Record& answer) {
    const std::string& type = answer.get("type").text();
    logWarn("Facebook refuses {}: {}, {}", answer.get("tag").text(), type, answer.get("message").text());
    // Another sign-in would not help who is signing in, and who is signing out wants none.
    if (type == OAUTH_EXCEPTION && !_isOpeningSession && _signOut == SignOut::none)
        bus().tell(RepeatLogin{LoginEndpointType::FACEBOOK});
    for (const Waiting& caller : takeWaiting(answer)) {
        // One permission is remembered for each account, the latest refused;
        // requestWithGraphPath() then fails those that need it.
        if (type == PERMISSION_DENIED && !caller.publishPermission.empty() && _account.refusedPermission)
            _account.refusedPermission->setValue(caller.publishPermission);
        caller.onFailure();
    }
}

// ---- Dialogs

void SpreelFacebookService::showAppRequestDialog(const std::string& message) {
    constexpr const char* onlyThoseWhoDontPlay = "app_non_users";
    _extension->call("RequestDialog", {message, {}, {}, onlyThoseWhoDontPlay});
}

void SpreelFacebookService::showFeedDialog(const FeedPost& post, Callback<void(bool)> onClosed) {
    _onFeedDialogClosed = std::move(onClosed);
    _extension->call("FeedDialog", {post.name,
                                    post.caption,
                                    {},
                                    post.description,
                                    post.link,
                                    post.picture,
                                    record({{"tag", std::to_string(++_feedDialogs)}})});
}

void SpreelFacebookService::onDialogClosed(const std::string& code, const Record& report) {
    if (code == "DIALOG_FAILED")
        bus().tell(ShowInGameAlert{
            {.title = "facebook_failed_title", .message = "facebook_failed_message", .buttonLabel = "label_ok"}});
    // The answer about an earlier story can come late.
    const bool isEarlier = report.has("tag") && report.get("tag").text() != std::to_string(_feedDialogs);
    // While story 2 is shown, a report tagged 1 is passed over; one without a tag counts for the
    // current story. Any code but DIALOG_FINISHED means it wasn't posted.
    if (report.get("dialog").text() == "feed" && !isEarlier)
        closeFeedDialog(code == "DIALOG_FINISHED");
}

void SpreelFacebookService::closeFeedDialog(bool wasPosted) {
    // Emptied before the call, so that each callback runs once and can itself open the next story.
    std::exchange(_onFeedDialogClosed, {})(wasPosted);
}

// ---- What the device's extension reports

void SpreelFacebookService::onStatus(const std::string& code, const std::string& level) {
    // LOGGED_IN, LOG_IN_CANCELLED and LOGGED_OUT can come without a JSON object; the other codes
    // need one, as their branches read the report.
    const auto report = parseJson(level).object<Record>();
    if (code == "LOGGED_IN")
        onSession();
    else if (code == "LOG_IN_CANCELLED")
        failLogIn("");
    else if (code == "LOG_IN_FAILED")
        failLogIn(report->get("message").text());
    else if (code == "LOGGED_OUT")
        onLoggedOut();
    else if (code == "REQUEST_ANSWERED")
        onAnswer(*report);
    else if (code == "REQUEST_FAILED")
        onFailure(*report);
    else
        onDialogClosed(code, *report);
}

} // namespace brisnel
