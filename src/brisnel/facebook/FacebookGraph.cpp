/*
 * Turns bus events and getPlayer() calls into Graph requests, and their answers back into events.
 * ask() serves an answer kept by path or sends the query; onPage() gathers the pages of a list,
 * sending the same query again with new parameters until the last, and answer() hands the whole to
 * the caller. Kept answers last until FacebookLoggedOut. A score takes a slower way: it is held
 * back while a dialog is open, and sent when the last one has closed.
 */
#include "brisnel/facebook/FacebookGraph.h"

#include "brisnel/common/auth/AuthService.h"
#include "platform/core/Log.h"
#include "sorbel/core/TextUtils.h"

#include <algorithm>
#include <charconv>

namespace brisnel {
namespace {

/// What a part of an address stands for.
std::string decoded(std::string_view part) {
    // Only a percent sign with two hex digits is replaced: "a%3Db" becomes "a=b", while the end of
    // "100%" and a plus sign stay as they are.
    std::string text;
    for (; !part.empty(); part.remove_prefix(1)) {
        const char* const digits = part.data() + 1;
        unsigned char byte = 0;
        if (part[0] == '%' && part.size() > 2 && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
            text += static_cast<char>(byte);
            part.remove_prefix(2);
        } else {
            text += part[0];
        }
    }
    return text;
}

/// Where the next page of a list begins, as the link to it says. Returns false when the link leads nowhere else.
bool turnPage(std::map<std::string, std::string>& parameters, const std::string& link) {
    // Only these variables are taken over from the link, under the names the request uses; the
    // rest are dropped.
    static const std::map<std::string, std::string> names = {
        {"limit", "limit"}, {"format", "format"}, {"offset", "offset"}, {"__after_id", "after_id"}};
    const auto former = parameters;
    for (const std::string& variable : split(link.substr(link.rfind('?') + 1), '&')) {
        const std::size_t end = std::min(variable.find('='), variable.size());
        const auto name = names.find(variable.substr(0, end));
        // A limit that is already set stays, as onPage() measures the pages by it.
        if (name != names.end() && !(name->first == "limit" && parameters.contains("limit")))
            parameters[name->second] = decoded(std::string_view(variable).substr(std::min(end + 1, variable.size())));
    }
    // A link that changes nothing would fetch the same page for ever. With offset 25 already set,
    // a link to offset 50 gives true, and one to offset 25 false.
    return parameters != former;
}

std::string nextPageOf(const Record& answer) {
    const auto paging = answer.get("paging").object<Record>();
    return paging ? paging->get("next").text() : "";
}

std::vector<Value> entriesOf(const Value& answer) {
    const auto list = answer.object<List>();
    return list ? list->values : std::vector<Value>();
}

} // namespace

FacebookGraph::FacebookGraph() {
    _bus->on<GetFacebookPlayer>(bound<&FacebookGraph::tellPlayer>(this));
    _bus->on<GetFacebookScores>(bound<&FacebookGraph::tellScores>(this));
    _bus->on(bound<&FacebookGraph::tellNode>(this));
    _bus->on(bound<&FacebookGraph::tellLikes>(this));
    _bus->on(bound<&FacebookGraph::setScore>(this));
    _bus->on<FacebookLoggedOut>(bound(this, [this] { _answers.clear(); }));
    _views->rootView()->bindEvent(UIDialogViewManager::EVENT_LAST_DIALOG_CLOSED,
                                  bound<&FacebookGraph::sendScore>(this));
}

// ---- A request

void FacebookGraph::ask(Query query) {
    // The key is the path without the parameters, so kept queries need paths of their own. A kept
    // answer reaches the caller before ask() returns; with nobody signed in, neither callback is
    // called.
    if (const auto known = _answers.find(query.request.path); known != _answers.end())
        query.onAnswer(Value(known->second));
    else if (_facebook->isLoggedIn())
        send(std::make_shared<Query>(std::move(query)));
    else
        logDebug("Nobody is signed in at Facebook");
}

void FacebookGraph::send(const std::shared_ptr<Query>& query) {
    _facebook->requestWithGraphPath(
        query->request, bound(this, [this, query](const Value& answer) { onPage(query, answer); }), query->onFailure);
}

void FacebookGraph::onPage(const std::shared_ptr<Query>& query, const Value& answer) {
    const auto record = answer.object<Record>();
    // An answer without "data" is a single thing, such as the player, and has no pages.
    if (!record || !record->has("data"))
        return this->answer(*query, answer);
    const std::vector<Value> page = entriesOf(record->get("data"));
    query->entries.insert(query->entries.end(), page.begin(), page.end());
    // One that isn't full is the last.
    auto& parameters = query->request.parameters;
    // With a limit of 25, a page of 25 entries may have a successor and one of 12 has none.
    // Without a limit, the link alone decides, until turnPage() takes a limit from it.
    const bool isFull = !parameters.contains("limit") || parameters["limit"] == std::to_string(page.size());
    const std::string next = nextPageOf(*record);
    if (isFull && !next.empty() && turnPage(parameters, next))
        send(query);
    else
        this->answer(*query, create<List>(std::move(query->entries)));
}

void FacebookGraph::answer(const Query& query, const Value& answer) {
    // Stored first, so that a caller who asks again from within onAnswer finds it.
    if (query.kept == Kept::yes)
        _answers[query.request.path] = answer;
    query.onAnswer(answer);
}

// ---- Who asks what

void FacebookGraph::getPlayer(OnAnswer onAnswer, OnFailure onFailure) {
    ask({.request = {.path = "me"},
         .onAnswer = std::move(onAnswer),
         .onFailure = std::move(onFailure),
         .kept = Kept::yes});
}

void FacebookGraph::tellPlayer() {
    getPlayer(bound(this, [this](const Value& player) { _bus->tell(FacebookPlayer{answeredText(player, "id")}); }),
              bound(this, [this] { _bus->tell(FacebookPlayerFailed{}); }));
}

void FacebookGraph::tellScores() {
    ask({.request = {.path = "/" + _build->facebookAppId() + "/scores", .parameters = {{"fields", "score,user"}}},
         .onAnswer = bound(this, [this](const Value& scores) { _bus->tell(FacebookScores{entriesOf(scores)}); }),
         .onFailure = bound(this, [this] { _bus->tell(FacebookScoresFailed{}); }),
         .kept = Kept::yes});
}

void FacebookGraph::tellNode(const GetFacebookNode& event) {
    const auto tell = [this](const Value& node) {
        _bus->tell(FacebookNode{answeredText(node, "gender"), answeredText(node, "locale")});
    };
    ask({.request = {.path = event.node}, .onAnswer = bound(this, tell)});
}

void FacebookGraph::tellLikes(const GetFacebookLikes& event) {
    ask({.request = {.path = "/me/likes/" + event.pageId, .parameters = {{"limit", "25"}}},
         .onAnswer = bound(this, [this](const Value& likes) { _bus->tell(FacebookLikes{entriesOf(likes)}); })});
}

void FacebookGraph::setScore(const SetFacebookScore& event) {
    // A level that still waits is replaced, so only the latest is sent.
    _score = event.level;
    sendScore();
}

/// The network may first ask the player whether the game may post. That would cover what a dialog tells just now.
void FacebookGraph::sendScore() {
    if (_views->hasDialog())
        return;
    // Taken out before the check: a score is tried once at most, and dropped when the player's
    // session wasn't opened by Facebook.
    const auto score = std::exchange(*_score, std::nullopt);
    if (!score || !Shared<AuthService>()->isOpenedBy(LoginEndpointType::FACEBOOK))
        return;
    ask({.request = {.path = "/me/scores",
                     .method = "POST",
                     .parameters = {{"score", std::to_string(*score)}},
                     .publishPermission = "publish_actions"}});
}

} // namespace brisnel
