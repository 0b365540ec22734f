#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"

namespace proto {
struct Change;
struct PlayerState;
} // namespace proto

namespace brisnel {

/// Brings the changes of the player's state to the server, each once and in their order.
class SaveService : public Described<SaveService, Object> {
public:
    /// Takes a change. From now on it outlasts the end of the game.
    virtual void batchChange(const proto::Change& change) = 0;

    /// Whether changes are on their way, and the server hasn't answered yet.
    virtual bool isSaveToServerInProgress() const = 0;
    /// Whether there is enough to send, it has waited long enough, or someone waits for it.
    virtual bool shouldCommit() const = 0;
    /// Sends what there is. False when it can't, or there is nothing.
    virtual bool commitToServer() = 0;

    /// Whether the caller has just loaded the player, and does so again when the server hadn't all the changes yet.
    enum class Reload { never, ifChanged };
    /// Whether the server has all the changes of the player by now.
    enum class Sync {
        sent,
        /// Some wait here for a session, or for a server that takes them. Whoever has loaded the player completes it.
        notSent,
        /// It has, but hadn't when the player was loaded.
        reloadNeeded
    };
    using SyncCallback = Callback<void(Sync)>;
    /// Sends everything, and before it what an earlier run has left. Calls back once, at the latest when the server
    /// hasn't taken a save.
    virtual void syncSaveToServer(Reload reload, SyncCallback callback) = 0;
    /// Does to a player who was just loaded what the server will do when it takes the changes that wait here.
    virtual void complete(proto::PlayerState& player) const = 0;

    /// Nothing is on its way any more.
    Signal<> saveServiceIdleNotification;
};

} // namespace brisnel
