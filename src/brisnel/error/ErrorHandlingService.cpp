/*
 * Decides what happens when something fails: try again quietly, or ask the player by an alert.
 * What is awaited gets a timed attempt after each failure, and an alert from the third one on if
 * the player is held up by it. All alerts pass through display(), which gathers troubles under a
 * single alert whose button retries them all. Once something awaited has come, withdraw() has to
 * be called, or its attempt and its trouble remain.
 */
#include "brisnel/error/ErrorHandlingService.h"

#include "brisnel/common/FileUtils.h"
#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/AlertEvents.h"
#include "platform/core/Log.h"
#include "platform/runtime/Loop.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {
namespace {

/// None as long as there are no screens.
std::shared_ptr<ScreenNavigationContext> screens() {
    Injector& shared = Injector::current();
    return shared.has<ScreenNavigationContext>() ? shared.get<ScreenNavigationContext>() : nullptr;
}

/// Whoever has a screen doesn't wait for anything but what the way to the next one has asked for.
bool canPlayWithout(const Awaited& awaited) {
    const auto navigation = screens();
    return navigation && navigation->hasScreen() && !navigation->hasSetOutBy(awaited.since);
}

/// A size such as "1.5 GB" as the language has it.
std::string inWordsOf(const TextLocalizer& language, const std::string& size) {
    // "1.5 GB" becomes the text "size_GB" with the number 1.5, as std::stod stops at the space.
    return language.getText("size_" + size.substr(size.find(' ') + 1), std::stod(size));
}

} // namespace

void ErrorHandlingService::tryAgain(const std::shared_ptr<Awaited>& awaited, Cause cause, const std::string& failure,
                                    Retry retry) {
    constexpr int attemptsBeforeAlert = 3;
    constexpr double pauseMs = 2000, longestPauseMs = 15'000;
    logWarn("{}", failure);
    // Counts the failures before this one: the first is retried after 0 ms, the second after 2000,
    // the third after 4000, and from the ninth on after 15000. The timer gets a copy of the retry,
    // as the alert's button may need it too.
    _attempts[awaited.get()].set(std::min(awaited->failures * pauseMs, longestPauseMs), retry);
    // Asked at each failure, so an alert that was held back can still come at a later one, when
    // the player has begun to wait for this.
    if (++awaited->failures < attemptsBeforeAlert || canPlayWithout(*awaited))
        return;
    const auto retryNow = [this, awaited = awaited.get(), retry = std::move(retry)] {
        // Tries only if an attempt is still pending, so the button doesn't start a second one
        // beside it. Taking the entry out first lets a retry that fails at once set a new one.
        if (const auto next = _attempts.extract(awaited); next && next.mapped().isSet())
            retry();
    };
    const bool isServers = cause == Cause::server;
    display(_texts->getText(isServers ? "base_alert_server_error_title" : "base_alert_network_error_title"),
            _texts->getText(isServers ? "base_alert_server_error_message" : "base_alert_network_error_message"),
            {retryNow, awaited.get()});
}

void ErrorHandlingService::displayNetworkError(const std::string& failure, Retry retry, const Object* awaited) {
    logWarn("Network error: {}", failure);
    display(_texts->getText("base_alert_network_error_title"), _texts->getText("base_alert_network_error_message"),
            {std::move(retry), awaited});
}

// Without anything awaited, this trouble can't be withdrawn; it stays until the player chooses a
// button or is led home.
void ErrorHandlingService::displayInstallationError(const std::string& failure, Retry retry) {
    logError("The installation is damaged: {}", failure);
    display(_texts->getText("base_alert_installation_error_title"),
            _texts->getText("base_alert_installation_error_message"), {std::move(retry)});
}

void ErrorHandlingService::displayNotEnoughSpaceError(std::uint64_t requiredBytes, Retry retry) {
    const std::uint64_t space = files::freeBytes(files::storageDirectory());
    const Record sizes{
        {"size", inWordsOf(*_texts, FileUtils::bytesToString(requiredBytes, FileUtils::Rounding::fuzzy))},
        {"space", inWordsOf(*_texts, FileUtils::bytesToString(space))}};
    display(_texts->getText("base_alert_space_error_title"),
            _texts->getTextWithNamedParameters("base_alert_space_error_message", sizes), {std::move(retry)});
}

void ErrorHandlingService::displayRefusedFilesError(Retry retry, const Object* awaited) {
    const Record place{{"place", files::storageDirectory().string()}};
    display(_texts->getText("base_alert_files_error_title"),
            _texts->getTextWithNamedParameters("base_alert_files_error_message", place), {std::move(retry), awaited});
}

void ErrorHandlingService::display(const std::string& title, const std::string& message, Trouble trouble) {
    // Another failure of the same awaited object only replaces its retry, without a new event or
    // alert. Troubles with nothing awaited are never matched, so each is kept.
    const auto known = std::ranges::find_if(
        _troubles, [&](const Trouble& other) { return other.awaited && other.awaited == trouble.awaited; });
    if (known != _troubles.end()) {
        *known = std::move(trouble);
        return;
    }
    _analytics->submitEvent(AnalyticsEvents::EVT_GAME_ERROR_GAMEPLAY, {{title, "error"},
                                                                       {message, "message"},
                                                                       {_build->devicePlatformRegion(), "region"},
                                                                       {_deviceId->deviceId(), "device_id"}});
    _troubles.push_back(std::move(trouble));
    // While an alert is up, a further trouble just joins the list, and the alert keeps the title
    // and message of the first.
    if (std::exchange(_isGuarded, true))
        return;
    Alert alert{.title = title,
                .message = message,
                .buttonLabel = _texts->getText("base_alert_retry_action"),
                .buttonHandler = [this] { retryAll(); },
                .owner = this};
    if (const auto navigation = screens(); navigation && navigation->canGiveUp()) {
        alert.button2Label = _texts->getText("base_alert_home_action");
        alert.button2Handler = [this] { goHome(); };
    }
    bus().tell(ShowNativeAlert{std::move(alert)});
}

void ErrorHandlingService::withdraw(const Object& awaited) {
    _attempts.erase(&awaited);
    // The alert goes only with the last trouble: of two, withdrawing one leaves it up for the
    // other. If nothing was removed, there is nothing to take down.
    if (std::erase_if(_troubles, [&](const Trouble& trouble) { return trouble.awaited == &awaited; }) == 0 ||
        !_troubles.empty())
        return;
    _isGuarded = false;
    bus().tell(WithdrawNativeAlert{.owner = this});
}

void ErrorHandlingService::leadHome() {
    // Whoever needs it may be a part of what ends.
    after(0, bound(this, [this] {
              // Looked up when this runs, not when it was asked for, as the player may be home by
              // then.
              const auto navigation = screens();
              if (!navigation || !navigation->isAway())
                  return;
              bus().tell(WithdrawNativeAlert{.owner = this});
              goHome();
          }));
}

void ErrorHandlingService::retryAll() {
    // What fails again at once brings up the next alert, and isn't tried a second time now.
    _isGuarded = false;
    // The list is emptied before the first retry, so a trouble that a retry reports goes into a
    // new list and doesn't disturb this loop.
    for (const Trouble& trouble : std::exchange(_troubles, {}))
        if (trouble.retry)
            Loop::current().guard(trouble.retry);
}

// Needs a navigation, which leadHome() and the alert's second button check beforehand. Troubles
// over something awaited are dropped; the others, such as a lack of space, are retried once the
// way has been given up.
void ErrorHandlingService::goHome() {
    std::erase_if(_troubles, [](const Trouble& trouble) { return trouble.awaited; });
    screens()->giveUp();
    retryAll();
}

} // namespace brisnel
