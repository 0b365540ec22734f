#pragma once

#include "platform/context/Command.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/game/ScreenFactory.h"

#include <map>
#include <optional>

namespace sorbel {

/// Changes the screen that the player sees, one at a time. Screens are known by their keys.
///
/// A change that fails, however that comes, ends: the log says why, ScreenFailed tells the
/// application, and the player goes on to the next screen that was asked for, back to the last one, or home.
class ScreenNavigationContext : public Described<ScreenNavigationContext, Actor> {
public:
    ScreenNavigationContext();

    /// The player goes on to another screen, which is yet to be loaded.
    Signal<> signalScreenLeft;
    /// Tells the screen's name, and the milliseconds since the navigation to it began.
    Signal<const std::string&, double> signalScreenEntered;

    /// The screen may be mapped later, as long as it is before goHome().
    void setHome(const std::string& key);
    /// Empty until it is set.
    const std::string& getHome() const { return _home; }

    void mapScreenTemplateFactory(const std::string& key, std::shared_ptr<ScreenFactory> factory);
    /// Has a screen made by the factory of another.
    void mapScreenToTemplate(const std::string& screenKey, const std::string& templateKey);
    void unmapScreen(const std::string& key);

    /// Throws when the home screen isn't mapped.
    void goHome();
    /// A transition dialog covers the change: the former screen stays behind it until the new one is there. A
    /// navigation that is asked for during another follows it; of several, the last. Closing the dialog before the new
    /// screen is made gives up the change, which is no failure then.
    void goToScreen(const ScreenNavigationPath& path, std::shared_ptr<TransitionDialogView> transition = nullptr);
    /// Whether the player is at a screen that isn't home, or on the way from one screen to such a one.
    bool isAway() const;
    bool canGiveUp() const { return isChangingScreen() && isAway(); }
    /// Goes home at once, also in the middle of a change.
    void giveUp();
    void onLeaveScreen(const std::string& originScreenKey, const std::string& directionKey);

    /// The key that the current screen's factory is mapped to. Empty before there is a screen.
    const std::string& getCurrentScreenKey() const { return _currentScreenKey; }
    /// Whether there is a screen, or one is on its way.
    bool hasScreen() const { return _current || _mainViewManager->currentScreenView(); }
    bool isChangingScreen() const { return _current.has_value(); }
    /// Whether the player is on the way to the next screen, and had set out by that time since the start.
    bool hasSetOutBy(double time) const { return _current && _current->startTime <= time; }
    /// Leaves the current screen, also in the middle of a change, and goes nowhere. So whoever does that has seen to it
    /// that somebody asks for the next one.
    void justUnloadScreen();

    /// Keeps a transition dialog for whoever asks for it by its name.
    void addCachedLoadingView(const std::string& name, std::shared_ptr<TransitionDialogView> view);
    std::shared_ptr<TransitionDialogView> getCachedLoadingView(const std::string& name) const;

private:
    struct Navigation {
        ScreenNavigationPath path;
        std::shared_ptr<TransitionDialogView> transition;
        std::shared_ptr<ScreenFactory> factory;
        double startTime;
        /// The loader of the former screen has let go, and that of the new one has begun.
        bool hasLeft = false;
        std::shared_ptr<ScreenView> screen = nullptr;
    };

    std::shared_ptr<ScreenFactory> factoryOf(const std::string& screenKey) const;
    void begin();
    /// Something that the current change does now or later. What it throws ends the change; once that has ended, it
    /// does nothing.
    Callback<void()> step(std::function<void()> work);
    void leaveScreen();
    void loadScreen();
    void createScreen();
    void showScreen();
    void enterScreen();
    void onViewDisposed(const View& view);
    /// What still happens on its account does nothing any more.
    Navigation endChange();
    void fail(const std::string& why);
    /// Somebody doesn't want to go there any more.
    void giveUpChange();
    /// Ends the current change before its screen is there.
    void abandon();
    void clearUpAfter(const Navigation& failed);
    void goBackFrom(const std::string& failed);

    Shared<MainViewManager> _mainViewManager;
    std::string _home;
    std::map<std::string, std::shared_ptr<ScreenFactory>> _factories;
    std::map<std::string, std::string> _templates;
    std::map<std::string, std::shared_ptr<TransitionDialogView>> _cachedLoadingViews;
    std::string _currentScreenKey;
    std::shared_ptr<ScreenLoader> _currentLoader;
    std::optional<Navigation> _current;
    std::optional<Navigation> _next;
    /// Counts the changes, so that none is taken for another.
    std::uint64_t _change = 0;
    ScreenNavigationPath _lastEntered;
};

} // namespace sorbel
