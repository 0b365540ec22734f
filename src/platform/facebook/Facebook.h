#pragma once

#include "platform/core/Current.h"
#include "platform/extension/Course.h"
#include "platform/extension/Extension.h"
#include "platform/facebook/FacebookPeople.h"

#include <deque>
#include <set>

namespace platform {

/// The simulated social network of a device. What it has to ask the player is on sheets of its own, over the game.
///
/// The level of a status is a JSON text. That of an answer has the tag of its request.
class Facebook : public Described<Facebook, Extension>, public Current<Facebook> {
public:
    Facebook();

    /// A sheet has come or gone.
    static inline Signal<> changed;

    struct Choice {
        std::string label;
        std::function<void()> onChosen;
        /// Whose picture stands beside it; empty for nobody's.
        std::string person = {};
    };
    struct Sheet {
        std::string title;
        std::string text;
        std::vector<Choice> choices;
        std::function<void()> onCancelled;
        std::function<void(const std::string& why)> onFailed;
    };
    /// What the player is asked; none when there is nothing.
    const Sheet* sheet() const { return _sheets.empty() ? nullptr : &_sheets.front(); }

    // What the player does there.
    void choose(std::size_t index);
    void cancel() { closeSheet().onCancelled(); }

    /// That of the next choice, or of the next sign-out, which can't fail.
    static inline Course nextCourse;

    /// From now on, the network answers nothing until the player has signed in again.
    void expireSession() { _isExpired = true; }
    /// It doesn't know who has signed in any more, and tells nobody, as after some months.
    void forgetSession() { _people.signOut(); }

private:
    struct Request {
        std::string path;
        std::string method;
        FacebookPeople::Parameters parameters;
        std::string tag;
    };

    void addSession();
    void addRequests();
    void addDialogs();
    void askWhoPlays();
    void send(const Request& request, const std::string& permission);
    void askForPermission(const Request& request, const std::string& permission);
    void answer(const Request& request);
    void refuse(const Request& request, const FacebookError& error);
    struct Question {
        std::string title;
        std::string text;
        /// What the player does by agreeing.
        std::string label;
    };
    /// The game gives a story a tag, which comes back with its answer.
    void openDialog(const char* method, const Question& question, const nlohmann::json& result,
                    const std::string& tag = {});
    void open(Sheet sheet);
    Sheet closeSheet();
    /// Does nothing to one that has begun since.
    void signOut(int session);
    void tell(const char* code, const nlohmann::json& level = nlohmann::json::object());

    FacebookPeople _people;
    /// The first one is shown, and the others wait.
    std::deque<Sheet> _sheets;
    /// Counts them.
    int _session = 0;
    bool _isExpired = false;
    /// What the player has refused to allow. Only a new session asks for it again.
    std::set<std::string> _refusedPermissions;
};

} // namespace platform
