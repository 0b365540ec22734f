/*
 * Fetches a list of servers, offers a button for each and tells ServerChosen when one is picked. A
 * failed transfer and a list without a usable line both end in tryAgain(), which gives the error
 * service a callback to request the list anew. The splash is hidden while the question is open.
 */
#include "brisnel/devops/GameServerPicker.h"

#include "brisnel/common/events/SplashEvents.h"
#include "platform/display/DisplayList.h"
#include "sorbel/core/TextUtils.h"

namespace brisnel {
namespace {

/// The splash would hide the question.
void showSplash(bool isVisible) {
    if (const auto splash = DisplayList::current()->nativeStage()->childNamed(SplashEvents::SPLASH_NAME))
        splash->setVisible(isVisible);
}

} // namespace

std::map<std::string, std::string> readServerList(std::string_view text) {
    std::map<std::string, std::string> servers;
    for (std::string line : split(text, '\n')) {
        // Lines may end in CR LF, and the CR would otherwise stay at the end of the address.
        if (line.ends_with('\r'))
            line.pop_back();
        const std::vector<std::string> parts = split(line, '=');
        if (parts.size() > 1 && !parts[0].empty())
            servers[parts[0]] = parts[1];
    }
    return servers;
}

void GameServerPicker::onCreated() {
    _transport->completed.add(bound<&GameServerPicker::showServers>(this));
    _transport->failed.add(bound<&GameServerPicker::tryAgain>(this));
}

void GameServerPicker::requestServers() {
    _transport->start({_options->serverList});
}

void GameServerPicker::tryAgain(const std::string& why) {
    _errors->tryAgain(_list, ErrorHandlingService::Cause::network, "There is no list of servers: " + why,
                      [this] { requestServers(); });
}

void GameServerPicker::showServers() {
    std::vector<PlainDialog::Button> servers;
    // The map sorts the buttons by key, though what they show is the address.
    for (const auto& [key, url] : readServerList(_transport->takeBody()))
        servers.push_back({url, [this, url] { choose(url); }});
    if (servers.empty())
        return tryAgain("it is empty");
    // A list has come, so what was reported for an earlier failure no longer holds.
    _errors->withdraw(*_list);
    showSplash(false);
    _dialog = create<PlainDialog>("Select a Server", "", std::move(servers));
}

void GameServerPicker::choose(const std::string& url) {
    _dialog->close();
    showSplash(true);
    _options->setServer(url);
    bus().tell(ServerChosen{});
}

} // namespace brisnel
