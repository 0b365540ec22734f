#pragma once

#include "brisnel/driver/Driver.h"
#include "server/Server.h"
#include "sorbel/display/view/MainViewManager.h"

#include <map>
#include <set>

/// Holds what came against what the screen had promised, whatever has happened in between. The books know the rest.
class Promises {
public:
    /// Follows a run of the game.
    void follow(platform::Bus& bus);
    /// To be called after each frame.
    void look(brisnel::Driver& driver);
    /// Throws when a payment has brought something else than the offer showed.
    void check(server::Server& server) const;

private:
    std::weak_ptr<sorbel::MainViewManager> _views;

    bool _isAskedToPay = false;
    /// What the offer shows that the player is asked to pay for. All sums here are digits alone, since each language
    /// separates them in its own way.
    std::string _offered;
    std::set<std::string> _ordersBefore;
    std::map<std::string, std::string> _offeredByOrder;

    /// While the player is offered to have the timed bonus now.
    std::string _timedBonus;
};
