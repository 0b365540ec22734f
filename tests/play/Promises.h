#pragma once

#include "brisnel/driver/Driver.h"
#include "server/Server.h"
#include "sorbel/display/view/MainViewManager.h"

#include <map>
#include <set>

namespace brisnel {
class LevelUpDialogView;
}

/// Holds what the screen says against what comes, whatever happens in between: what is bought, the timed bonus, sets of
/// cards, quests, prizes, levels and free spins. The books know the rest.
class Promises {
public:
    /// Follows a run of the game.
    void follow(platform::Bus& bus);
    /// To be called after each frame. Throws when the player gets something else than the screen says.
    void look(brisnel::Driver& driver);
    /// The same for all that was paid for.
    void check(server::Server& server) const;
    /// The player was on another device, and nobody knows here what came there.
    void forget();

private:
    void followOffers(platform::Bus& bus);
    void followSums(platform::Bus& bus);
    void expectDue();
    void lookAt(sorbel::UIDialogView& dialog);
    void lookAtLevels(brisnel::LevelUpDialogView& dialog);
    void lookAtStore(brisnel::Driver& driver);

    std::weak_ptr<sorbel::MainViewManager> _views;

    // All texts here are digits alone, since each language separates them in its own way.

    /// What the player can have from the dialog in front by a tap.
    std::vector<std::string> _offered;
    std::map<std::string, std::string> _offeredByQuest;
    /// What the player has tapped for since the last frame, and what has got into the wallet.
    std::vector<std::string> _due;
    std::vector<std::string> _credits;

    /// What has come, in hundredths of a coin, until the player reads of it.
    std::map<std::string, double> _coinsOfLevels;
    std::map<std::string, double> _coinsOfFreeSpins;
    std::string _prize;

    bool _isAskedToPay = false;
    /// What the offer shows that the player is asked to pay for.
    std::string _sold;
    std::set<std::string> _ordersBefore;
    std::map<std::string, std::string> _soldByOrder;
};
