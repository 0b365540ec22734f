#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"

namespace proto {
struct Change;
struct PlayerState;
struct PlayerStats;
} // namespace proto

namespace brisnel {

/// Brings the changes of the player's state to the server, each once and in their order.
class SaveService : public Described<SaveService, Object> {
public:
    /// Takes a change. From now on it outlasts the end of the game.
    virtual void batchChange(const proto::Change& change) = 0;
    /// Whatever changes during the work does so as a whole, or not at all when the game ends meanwhile.
    virtual void batchTogether(const std::function<void()>& work) = 0;

    /// Whether changes are on their way, and the server hasn't answered yet.
    virtual bool isSaveToServerInProgress() const = 0;
    /// Whether there is enough to send, it has waited long enough, or someone waits for it.
    virtual bool shouldCommit() const = 0;
    /// Sends what there is. False when it can't, or there is nothing.
    virtual bool commitToServer() = 0;

    /// Whether the server has all the changes of the player by now. Otherwise some wait here for a session, or for a
    /// server that takes them.
    enum class Sync { sent, notSent };
    using SyncCallback = Callback<void(Sync)>;
    /// Sends everything. Calls back once, at the latest when the server hasn't taken a save.
    virtual void syncSaveToServer(SyncCallback callback) = 0;

    /// Sends what waits here of a player who was just loaded, and calls back when nothing more can be sent now.
    virtual void sendWhatWaits(const proto::PlayerStats& loaded, Callback<void()> completed) = 0;
    /// Does to that player what the server will do when it takes the rest.
    virtual void addWhatWaits(proto::PlayerState& loaded) = 0;

    /// Nothing is on its way any more.
    Signal<> saveServiceIdleNotification;
};

} // namespace brisnel
