/*
 * Signs a player in, reports what the loaded player has, and then makes random changes until the
 * process is killed. Each change is framed by a begun report before it and a done report after it,
 * so that at a kill the reader of the pipe has at most one change open. The free spins, packs and
 * level kept here decide which changes are possible next, so load() has to fill them before play()
 * runs.
 */
#include "kills/Client.h"

#include "brisnel/common/Awards.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "brisnel/tournaments/model/PlayerTournamentHistoryModel.h"
#include "kills/ArenaClient.h"
#include "kills/Player.h"
#include "proto/SaveChange.h"
#include "sorbel/game/GameEvents.h"

using namespace brisnel;

namespace {

constexpr const char* card = "card";
constexpr const char* machine = "s1g1m1";
constexpr const char* suite = "s1";
constexpr const char* bonusMode = "s1g1m1_freespins";
constexpr std::uint32_t highestLevel = 100;

class Client : public ArenaClient {
public:
    Client(int port, int pipe, unsigned seed) : ArenaClient(port, pipe, seed) {
        // Asked for right away, with the result dropped, so that the model is there before load()
        // signs in and not only once takePrize() wants it.
        injector().mapSingleton<PlayerTournamentHistoryModel>();
        get<PlayerTournamentHistoryModel>();
    }

    void load() {
        signIn();
        // The first load may have come between the wallet and the progress, while the server was still at a save of the
        // client before.
        get<PlayerLoader>().load();
        waitForPlayer();

        const auto& wallet = get<BasePlayerModel>();
        const auto& stats = get<PlayerStatsModel>();
        const auto& bonus = stats.getSlot(machine)->bonusModeState;
        // A round of free spins that an earlier run began goes on here; without a bonus mode,
        // freeSpin() begins a new one.
        _freeSpins = bonus ? std::get<FreeSpinModeTypeData>(bonus->data).remainingSpins : 0;
        _packs = stats.collectiblesProgress()->totalUnopenedLuckyPacks();
        _level = stats.xp()->level();
        // Has to come before the first change, since the test compares this player with the one it
        // expects, with or without the change still open.
        report(Report{.kind = Report::Kind::loaded,
                      .player = {.coins = static_cast<std::int64_t>(wallet.coins()),
                                 .diamonds = static_cast<std::int64_t>(wallet.diamonds()),
                                 .cards = stats.collectiblesProgress()->getCollectibleCount(card),
                                 .packs = _packs,
                                 .level = stats.xp()->level(),
                                 .points = static_cast<std::int64_t>(stats.xp()->points()),
                                 .freeSpins = _freeSpins,
                                 .bonusTime = bonusTime(stats)}});
        if (upTo(3) == 0)
            saveRarely();
    }

    void play() {
        for (int changes = upTo(6); changes > 0; --changes)
            change();
        if (upTo(50) == 0)
            get<SaveDeltaHelper>().flush();
        // A pause can last over several rounds, as the resume below comes by a chance of its own.
        // That one is also told when nothing was paused.
        if (upTo(50) == 0)
            bus().tell(sorbel::GamePaused{});
        passTime(upTo(100));
        if (upTo(3) == 0)
            bus().tell(sorbel::GameResumed{});
    }

private:
    /// Has changes sent only now and then, and makes so many that their file is no longer replaced for each.
    void saveRarely() {
        get<SaveServiceAwareBehavior>().configure({}, get<AuthService>());
        for (int changes = 0; changes < 500; ++changes)
            change();
    }

    void change() {
        const int amount = 1 + upTo(1'000'000);
        switch (upTo(7)) {
        case 0:
            // The gain has to be the sum of the awards. An amount of 1 makes it -499 coins, one of
            // 2000 makes it 1500.
            record({.gain = {.coins = amount - 500, .points = 10}},
                   proto::SpinChange{.machineId = machine,
                                     .suiteId = suite,
                                     .awards = {proto::coins(-500), proto::coins(amount), proto::xp(10)},
                                     .betAmount = 500});
            break;
        case 1: {
            // The level rises by 0 to 2 and stops at the highest: at 99, a draw of 2 gives 100.
            // When it doesn't rise, Change::appliedTo() still adds the coins but leaves the points
            // alone. _level is set here because record() keeps only spins and packs up to date.
            const proto::XP xp{.level = std::min(_level + upTo(3), highestLevel), .points = upTo(1000)};
            _level = xp.level;
            record({.gain = {.coins = amount, .points = static_cast<std::int64_t>(*xp.points)}, .level = *xp.level},
                   proto::LevelUpChange{.xp = xp, .coinsToAward = amount});
            break;
        }
        case 2:
            luckyPack(amount);
            break;
        case 3:
            freeSpin(amount);
            break;
        case 5:
            takePrize();
            break;
        case 4:
            // The amount serves as the time of collecting, too. It can be lower than the time
            // before, as the new one simply replaces the old.
            record({.gain = {.coins = amount}, .bonusTime = amount},
                   proto::CollectBonusChange{.bonusType = "minor",
                                             .suiteId = suite,
                                             .award = {{.name = "COINS", .value = std::to_string(amount)}},
                                             .timestamp = amount});
            break;
        default:
            // Paid for, and so there at once.
            record({.gain = {.diamonds = -1}, .bonusTime = 0},
                   proto::CollectBonusChange{.bonusType = "minor",
                                             .suiteId = suite,
                                             .award = {{.name = "DIAMONDS", .value = "-1"}},
                                             .timestamp = 0});
        }
    }

    // NaN stands for no time and becomes 0, as in Player::bonusTime. Casting it to an integer
    // would be undefined.
    static std::int64_t bonusTime(const PlayerStatsModel& stats) {
        const double time = stats.getSuiteProgress(suite)->minorTimeStamp;
        return std::isnan(time) ? 0 : static_cast<std::int64_t>(time);
    }

    /// Some are won, and then opened one by one.
    void luckyPack(int diamonds) {
        // _packs changes only in record(), so both lines see the same state. With none left, 3 may
        // be won without cards; the next three calls then open one each, for 1 to 3 cards and the
        // diamonds.
        const int packs = _packs == 0 ? 1 + upTo(5) : -1;
        const int cards = _packs == 0 ? 0 : 1 + upTo(3);
        proto::CollectiblesChange change{.luckyPackDeltas = {{.name = machine, .value = std::to_string(packs)}}};
        if (cards > 0) {
            change.walletDeltas = {proto::diamonds(diamonds)};
            change.collectibleItemAwardDeltas = {{.name = card, .value = std::to_string(cards)}};
        }
        record({.gain = {.diamonds = cards > 0 ? diamonds : 0, .cards = cards, .packs = packs}}, std::move(change));
    }

    /// The spins of an earlier run may have won a tournament.
    void takePrize() {
        auto& tournaments = get<PlayerTournamentHistoryModel>();
        const auto won = tournaments.findUnclaimed();
        if (!won)
            return;
        // A prize doesn't pass through record(), so claim() gets the same pair of reports here.
        // Without begun, a kill during the claim would leave coins that the test can't explain.
        report(Report{.kind = Report::Kind::begun,
                      .change = {.gain = {.coins = static_cast<std::int64_t>(amountOf(won->award))}}});
        tournaments.claim(*won);
        report(Report{.kind = Report::Kind::done});
    }

    /// They begin, go on or end.
    void freeSpin(int coins) {
        if (_freeSpins == 0) {
            const int spins = 1 + upTo(20);
            const FreeSpinModeTypeData data{.remainingSpins = static_cast<std::uint32_t>(spins)};
            const BonusModeStateData state{.modeId = bonusMode, .reelPositions = {0}, .data = data};
            record({.gain = {.freeSpins = spins}},
                   proto::EnterBonusModeChange{
                       .machineId = machine, .suiteId = suite, .state = BonusStateHelper::toProto(state)});
        } else if (upTo(20) == 0) {
            // Leaving early forfeits all spins that are left, so the gain takes away exactly that
            // many.
            record({.gain = {.freeSpins = -_freeSpins}},
                   proto::ExitBonusModeChange{.machineId = machine, .suiteId = suite, .modeId = bonusMode});
        } else {
            // Each spin uses up one, so a retrigger of 5 gains 4 and none gains -1. From 1 left,
            // that makes 0, and the next call begins a new round.
            const int retrigger = upTo(5) == 0 ? 5 : 0;
            record({.gain = {.coins = coins, .freeSpins = retrigger - 1}},
                   proto::FreeSpinBonusChange{.machineId = machine,
                                              .suiteId = suite,
                                              .modeId = bonusMode,
                                              .awards = {proto::coins(coins)},
                                              .retrigger = retrigger});
        }
    }

    // The order matters: killed between the two reports, the change may be saved or not, and the
    // test accepts both. Were done told first, a change lost in the kill would count as saved.
    template <class Details>
    void record(const Change& change, Details details) {
        report(Report{.kind = Report::Kind::begun, .change = change});
        get<SaveDeltaHelper>().record(std::move(details));
        _freeSpins += change.gain.freeSpins;
        _packs += change.gain.packs;
        report(Report{.kind = Report::Kind::done});
    }

    std::int64_t _freeSpins = 0;
    std::int64_t _packs = 0;
    std::uint32_t _level = 0;
};

} // namespace

void playUntilKilled(const std::filesystem::path& storage, int port, int pipe, unsigned seed) {
    platform::files::setStorageDirectory(storage);
    Client client(port, pipe, seed);
    client.dieEarly();
    client.load();
    client.dieLater(400);
    // The loop has no exit, which the [[noreturn]] of the declaration relies on.
    while (true)
        client.play();
}
