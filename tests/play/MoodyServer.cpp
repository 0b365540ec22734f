/*
 * Runs a server whose answers go wrong and get well again by a seeded chance, while the game plays
 * against it. The game's loop calls poll, which adds the clock's progress to _now, sets the
 * server's date from it and changes the mood once _nextMood is reached. Good and bad minutes
 * alternate: recover plans both, and changeMood draws new faults until the bad ones end. _faults
 * holds what is broken at the moment, so that a restarted server can be given the same faults.
 * Slowness is the one fault the server isn't told of; it is played out on the game's side, in
 * lateness.
 */
#include "play/MoodyServer.h"

#include "brisnel/common/rest/Server.h"
#include "platform/runtime/Clock.h"

#include <array>
#include <limits>

using namespace platform;

namespace {

constexpr int minute = 60'000;

/// Without these, nobody can start, load what he has, or get to a new machine. An earlier run's changes come first.
constexpr std::array vital{"bootstrap_proto", "config_index",     "get_configuration", "dlc_index",
                           "content",         "orx_oauth_anon",   "orx_oauth_google",  "orx_oauth_facebook",
                           "authorize_proto", "get_player_proto", "save_change",       "get_player_stats_proto"};
// A fault among these alone leaves _isWell as it is.
constexpr std::array others{"session",
                            "tournaments_user",
                            "tournaments_all",
                            "store_catalogue",
                            "verify_receipt",
                            "get_link",
                            "create_link",
                            "get_linked_game",
                            "version_check",
                            "tessikId",
                            "sendPushNotification",
                            "image",
                            "analytics_change",
                            "stats",
                            "logs"};

/// Somebody else answers, and lets nobody through.
constexpr const char* noNetwork = "status=503 date=";
/// An answer that comes late, on the game's clock.
constexpr const char* slow = "slow";
/// The last ones are a stranger's, who answers in the server's place.
constexpr std::array faults{"status=503",       "status=500",       "status=404",       "status=401",
                            "body=cut",         "body=empty",       "body=stalled",     slow,
                            "status=200 date=", "status=401 date=", "status=403 date=", "status=409 date="};

} // namespace

MoodyServer::MoodyServer(std::uint32_t seed, files::Path state)
    : _chance(seed), _state(std::move(state)), _content(_state.parent_path() / "content") {
    constexpr std::time_t newYear = 1'767'225'600, day = 86'400, daysInYear = 365;
    // Soon a sale of coins ends, and tournaments do.
    constexpr std::time_t hourOfChange = 3600, soon = 120;
    // Needed before restart, which tells the server this date. Seed 366 gives day 1 of the year,
    // two minutes before one o'clock.
    _firstDate = newYear + seed % daysInYear * day + hourOfChange - soon;
    restart();
    recover();
    // Others have never met the server when it is well.
    if (seed % 2 == 0)
        _nextMood = 0;
}

void MoodyServer::restart() {
    // The port is kept, so that a game that knows the address finds the new server there. 0 stands
    // for the first start.
    const int port = _server ? _server->port() : 0;
    // The old server has to be gone before the next one opens the same state and port.
    _server.reset();
    _server.emplace(_content.folder(), _state);
    tellDate();
    // A new server knows of no faults, and has to have them before it starts to answer.
    for (const auto& [endpoint, fault] : _faults)
        order(endpoint, fault);
    _server->start(port);
}

void MoodyServer::release() {
    // Each release sets out from the original content, so raised levels and removed machines don't
    // add up.
    _content.restore();
    std::vector<proto::SlotConfig>& machines = _content.catalogue.suites.back().slots;
    if (_chance.upTo(2) == 0) {
        machines.pop_back();
        // It has the last one to itself.
        _content.tournaments.series.pop_back();
    }
    constexpr int mostLevels = 10;
    for (proto::SlotConfig& machine : machines)
        machine.unlockLevel = *machine.unlockLevel + _chance.upTo(mostLevels);

    std::vector<proto::StoreConfig::Offer>& offers = _content.store.offers;
    constexpr int mostPercent = 50;
    offers.front().percentFree = _chance.upTo(mostPercent);
    // The first offer stays, since it has just got its percentage. This needs at least two offers.
    offers.erase(_chance.upTo(2) == 0 ? offers.begin() + 1 : offers.end() - 1);
    _content.release();
}

void MoodyServer::serve() {
    Loop& loop = Loop::current();
    loop.addSource(*this);
    // Time from before this call doesn't count, so _now goes on from where it was even if the
    // clock has begun anew.
    _lastPoll = Clock::current().sinceStart();
    loop.onResultAwaited = [this] { return lateness(); };
    Shared<brisnel::Server>()->asked.add([this](const std::string& endpoint, const Record&) {
        const auto known = _faults.find(endpoint);
        _isNextAnswerSlow = known != _faults.end() && known->second == slow;
    });
}

void MoodyServer::poll() {
    const double time = Clock::current().sinceStart();
    _now += time - std::exchange(_lastPoll, time);
    tellDate();
    if (_now >= _nextMood)
        changeMood();
    // The game's time stands still while it works, however busy the machine is.
    _server->use([](auto&) {});
}

void MoodyServer::tellDate() {
    _server->date().stopAt(_firstDate + static_cast<std::time_t>(_now / 1000));
}

/// In bad minutes, what fails changes all the time.
void MoodyServer::changeMood() {
    if (_now >= _badMinutesEnd)
        return recover();
    mend();
    breakSome();
    // Cut off at the end of the bad minutes, so that recover comes on time.
    _nextMood = std::min(_badMinutesEnd, _now + 1000 + _chance.upTo(minute));
}

void MoodyServer::recover() {
    constexpr int fewestGood = 2 * minute, mostGood = 8 * minute, mostBad = 5 * minute;
    mend();
    _nextMood = _now + fewestGood + _chance.upTo(mostGood - fewestGood);
    // Half of the bad times are short, 15 seconds at most. If both moments coincide, changeMood
    // recovers again at once.
    _badMinutesEnd = _nextMood + _chance.upTo(_chance.upTo(2) == 0 ? mostBad : minute / 4);
}

void MoodyServer::stayWell() {
    recover();
    // poll never gets to this time, so no mood changes any more. recover has to come first, as it
    // sets both fields itself.
    _nextMood = _badMinutesEnd = std::numeric_limits<double>::max();
}

std::string MoodyServer::failForLong() {
    // Ends the changing moods, so that the fault ordered next stays until something mends it.
    stayWell();
    const auto fail = [this](const std::string& endpoint, const char* fault) {
        order(endpoint, _faults[endpoint] = fault);
        return endpoint + " " + fault;
    };
    const int kind = _chance.upTo(3);
    if (kind == 0)
        return fail(_chance.anyOf(others), "status=400");
    _isWell = false;
    if (kind == 1)
        return fail("content", "body=spoiled");
    for (const char* const endpoint : vital)
        fail(endpoint, noNetwork);
    for (const char* const endpoint : others)
        fail(endpoint, noNetwork);
    return "no network";
}

void MoodyServer::mend() {
    // Only a real change moves the two times: _faultlessSince when any fault ends, _wellSince when
    // _isWell was false.
    if (!_faults.empty())
        _faultlessSince = _now;
    for (const auto& [endpoint, fault] : std::exchange(_faults, {}))
        _server->faults().order(endpoint);
    if (!std::exchange(_isWell, true))
        _wellSince = _now;
}

void MoodyServer::breakSome() {
    // Drawn once for each call, so that some bad moments hit few endpoints and others nearly all.
    const int share = 1 + _chance.upTo(10);
    const auto breakSomeOf = [&](const auto& endpoints) {
        for (const char* const endpoint : endpoints)
            if (_chance.upTo(10) < share)
                order(endpoint, _faults[endpoint] = _chance.anyOf(faults));
    };
    breakSomeOf(others);
    if (_chance.upTo(3) == 0)
        return;
    breakSomeOf(vital);
    // Nobody could tell a spoiled balance from a good one. Downloads have a digest.
    if (_chance.upTo(5) == 0)
        order("content", _faults["content"] = "body=spoiled");
    _isWell = false;
}

void MoodyServer::order(const std::string& endpoint, const std::string& fault) {
    if (fault != slow)
        _server->faults().order(endpoint + " times=1000000 " + fault);
}

double MoodyServer::lateness() {
    // The flag is used up here, so one request makes one answer late, by up to 20,000 ms.
    return _chance.upTo(std::exchange(_isNextAnswerSlow, false) ? minute / 3. : _longestDelay);
}
