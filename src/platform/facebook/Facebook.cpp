#include "platform/facebook/Facebook.h"

#include "platform/extension/PlatformSignature.h"
#include "platform/runtime/Translation.h"

#include <fmt/format.h>

namespace platform {
namespace {

using nlohmann::json;

constexpr const char* noConnection = "The network can't be reached";

FacebookPeople::Parameters parametersOf(const std::shared_ptr<Record>& record) {
    FacebookPeople::Parameters parameters;
    if (record)
        for (const auto& [name, parameter] : record->entries())
            parameters[name] = parameter.toText();
    return parameters;
}

} // namespace

Facebook::Facebook() {
    addSession();
    addRequests();
    addDialogs();
}

void Facebook::tell(const char* code, const json& level) {
    report(code, level.dump());
}

// ---- The session

void Facebook::addSession() {
    add("IsSupported", [] { return true; });
    add("Init", [] {});
    add("IsAuthenticated", [this] { return !_people.player().empty(); });
    add("GetAccessToken", [this] { return _people.player().empty() ? "" : signAccess("facebook", _people.player()); });
    add("Authenticate", [this] { askWhoPlays(); });
    add("LogOut", [this] {
        std::exchange(nextCourse, {}).follow(bound(this, [this, session = _session] { signOut(session); }));
    });
}

void Facebook::signOut(int session) {
    if (session == _session) {
        _people.signOut();
        _sheets.clear();
        changed.dispatch();
    }
    tell("LOGGED_OUT");
}

void Facebook::askWhoPlays() {
    Sheet sheet{.title = translated("Who are you?"),
                .text = translated("Your friends will see how far you get."),
                .choices = {},
                .onCancelled = [this] { tell("LOG_IN_CANCELLED"); },
                .onFailed = [this](const std::string& why) { tell("LOG_IN_FAILED", {{"message", why}}); }};
    for (const auto& [id, name] : _people.accounts())
        sheet.choices.push_back({.label = name,
                                 .onChosen =
                                     [this, id = id] {
                                         _people.signIn(id);
                                         ++_session;
                                         _isExpired = false;
                                         _refusedPermissions.clear();
                                         tell("LOGGED_IN");
                                     },
                                 .person = id});
    open(std::move(sheet));
}

// ---- What the game asks the network

void Facebook::addRequests() {
    add("Request", [this](const std::string& path, const std::string& method, const std::shared_ptr<Record>& parameters,
                          const std::string& permission,
                          const std::string& tag) { send({path, method, parametersOf(parameters), tag}, permission); });
}

void Facebook::send(const Request& request, const std::string& permission) {
    if (isOffline)
        refuse(request, {"Timeout", noConnection});
    else if (_people.player().empty() || _isExpired)
        refuse(request, {"OAuthException", "The session has ended"});
    else if (permission.empty() || _people.hasPermission(permission))
        answer(request);
    else if (_refusedPermissions.contains(permission))
        refuse(request, {"PermissionDenied", "The player doesn't want that"});
    else
        askForPermission(request, permission);
}

void Facebook::askForPermission(const Request& request, const std::string& permission) {
    open({.title = translated("May this game post for you?"),
          .text = translated("It tells your friends which level you have reached."),
          .choices = {{translated("Allow"),
                       [this, request, permission] {
                           _people.grant(permission);
                           answer(request);
                       }}},
          .onCancelled =
              [this, request, permission] {
                  _refusedPermissions.insert(permission);
                  send(request, permission);
              },
          .onFailed = [this, request](const std::string& why) { refuse(request, {"Timeout", why}); }});
}

void Facebook::answer(const Request& request) {
    try {
        const json data = request.method == "POST" ? _people.post(request.path, request.parameters)
                                                   : _people.get(request.path, request.parameters);
        tell("REQUEST_ANSWERED", {{"tag", request.tag}, {"data", data}});
    } catch (const FacebookError& error) {
        refuse(request, error);
    }
}

void Facebook::refuse(const Request& request, const FacebookError& error) {
    tell("REQUEST_FAILED", {{"tag", request.tag}, {"type", error.type}, {"message", error.what()}});
}

// ---- What the player tells friends

void Facebook::addDialogs() {
    add("RequestDialog", [this](const std::string& text) {
        json invited = json::array();
        std::string names;
        for (const auto& [id, name] : _people.friendsToInvite()) {
            invited.push_back(id);
            names += (names.empty() ? "" : ", ") + name;
        }
        openDialog("apprequests", {.title = translated("Invite {}", names), .text = text, .label = translated("Send")},
                   {{"to", invited}});
    });
    add("FeedDialog",
        [this](const std::string& title, const std::string& caption, const Value&, const std::string& description,
               const std::string& link, const Value&, const std::shared_ptr<Record>& extra) {
            const std::string text = fmt::format("{}\n{}\n{}", caption, description, link);
            openDialog("feed", {.title = title, .text = text, .label = translated("Post")}, {{"post_id", "1"}},
                       extra ? extra->get("tag").text() : "");
        });
}

void Facebook::openDialog(const char* method, const Question& question, const json& result, const std::string& tag) {
    const auto end = [this, method, tag](const char* code, const char* key, const json& value) {
        tell(code, {{"dialog", method}, {"tag", tag}, {key, value}});
    };
    open({.title = question.title,
          .text = question.text,
          .choices = {{question.label, [end, result] { end("DIALOG_FINISHED", "data", result); }}},
          .onCancelled = [end] { end("DIALOG_CANCELLED", "data", nullptr); },
          .onFailed = [end](const std::string& why) { end("DIALOG_FAILED", "message", why); }});
}

// ---- The sheets

void Facebook::open(Sheet sheet) {
    _sheets.push_back(std::move(sheet));
    changed.dispatch();
}

Facebook::Sheet Facebook::closeSheet() {
    Sheet sheet = std::move(_sheets.front());
    _sheets.pop_front();
    changed.dispatch();
    return sheet;
}

void Facebook::choose(std::size_t index) {
    const Course course = std::exchange(nextCourse, {});
    // Whoever has signed out by then has chosen nothing.
    course.follow(bound(this, [this, player = _people.player(), sheet = closeSheet(), index, course] {
        if (player != _people.player())
            return;
        if (course.fails || isOffline)
            sheet.onFailed(noConnection);
        else
            sheet.choices.at(index).onChosen();
    }));
}

} // namespace platform
