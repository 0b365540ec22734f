/*
 * Times how long the quests manager takes to evaluate a hundred quests, without starting the game.
 * An injector of its own holds the few things that the manager needs, with a service that does
 * nothing in place of a real one. The facts are filled in through the same injector that makes the
 * manager, so both use one model.
 */
#include "Measure.h"
#include "brisnel/quests/QuestsManager.h"

using namespace brisnel;

namespace {

class NoQuests : public platform::Described<NoQuests, platform::Object, IQuestsService> {
    void showQuests() override {}
    void claimMilestone(const std::string&, const std::string&) override {}
    void incrementMilestone(const std::string&, double) override {}
};

/// The milliseconds that so many quests take after a spin that moves none of them.
double evaluate() {
    constexpr int numQuests = 100;
    const auto shared = platform::create<platform::Injector>();
    shared->serveApplication();
    shared->mapSingleton<platform::Bus>();
    shared->mapSingleton<QuestsConditionsModel>();
    shared->mapSingleton<IQuestsService, NoQuests>();
    sorbel::Quest quest{.currentMilestone = sorbel::Milestone()};
    quest.currentMilestone->setRewardData(
        R"({"conditions":[{"type":"slot","value":"s1"},{"type":"spin"},{"type":"win_streak","value":"3"}]})");
    QuestsConditionsModel& facts = *shared->get<QuestsConditionsModel>();
    // All hundred entries point to one quest, which is const, so what is timed is a hundred
    // evaluations of the same three conditions.
    facts.questsInProgress.assign(numQuests, std::make_shared<const sorbel::Quest>(quest));
    facts.slotName = "s1g1m1";
    facts.startSpin();
    const auto quests = shared->make<QuestsManager>();
    // Only the evaluation is timed, and only once; seconds times 1000 give milliseconds.
    return 1000 * bench::seconds([&] { quests->evaluateQuestsForProgress(); });
}

// At 60 frames a second, a frame has about 16.7 ms.
constexpr double tenthOfFrameMs = 1.67;
const bool isQuestRegistered = bench::add({"quest_evaluation", "ms", tenthOfFrameMs, evaluate});

} // namespace
