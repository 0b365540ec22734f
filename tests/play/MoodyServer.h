#pragma once

#include "brisnel/ReleasedContent.h"
#include "platform/files/Files.h"
#include "platform/runtime/Loop.h"
#include "play/Chance.h"
#include "server/Server.h"

#include <map>

/// The server of a game that is played in steps of time. Its date goes on by the same steps. It has bad minutes, in
/// which some endpoints fail, each in a way of its own, and others work.
class MoodyServer : public platform::LoopSource {
public:
    MoodyServer(std::uint32_t seed, platform::files::Path state);

    /// Follows the run of the game that has begun.
    void serve();
    /// Is killed, and comes back with what it has kept.
    void restart();
    /// Has new content from now on: the last machine comes or goes, levels open others, and offers change.
    void release();
    /// Is well from now on, for some minutes at least.
    void recover();
    /// Has no bad minutes until it is told to recover.
    void stayWell();
    /// Has a failure that lasts until it recovers, and tells which.
    std::string failForLong();
    /// From now on, any answer can take that long on the game's clock.
    void answerWithin(double longestMs) { _longestDelay = longestMs; }

    static constexpr double usualDelay = 100;

    int port() const { return _server->port(); }
    server::Server& server() { return *_server; }

    /// In milliseconds, over all runs of the game.
    double now() const { return _now; }
    /// Has as much time pass for it alone.
    void pass(double ms) { _now += ms; }
    /// For how long all has worked that nobody can play without; 0 while something of it doesn't.
    double wellMs() const { return _isWell ? _now - _wellSince : 0; }

    /// For how long nothing at all has failed.
    double faultlessMs() const { return _faults.empty() ? _now - _faultlessSince : 0; }

    void poll() override;

private:
    void tellDate();
    void changeMood();
    void mend();
    void breakSome();
    void order(const std::string& endpoint, const std::string& fault);
    double lateness();

    Chance _chance;
    const platform::files::Path _state;
    brisnel::ReleasedContent _content;
    std::optional<server::Server> _server;

    double _now = 0;
    double _lastPoll = 0;
    std::time_t _firstDate;

    /// What fails now, and how.
    std::map<std::string, std::string> _faults;
    bool _isWell = true;
    double _wellSince = 0;
    double _faultlessSince = 0;
    double _nextMood = 0;
    double _badMinutesEnd = 0;
    bool _isNextAnswerSlow = false;
    double _longestDelay = usualDelay;
};
