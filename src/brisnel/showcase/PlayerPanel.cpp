/*
 * Fills a panel with the player, the wallet and the state of the server. The mediator draws
 * everything once when it is registered, then redraws a part when there is news of it. Asking the
 * server is a loop: each answer updates the panel and schedules the next request.
 */
#include "brisnel/showcase/PlayerPanel.h"

#include "brisnel/common/CoinNumberConverterFormatter.h"
#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/common/rest/RestServiceCommand.h"
#include "platform/tween/Playable.h"

using namespace platform;

namespace brisnel {
namespace {

/// Asks the game server whether it knows the session. No answer is an answer, too.
class AskServerCommand : public Described<AskServerCommand, RestServiceCommand> {
public:
    using Described::Described;

protected:
    void onAnswer(const sorbel::RestAnswer& answer) override { tellSender(answer); }
};

/// Without the scheme, for people.
std::string hostOf(std::string url) {
    url.erase(0, url.find("//") + 2);
    return url.substr(0, url.find('/'));
}

} // namespace

void PlayerPanel::onInitialize() {
    // These two hold finished text, not ids to look up.
    for (const auto& text : {_coins, _address})
        text->setTextLocalizationEnabled(false);
}

void PlayerPanel::showPlayer(const std::string& account, std::uint32_t level) {
    constexpr std::size_t shownLetters = 6;
    _account->setTextWithParameters("showcase_player", record({{"id", account.substr(0, shownLetters)}}));
    _level->setTextWithParameters("level", record({{"level", level}}));
}

void PlayerPanel::showWallet(double coins, double diamonds) {
    _coins->setText(CoinNumberConverterFormatter().format(coins));
    _diamonds->setTextWithNumber(diamonds);
}

void PlayerPanel::showServer(const std::string& address, bool isOnline) {
    _server->setText(isOnline ? "showcase_server_on" : "showcase_server_off");
    _address->setText(address);
    _serverOn->setVisible(isOnline);
    _serverOff->setVisible(!isOnline);
}

void PlayerPanelMediator::onRegister() {
    _wallet->coinsUpdated.add(bound<&PlayerPanelMediator::showWallet>(this));
    _wallet->diamondsUpdated.add(bound<&PlayerPanelMediator::showWallet>(this));
    bus().addEventListener(RestEvents::GET_PLAYER_STATS_SUCCESS, bound<&PlayerPanelMediator::showPlayer>(this));
    // The listeners hear only later changes, so what is known already is drawn now; the server
    // counts as online until an answer says otherwise.
    showPlayer();
    showWallet();
    showServer(true);
    askServer();
}

void PlayerPanelMediator::showPlayer() {
    view().showPlayer(_account->value, _stats->xp()->level());
}

void PlayerPanelMediator::showWallet() {
    view().showWallet(_wallet->coins(), _wallet->diamonds());
}

void PlayerPanelMediator::askServer() {
    const Callback<void(const sorbel::RestAnswer&)> onAnswer = bound(this, [this](const sorbel::RestAnswer& answer) {
        constexpr double secondsToNext = 3;
        // Any status but HTTP_0_UNKNOWN means that the server is there, even an error.
        showServer(answer.status != HTTP_0_UNKNOWN);
        // Scheduled only after an answer, so requests don't pile up when the server is slow.
        delayedCall(secondsToNext, bound<&PlayerPanelMediator::askServer>(this));
    });
    // The same callback serves success and failure, or a failed request would end the loop.
    const RestServiceCommandEvent request(RestServiceCommandEvent::SESSION, record(), onAnswer, onAnswer);
    _commands->execute<AskServerCommand>(&request);
}

void PlayerPanelMediator::showServer(bool isOnline) {
    view().showServer(hostOf(_servers->services().gameServerUrl()), isOnline);
}

} // namespace brisnel
