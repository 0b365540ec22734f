#include "brisnel/common/Awards.h"
#include "brisnel/common/events/QuestEvents.h"
#include "brisnel/google/GoogleGamesService.h"
#include "brisnel/quests/QuestCommands.h"
#include "kills/Arena.h"
#include "kills/ArenaClient.h"
#include "platform/googlegames/GoogleGames.h"
#include "platform/runtime/Device.h"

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

constexpr double topBetOfNewcomer = 4000;
constexpr double newYear2030 = 1'893'456'000'000, day = 86'400'000;

/// The player's quests come anew as the days pass.
class Quester : public ArenaClient {
public:
    using ArenaClient::ArenaClient;

    void load() {
        injector().mapSingleton<GoogleGamesService>();
        injector().mapAlias<IGoogleGamesService, GoogleGamesService>();
        injector().mapAlias<IQuestsService, GoogleGamesService>();
        commands().map<GiveQuestRewardCommand>();
        commands().map<FilterFailedQuestsCommand, FilterFailedQuests>();
        games().setup(platform::create<sorbel::SorbelGoogleGames>());
        games().init();
        signInThere();
        signIn();
        passTime(100);
    }

    [[noreturn]] void playUntilKilled() {
        report(Rewards());
        while (true)
            play();
    }

    void settle() {
        passTime(30'000);
        report(Rewards{.coins = get<BasePlayerModel>().coins(),
                       .diamonds = get<BasePlayerModel>().diamonds(),
                       .packs = get<PlayerStatsModel>().collectiblesProgress()->totalUnopenedLuckyPacks() * 1.0});
    }

private:
    /// The rewards are for the player whom the account there opens.
    void signInThere() {
        if (!games().isLoggedIn()) {
            games().logIn();
            platform::GoogleGames::shown()->signIn("Robin");
        }
        while (games().accessToken().empty())
            passTime(20);
        get<LoginModel>().addEndpoint(LoginEndpointType::GOOGLE, injector().get<GoogleGamesService>());
        get<AuthPersistentExternalLoginFlags>().setEndpointEnabled(LoginEndpointType::GOOGLE, true);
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

    GoogleGamesService& games() { return get<GoogleGamesService>(); }
};

class QuestKillTest : public Arena {
public:
    explicit QuestKillTest(unsigned seed) : Arena(seed, static_cast<std::time_t>(newYear2030 / 1000), 0) {
        platform::files::setStorageDirectory(folder() / "device");
        platform::Device::current() = platform::Device::of(platform::Device::Profile::android);
    }

    /// Throws when a reward was lost, or came twice.
    void run(int mostKills) {
        constexpr double days = 25;
        const Rewards start = settle();
        while (kills() < mostKills)
            runClient(days * kills() / mostKills);
        const int allKills = kills();
        calmDown();
        // The first time, what was claimed is made up for. The second time, it comes from the server.
        for (int round = 0; round < 2; ++round)
            check(start, settle());
        fmt::print("{} kills and {} quests\n", allKills, _numQuests);
    }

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
        Arena::runClient<Rewards>([&](int pipe, unsigned seed) { work(pipe, seed, newYear2030 + date * day); },
                                  [this](const Rewards& rewards) {
                                      if (_isSettling && rewards != Rewards())
                                          _settled = rewards;
                                  });
    }

    void work(int pipe, unsigned seed, double date) const {
        Quester quester(port(), pipe, seed, date);
        if (!_isSettling)
            quester.dieEarly();
        quester.load();
        if (_isSettling)
            return quester.settle();
        quester.dieLater(100);
        quester.playUntilKilled();
    }

    void check(const Rewards& start, const Rewards& settled) {
        platform::SteppedClock clock(newYear2030 + lastDay * day);
        const platform::Clock::Replacement replacement(clock);
        platform::GamesRecord record;
        record.resume();
        Rewards expected = start;
        _numQuests = 0;
        for (const auto& quest : record.quests()) {
            if (quest.state != platform::GamesRecord::Quest::State::claimed)
                continue;
            ++_numQuests;
            sorbel::Milestone milestone;
            milestone.setRewardData(quest.reward);
            for (const sorbel::RewardData& reward : milestone.rewards()) {
                // Such as "1.5 topBets".
                expected.coins += reward.type == "coins" ? std::stod(reward.value) * topBetOfNewcomer : 0;
                expected.diamonds += reward.type == "diamonds" ? reward.amount : 0;
                expected.packs += reward.type == "collectible_pack";
            }
        }
        if (settled != expected)
            throw std::runtime_error(
                fmt::format("the player has {} coins, {} diamonds and {} packs, and not {}, {} and {}", settled.coins,
                            settled.diamonds, settled.packs, expected.coins, expected.diamonds, expected.packs));
    }

    bool _isSettling = false;
    std::optional<Rewards> _settled;
    int _numQuests = 0;
};

} // namespace

int main(int count, char** arguments) {
    return runKills<QuestKillTest>(count, arguments);
}
