/*
 * Turns the last result into a row of actions on the view's queue. A trigger selects a list of
 * categories, the best fitting category supplies the actions, and each action is made by its
 * configured name, given its subject and queued. The cycle of single wins goes another way: it
 * queues its own show and hide steps without asking the configuration. Both read the result from
 * the model when called, so the model must hold the new result before then.
 */
#include "brisnel/slots/spin/SpinPresentation.h"

#include "brisnel/slots/action/PatternActions.h"
#include "platform/core/Find.h"
#include "platform/core/Log.h"

namespace brisnel {

void SpinPresentation::start(std::string_view trigger) {
    // A machine without configured actions, an unknown trigger and a list with no fitting category
    // all queue nothing.
    if (!_actions)
        return;
    if (const auto* const actions = findIn(_actions->triggerActions, trigger, &proto::TriggerActions::trigger))
        if (const Category* const category = chooseCategory(actions->categories))
            startActions(*category);
}

/// The one of the highest priority that fits the result.
const SpinPresentation::Category* SpinPresentation::chooseCategory(const std::vector<Category>& categories) const {
    // Only a strictly higher priority replaces the choice, so the first listed wins a tie: of
    // fitting categories with priorities 1, 3 and 3, the second is taken.
    const Category* chosen = nullptr;
    for (const Category& category : categories)
        if ((!chosen || category.priority > chosen->priority) && requirementsMet(category))
            chosen = &category;
    return chosen;
}

bool SpinPresentation::requirementsMet(const Category& category) const {
    const AwardSummary& awards = _model->getAwardSummary();
    const auto bet = static_cast<double>(_model->evaluator().bet());
    // A category without requirements always fits and can serve as the fallback. An award that the
    // result lacks fails at once. The deltas are multiples of the bet: with a bet of 200, a
    // totalDelta of 5 asks for a sum of at least 1000, while patternDelta measures the largest
    // single award instead of the sum.
    return std::ranges::all_of(category.requirements, [&](const proto::CategoryRequirement& required) {
        const ActualAward* const sum = awards.getAwardSum(required.awardId);
        return sum && (!required.level.has() || _model->evaluator().xpLevel() >= required.level) &&
               (!required.totalDelta.has() || sum->delta >= required.totalDelta * bet) &&
               (!required.patternDelta.has() ||
                awards.getAwardMax(required.awardId)->delta >= required.patternDelta * bet);
    });
}

void SpinPresentation::startActions(const Category& category) {
    constexpr int allWins = WinCyclerActionBase::allWins;
    for (const proto::ResultAction& action : category.prePatternActions)
        enqueueWinAction(action, allWins);
    // The index is the place in result->wins, not a count of the cycled ones: if only wins 0 and 2
    // have winCycler, the actions get 0 and 2. One win's actions are all queued before the next
    // win's.
    if (const std::shared_ptr<const Result> result = _model->evaluator().lastResult())
        for (std::size_t index = 0; index < result->wins.size(); ++index)
            if (result->wins[index].symbolCombination->winCycler)
                for (const proto::ResultAction& action : category.patternActions)
                    enqueueWinAction(action, static_cast<int>(index));
    for (const proto::ResultAction& action : category.postPatternActions)
        enqueueWinAction(action, allWins);
}

/// The class map has other classes, too, which are no actions.
void SpinPresentation::enqueueWinAction(const proto::ResultAction& action, int winIndex) {
    const Class* const actionClass = _classMap->getClassByName(action.name);
    // Made without arguments; setSubject supplies what the action works on before it is queued.
    const auto made = actionClass
                          ? std::dynamic_pointer_cast<WinCyclerActionBase>(actionClass->make(std::span<const Value>()))
                          : nullptr;
    if (!made) {
        logError("enqueueWinAction: action class {} not found.", action.name);
        return;
    }
    made->setSubject({.view = &_view,
                      // The configuration lives for as long as one of its actions.
                      .data = std::shared_ptr<const proto::ResultAction>(_actions, &action),
                      .result = _model->evaluator().lastResult(),
                      .winIndex = winIndex,
                      .betLevel = _model->evaluator().betLevel()});
    addActionToQueue(made);
}

void SpinPresentation::addActionToQueue(const std::shared_ptr<WinCyclerActionBase>& action) {
    _view.actionQueue().enqueue(action);
}

void SpinPresentation::cycleWins() {
    constexpr std::uint32_t shownMs = 2000, hiddenMs = 250;
    using Step = SimpleShowHidePatternAction;
    ActionQueue& queue = _view.actionQueue();
    const std::shared_ptr<const Result> result = _model->evaluator().lastResult();
    if (result)
        for (const WinningCombination& win : result->wins) {
            const std::string_view pattern = win.pattern->id;
            // Only patterns whose id contains "line" or "scatter" are cycled, and only for
            // combinations marked winCycler.
            if (!win.symbolCombination->winCycler ||
                (pattern.find("line") == std::string_view::npos && pattern.find("scatter") == std::string_view::npos))
                continue;
            queue.enqueue(create<Step>(_view, Step::Kind::show, result, &win, shownMs));
            queue.enqueue(create<Step>(_view, Step::Kind::hide, result, &win, hiddenMs));
        }
    // Queued even when no win was shown. With two cycled wins it comes after two pairs of steps,
    // given 2000 and 250 ms each.
    queue.enqueue(create<Step>(_view, Step::Kind::restart));
}

} // namespace brisnel
