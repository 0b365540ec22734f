#pragma once

#include "brisnel/Program.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/runtime/Device.h"
#include "play/Targets.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/game/ScreenNavigationContext.h"

#include <functional>
#include <random>

/// Each seed plays on the same device every time.
platform::Device::Profile deviceOf(std::uint32_t seed);

/// Nobody else gets past the door. All that is explained to newcomers comes.
void beGrownUp();

/// The game in stepped time, with the hand that plays it. Whatever throws in the game throws here, too.
class Session {
public:
    /// Who has to hear all that the bus tells adds his listeners when he is called.
    explicit Session(const brisnel::Options& options, const std::function<void(platform::Bus&)>& listen = [](auto&) {});

    /// Presses there, and takes the finger away again.
    void touch(platform::Point pixel, double ms = 80);
    /// Twice within 100 ms. The second tap goes to whatever lies there by then.
    void touchTwice(platform::Point pixel);
    /// Takes whatever lies there along, as a list or a slider goes, and lets it go elsewhere.
    void drag(platform::Point from, platform::Point to);
    /// The other hand's thumb lies on the edge of the screen, as phones are held, or goes away.
    void setThumb(bool isResting) const;
    /// Ends earlier when the game does.
    void advance(double ms);
    /// Throws when it isn't so within a minute, in which alerts and advertisements are closed.
    void wait(const std::function<bool()>& isDone, const std::string& what);
    /// There is none while another player comes.
    bool hasScreen() const;
    void goHome();
    void goTo(const std::string& screen);
    /// Also those that come next, until nothing more comes for some seconds.
    void closeDialogs();
    void enterMachine(const std::string& slotId);
    /// Or in one of its bonus games.
    bool isAtMachine() const;
    /// All that there are, also those that the player hasn't unlocked yet.
    std::vector<std::string> machines() const;

    /// Goes on here, if another device has the account.
    void takeAccount();
    void saveAll();
    /// The server has to know the same of the player as the game does. The player is at home then.
    void expectServerToAgree();

    void savePicture(const std::string& file) const { program.stage()->picture()->save(file); }
    /// The nodes that a touch in the middle of the screen goes to, for whoever wonders why.
    std::string receiver() const;
    std::vector<Target> targets() const { return findTargets(*program.stage()); }

    brisnel::Program program;
    const platform::Shared<sorbel::ScreenNavigationContext> screens;
    const platform::Shared<sorbel::MainViewManager> views;
    const platform::Shared<brisnel::BrisnelConfigModel> catalogue;
    const platform::Shared<brisnel::PlayerStatsModel> stats;
    const platform::Shared<brisnel::BasePlayerModel> wallet;
    int numSpins = 0;
    /// Called after each frame.
    std::function<void()> onFrame = [] {};

private:
    void waitForScreen();
    void waitForPlayer(const std::function<void()>& load);
    std::string summary() const;

    std::string _error;
    int _numLoads = 0;
};
