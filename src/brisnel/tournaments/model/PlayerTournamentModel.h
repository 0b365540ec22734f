#pragma once

#include "brisnel/common/PlayersOwn.h"
#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/model/QuestsConditionsModel.h"
#include "brisnel/login/LoginModel.h"
#include "brisnel/tournaments/model/PlayerTournamentHistoryModel.h"
#include "brisnel/tournaments/model/TournamentsModel.h"
#include "platform/context/Bus.h"
#include "platform/runtime/Alarm.h"
#include "platform/runtime/Application.h"
#include "platform/runtime/Wish.h"
#include "proto/Bootstrap.h"

namespace brisnel {

/// The tournament that the player is in. It counts what the player wins at once, before the server does, and knows when
/// the server is to be asked how the others are doing.
class PlayerTournamentModel : public Described<PlayerTournamentModel, Object> {
public:
    PlayerTournamentModel();

    /// None while the player is in none.
    const std::shared_ptr<TournamentEntryModel>& activeTournament() const { return _activeTournament; }
    bool isActivelyPlayingInTournamentForSlot(const std::string& slotId) const;
    void startedPlayingTournamentInSlot(std::shared_ptr<TournamentEntryModel> tournament, const std::string& slotId);
    void leftTournament();
    bool hasRank() const;

    /// A spin on that machine has won so many hundredths of a coin.
    void handleSpin(const std::string& slotId, double coinsWon);
    void handleGamble(const std::string& slotId, double balanceChange);
    /// While it holds, nobody asks the server.
    bool suppressUpdates = false;

    /// Asks for the tournaments of a machine, or for all.
    void requestTournamentUpdate(const std::string& slotId = {});
    /// The server hasn't told, and is asked again in a while.
    Signal<> updateMissed;
    /// Asks how tournaments have ended, as soon as the server knows all that the player has won.
    void requestTournamentHistoryUpdate();
    /// Those that the player has left with a rank, and that the server is still deciding.
    TournamentsModel::Entries awaitedResults() const;
    bool recentlyRequestedSlotUpdate() const;
    bool recentlyRequestedFullUpdate() const;
    /// The least seconds between two requests, and the spins after which there is one.
    proto::TournamentsBootConfig limits() const;

    std::string facebookId() const;

private:
    void askForTournaments();
    void addPoints(double coins);
    void onLevel(std::uint32_t formerLevel, std::uint32_t level);
    /// Asks for it after the end, and again while it isn't there.
    void awaitResult(const std::shared_ptr<TournamentEntryModel>& left, int numRequests = 3);
    void sendTournamentTimeSpent();
    void followLastMinute();
    void refreshSoon();
    void onPaused();
    void onResumed();

    std::shared_ptr<TournamentEntryModel> _activeTournament;
    std::string _activeTournamentSlot;
    std::vector<Alarm> _lastMoments;
    Alarm _refresh;
    std::uint32_t _spinsTillNextSlotUpdateRequest = 0;
    /// In milliseconds since the start, as the requests below; 0 for none yet.
    double _playingSince = 0;
    PlayersOwn<double> _lastSlotUpdateRequestTime;
    PlayersOwn<double> _lastFullUpdateRequestTime;
    PlayersOwn<double> _lastHistoryUpdateRequestTime;
    /// How the tournaments stand that are on: those of this machine, or all of them.
    const std::shared_ptr<Wish> _update = create<Wish>(bound<&PlayerTournamentModel::askForTournaments>(this));
    std::string _slotToUpdate;
    /// Nobody sees then how the others are doing.
    bool _isInBackground = Application::current().isInBackground();
    /// Those whose results the server hasn't told yet.
    PlayersOwn<TournamentsModel::Entries> _leftRankedTournaments;

    Shared<Bus> _bus;
    Shared<KillSwitchService> _switches;
    Shared<BrisnelConfigModel> _config;
    Shared<LoginModel> _logins;
    Shared<PlayerStatsModel> _stats;
    Shared<TournamentsModel> _tournaments;
    Shared<PlayerTournamentHistoryModel> _history;
    Shared<SaveDeltaHelper> _changes;
    Shared<SaveService> _saves;
    Shared<AnalyticsService> _analytics;
    Shared<QuestsConditionsModel> _questFacts;
};

} // namespace brisnel
