#pragma once

#include "brisnel/access/AccessFixture.h"
#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/init/PlayerCommands.h"
#include "brisnel/save/SaveCommands.h"
#include "sorbel/game/ScreenNavigationEvents.h"

/// The client with its player, who is loaded and saved.
class PlayerFixture : public AccessFixture {
protected:
    /// Starts the game on the device, and runs it until the player is there.
    void play() {
        start();
        ASSERT_TRUE(waitFor([&] { return isLoaded; }));
    }
    void start() {
        restart();
        context->addPlayer();
        context->bus()->on([this](const sorbel::SetHome& event) { home = event.screen; });
        loads = 0;
        context->bus()->addEventListener(Request::GET_PLAYER_STATS, [this] { ++loads; });
        isLoaded = false;
        context->bus()->addEventListener(brisnel::RestEvents::GET_PLAYER_STATS_SUCCESS, [this] { isLoaded = true; });
        dispatch(Request(Request::BOOTSTRAP));
        auth().beginAuth();
    }

    brisnel::BasePlayerModel& player() { return get<brisnel::BasePlayerModel>(); }
    brisnel::PlayerStatsModel& stats() { return get<brisnel::PlayerStatsModel>(); }

    /// Does something with what the server keeps.
    void onServer(const std::function<void(server::State&)>& work) { server.use(work); }
    server::Player playerOnServer() {
        server::Player player;
        onServer([&](server::State& state) { player = state.players.find(auth().orxId()); });
        return player;
    }

    bool isLoaded = false;
    int loads = 0;
    std::string home;
};
