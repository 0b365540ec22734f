#pragma once

#include "platform/extension/Course.h"
#include "platform/extension/Extension.h"
#include "platform/googlegames/GamesRecord.h"
#include "platform/runtime/Wish.h"

#include <functional>
#include <optional>

namespace platform {

/// The simulated games service of a device. It has screens of its own, over the game: one to sign in, one for the
/// achievements and one for the quests.
class GoogleGames : public Described<GoogleGames, Extension> {
public:
    GoogleGames();
    ~GoogleGames() override;

    enum class Screen { signIn, achievements, quests };

    /// The service whose screen the player sees; none when there is none.
    static GoogleGames* shown() { return _shown; }
    /// A screen has come, changed or gone.
    static inline Signal<> changed;

    Screen screen() const { return _screen; }
    /// Which part of a list is shown, from 0 on.
    int page() const { return _page; }
    const GamesRecord& record() const { return _record; }

    // What the player does there.
    void signIn(const std::string& person);
    void signOut();
    void close();
    void turnTo(int page);
    /// Takes on a quest, or asks for its reward. Either leads back into the game.
    void choose(const std::string& questId);

    /// That of the next sign-in, be it the player's or the one by itself at the start.
    static inline Course nextCourse;

private:
    void addAccount();
    void addAchievements();
    void addQuests();
    /// Signs in the player of an earlier run.
    void resume();
    /// Whether somebody is signed in whom the service can answer. What the player achieves is noted without that.
    bool isThere() const;
    void open(Screen screen);
    void hide();
    void endSignIn(const std::function<void(bool hasSucceeded)>& end);
    /// Tells of success or failure.
    void answer(const std::string& function, bool hasSucceeded, const std::string& level);

    static inline GoogleGames* _shown = nullptr;
    Screen _screen = Screen::signIn;
    int _page = 0;
    GamesRecord _record;
    /// Whether it is still open if the player of an earlier run is signed in.
    bool _isConnecting = false;
    /// The disk may not tell at once who that is.
    const std::shared_ptr<Wish> _resumption = create<Wish>(bound<&GoogleGames::resume>(this), 500);
    /// What the player has done on the screen of the quests last.
    std::string _chosenQuest;
};

} // namespace platform
