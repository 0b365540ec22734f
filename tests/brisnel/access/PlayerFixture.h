#pragma once

#include "brisnel/access/AccessFixture.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "server/State.h"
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
        onAsked("get_player_stats_proto", [this] { ++loads; });
        isLoaded = false;
        context->bus()->on<brisnel::PlayerLoaded>([this] { isLoaded = true; });
        context->start();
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
