#pragma once

#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/model/MachineLobbyModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/download/ResourceDownloadQueue.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Downloads machines while the player does something else: of the suite that the player is in those that can be played
/// and the next one to come, one after the other. Newer versions of what is here already come last. A machine that the
/// player enters is downloaded at once.
class SlotsDownloadingQueue : public Described<SlotsDownloadingQueue, Object> {
public:
    using Queue = std::shared_ptr<ResourceDownloadQueue>;

    /// Begins or goes on with what is to be downloaded.
    void startQueue();
    /// Until then, the network is for what the player waits for: that machine, or something else.
    void standBack(const Queue& awaited = nullptr);

    /// The download of a machine that the player enters, which has begun. None for an unknown machine.
    Queue startAndGetSlotDownloadingQueue(const std::string& slotId);
    /// The same without beginning it.
    Queue getResourceDownloadQue(const std::string& slotId) const;

private:
    void initialize();
    void downloadNext();
    /// What is wanted most; none when everything is there.
    Queue next() const;

    Shared<PlayerStatsModel> _playerStats;
    Shared<MachineLobbyModel> _lobby;

    /// By the ids of their machines, and one for newer versions of what is here.
    std::map<std::string, Queue> _queues;
    /// What is downloaded in the background.
    Queue _current;
    /// The player is on the way into a machine, whose download is not to be held up.
    bool _isPaused = true;
};

class SlotsDownloadingQueueCommand : public Described<SlotsDownloadingQueueCommand, Command> {
public:
    void execute() override { _downloads->startQueue(); }

private:
    Shared<SlotsDownloadingQueue> _downloads;
};

} // namespace brisnel
