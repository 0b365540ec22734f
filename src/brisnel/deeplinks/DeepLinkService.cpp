/*
 * Reads the links that reach the application and acts on those with the game's scheme. A store or
 * quest link becomes an action that waits in _action, while the links in startEvents go to the
 * analytics at once. act() runs the waiting action when links are enabled and the player is
 * admitted, so it is tried after each thing that may clear the way: EnableDeepLinks,
 * PlayerAdmitted and a new link.
 */
#include "brisnel/deeplinks/DeepLinkService.h"

#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/DeepLinkEvents.h"
#include "brisnel/common/events/QuestEvents.h"
#include "brisnel/common/events/StoreEvents.h"
#include "platform/runtime/Application.h"
#include "sorbel/core/DataEvent.h"
#include "sorbel/core/TextUtils.h"

#include <charconv>
#include <map>

namespace brisnel {
namespace {

struct Link {
    std::string command;
    std::vector<std::string> arguments;
};

/// None for what isn't one of the game's own: quandrelslots://HOST/COMMAND?ARGUMENTS
std::optional<Link> read(std::string_view text) {
    constexpr std::string_view scheme = "quandrelslots://";
    // The scheme may stand anywhere in the text; whatever comes before it is dropped.
    const std::size_t start = text.find(scheme);
    if (start == std::string_view::npos)
        return {};
    text.remove_prefix(start + scheme.size());
    const std::size_t host = text.find('/');
    if (host == std::string_view::npos)
        return {};
    // With game/store?tab=1 left of the link, the command is "store" and the only argument
    // "tab=1".
    const std::vector<std::string> parts = split(text.substr(host + 1), '?');
    return Link{parts[0], parts.size() > 1 ? split(parts[1], '&') : std::vector<std::string>()};
}

/// The last one that is named; without a number it is the first of the store.
int tabIn(const Link& link) {
    constexpr std::string_view name = "tab=";
    int tab = 0;
    for (const std::string& argument : link.arguments)
        if (argument.starts_with(name)) {
            // from_chars leaves the number alone when no digits follow. Without this reset
            // "tab=3&tab=x" would give 3 and not 0.
            tab = 0;
            std::from_chars(argument.data() + name.size(), argument.data() + argument.size(), tab);
        }
    return tab;
}

const std::map<std::string, const char*, std::less<>> startEvents{
    {"push-notification", AnalyticsEvents::EVT_APP_START_FROMPUSH},
    {"after-install", AnalyticsEvents::EVT_APP_START_AFTERINSTALL},
    {"after-upgrade", AnalyticsEvents::EVT_APP_START_AFTERUPGRADE},
    {"from-url", AnalyticsEvents::EVT_APP_START_FROM_URL},
};

} // namespace

DeepLinkService::DeepLinkService() {
    _bus->on(bound(this, [this](const EnableDeepLinks& event) {
        _isEnabled = event.isEnabled;
        act();
    }));
    _bus->on<PlayerAdmitted>(bound<&DeepLinkService::act>(this));
    Application::current().hearLinks(bound<&DeepLinkService::follow>(this));
}

void DeepLinkService::follow(const std::string& text) {
    const std::optional<Link> link = read(text);
    if (!link)
        return;
    // A store or quest link replaces an action that still waits; any other command leaves it in
    // place.
    if (link->command == "store")
        _action = [this, tab = tabIn(*link)] { _bus->tell(ShowStore{.tab = tab}); };
    else if (link->command == "quest")
        _action = [this] { _bus->tell(OpenQuests()); };
    else if (const auto event = startEvents.find(link->command); event != startEvents.end())
        _analytics->submitEventWithAutoParameters(event->second);
    act();
}

void DeepLinkService::act() {
    // The action is taken out before it runs, so that an event it tells can't lead back here and
    // run it again.
    if (_isEnabled && _action && _admission->isGiven())
        std::exchange(_action, nullptr)();
}

} // namespace brisnel
