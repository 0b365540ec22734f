#include "brisnel/access/AccessContext.h"
#include "brisnel/common/Awards.h"
#include "brisnel/common/events/QuestEvents.h"
#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/google/GoogleGamesService.h"
#include "brisnel/quests/QuestCommands.h"
#include "kills/Arena.h"
#include "platform/extension/NativeAlert.h"
#include "platform/googlegames/GoogleGames.h"
#include "platform/runtime/Device.h"
#include "platform/runtime/Loop.h"
#include "sorbel/core/ServerTime.h"

// A player completes one quest after the other, and claims what it brings, while the game and the server are killed
// again and again. In the end the player must have exactly what the games service says was claimed.

using namespace brisnel;

namespace {

/// What quests have brought. The client tells it in the end, and before that an empty one when the player is there.
struct Rewards {
    double coins = 0;
    double diamonds = 0;
    double packs = 0;

    bool operator==(const Rewards&) const = default;
};

constexpr double newYear2030 = 1'893'456'000'000, day = 86'400'000;

/// The player's quests come anew as the days pass.
class Quester {
public:
    Quester(int port, double date, unsigned seed)
        : _random(seed), _clock(date), _context(platform::create<AccessContext>(port)) {
        _loop.onFrame = [](double) { sorbel::ServerTime::instance().update(); };
        _context->addPlayer();
        platform::Injector& shared = *_context->injector();
        shared.mapSingleton<GoogleGamesService>();
        shared.mapAlias<IQuestsService, GoogleGamesService>();
        _context->commandMap()->map<GiveQuestRewardCommand>(GiveQuestReward::TYPE);
        _context->commandMap()->map<FilterFailedQuestsCommand>(FilterFailedQuests::TYPE);
    }

    void load() {
        bool isLoaded = false;
        _context->bus()->addEventListener(RestEvents::GET_PLAYER_STATS_SUCCESS, [&] { isLoaded = true; });
        games().setup(platform::create<sorbel::SorbelGoogleGames>());
        games().init();
        _context->bus()->dispatchEvent(RestServiceCommandEvent(RestServiceCommandEvent::BOOTSTRAP));
        get<AuthService>().beginAuth();
        while (!isLoaded || !get<BasePlayerModel>().isInitialized())
            passTime(20);
        if (!games().isLoggedIn()) {
            games().logIn();
            platform::GoogleGames::shown()->signIn("Robin");
        }
        passTime(100);
    }

    void play() {
        const auto& quests = get<QuestsConditionsModel>();
        if (!quests.questsWithPendingRewards.empty()) {
            const sorbel::Quest& quest = *quests.questsWithPendingRewards.front();
            games().claimMilestone(quest.questId, quest.currentMilestone->milestoneId);
        } else if (!quests.questsInProgress.empty()) {
            const auto quest = quests.questsInProgress[upTo(static_cast<int>(quests.questsInProgress.size()))];
            games().showQuests();
            platform::GoogleGames::shown()->choose(quest->questId);
            games().incrementMilestone(quest->currentMilestone->eventId, quest->currentMilestone->targetProgress);
        }
        passTime(upTo(100));
    }

    Rewards settle() {
        passTime(30'000);
        return {.coins = get<BasePlayerModel>().coins(),
                .diamonds = get<BasePlayerModel>().diamonds(),
                .packs = get<PlayerStatsModel>().collectiblesProgress()->totalUnopenedLuckyPacks() * 1.0};
    }

    int upTo(int end) { return std::uniform_int_distribution(0, end - 1)(_random); }

private:
    template <class T>
    T& get() {
        return *_context->injector()->get<T>();
    }
    GoogleGamesService& games() { return get<GoogleGamesService>(); }

    void passTime(double ms) {
        _loop.advance(ms);
        if (auto* alert = platform::NativeAlert::visible())
            alert->press();
    }

    std::mt19937 _random;
    platform::SteppedClock _clock;
    platform::Clock::Replacement _replacement{_clock};
    platform::Loop _loop{&_clock};
    std::shared_ptr<AccessContext> _context;
};

class QuestKillTest {
public:
    explicit QuestKillTest(unsigned seed) : _arena(seed, static_cast<std::time_t>(newYear2030 / 1000), 0) {
        platform::files::setStorageDirectory(_arena.folder() / "device");
        platform::Device::current() = platform::Device::of(platform::Device::Profile::android);
    }

    /// Throws when a reward was lost, or came twice.
    void run(int kills) {
        constexpr double days = 25;
        const Rewards start = settle();
        while (_arena.kills() < kills)
            runClient(days * _arena.kills() / kills);
        const int allKills = _arena.kills();
        _arena.calmDown();
        // The first time, what was claimed is made up for. The second time, it comes from the server.
        for (int round = 0; round < 2; ++round)
            check(start, settle());
        fmt::print("{} kills and {} quests\n", allKills, _numQuests);
    }

    int kills() const { return _arena.kills(); }

private:
    static constexpr double lastDay = 26;

    /// What the player has in the end.
    Rewards settle() {
        _isSettling = true;
        while (std::exchange(_settled, std::nullopt), runClient(lastDay), !_settled) {
        }
        _isSettling = false;
        return *_settled;
    }

    void runClient(double date) {
        bool isLoaded = false;
        _arena.runClient([&](int pipe, unsigned seed) { work(pipe, seed, newYear2030 + date * day); },
                         [&](int pipe) {
                             Rewards rewards;
                             while (read(pipe, &rewards, sizeof rewards) == sizeof rewards) {
                                 isLoaded = true;
                                 if (_isSettling && rewards != Rewards())
                                     _settled = rewards;
                             }
                             return isLoaded;
                         });
    }

    void work(int pipe, unsigned seed, double date) const {
        const auto report = [pipe](const Rewards& rewards) {
            if (write(pipe, &rewards, sizeof rewards) != sizeof rewards)
                _exit(1);
        };
        Quester quester(_arena.port(), date, seed);
        if (!_isSettling && quester.upTo(3) == 0)
            dieAtFileOperation(1 + quester.upTo(60));
        quester.load();
        if (_isSettling)
            return report(quester.settle());
        report({});
        if (quester.upTo(3) > 0)
            dieAtFileOperation(1 + quester.upTo(100));
        while (true)
            quester.play();
    }

    void check(const Rewards& start, const Rewards& settled) {
        platform::SteppedClock clock(newYear2030 + lastDay * day);
        const platform::Clock::Replacement replacement(clock);
        Rewards expected = start;
        _numQuests = 0;
        for (const auto& quest : platform::GamesRecord().quests()) {
            if (quest.state != platform::GamesRecord::Quest::State::claimed)
                continue;
            ++_numQuests;
            sorbel::Milestone milestone;
            milestone.setRewardData(quest.reward);
            for (const sorbel::RewardData& reward : milestone.rewards()) {
                expected.coins += reward.type == "coins" ? reward.amount : 0;
                expected.diamonds += reward.type == "diamonds" ? reward.amount : 0;
                expected.packs += reward.type == "collectible_pack";
            }
        }
        if (settled != expected)
            throw std::runtime_error(
                fmt::format("the player has {} coins, {} diamonds and {} packs, and not {}, {} and {}", settled.coins,
                            settled.diamonds, settled.packs, expected.coins, expected.diamonds, expected.packs));
    }

    Arena _arena;
    bool _isSettling = false;
    std::optional<Rewards> _settled;
    int _numQuests = 0;
};

} // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        fmt::print(stderr, "usage: quest_kills KILLS SEED\n");
        return 2;
    }
    const unsigned seed = std::stoul(arguments[2]);
    QuestKillTest test(seed);
    try {
        test.run(std::stoi(arguments[1]));
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "seed {}, after {} kills: {}\n", seed, test.kills(), error.what());
        return 1;
    }
}
