/*
 * Runs the rules of the raining money between the shared game and the view. A clicked cloud
 * becomes a pick in the game, is told on the bus and is animated by the view. When that animation
 * ends, the game's state decides between the next round, the end and an offer to retry. The end
 * goes through the view's closing panel to showResults(), which settles the awards, and the
 * dismissed results leave the bonus.
 */
#include "brisnel/slots/rainmoney/RainingMoneyBonusMediator.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/TutorialEvents.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "brisnel/slots/bonus/BonusEnd.h"
#include "sorbel/core/AutoProfiler.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

#include <algorithm>

namespace brisnel {
namespace {

// onRegister() begins the profile under this name and onRemove() ends it, so both have to use the
// same one.
constexpr const char* rainProfile = "RainingMoneyBonus";

} // namespace

void RainingMoneyBonusMediator::onRegister() {
    using Self = RainingMoneyBonusMediator;
    view().bindEvent(RainingMoneyCloudView::CLOUD_CLICKED, bound<&Self::onCloudClicked>(this));
    view().bindEvent(RainingMoneyBonusView::PICK_ANIMATION_COMPLETE, bound<&Self::onPickAnimationComplete>(this));
    view().bindEvent(RainingMoneyBonusView::READY_TO_SHOW_RESULTS, bound<&Self::showResults>(this));
    view().bindEvent(RainingMoneyBonusView::RESULTS_DISMISSED, bound(this, [this] { BonusEnd::leave(_game->modeId); }));
    GameAudioViewEvents::triggerPlayMusic(view(), "Raining_money_loop");
    bus().on<BonusRetryAccepted>(bound<&Self::retry>(this));
    bus().on<BonusRetryDeclined>(bound<&Self::finish>(this));
    bus().tell(BeginProfile{rainProfile, AutoProfilerEnum::FPS});
    bus().tell(ShowTutorial{view().name()});
}

void RainingMoneyBonusMediator::onRemove() {
    bus().tell(EndProfile{rainProfile, AutoProfilerEnum::FPS});
}

// ---- A pick

void RainingMoneyBonusMediator::onCloudClicked(const IDataEvent& event) {
    const auto pick = static_cast<std::size_t>(event.get("pick").integer());
    // May reorder the round's results, so it has to run before they are read below.
    favourFirstTimer(pick);
    const Picks clouds = whatCloudsHave();
    // The clouds and the round are copied before pick(), so that what follows describes the round
    // of the click even if the game has moved on.
    const Picker round = _game->pickerForLevel();
    const std::optional<std::uint32_t> choice = _game->pick(pick);
    if (!choice)
        return;
    BonusPick change{{.modeId = _game->modeId,
                      .pickerLevel = round.level,
                      .pickerIndex = round.index,
                      .choice = *choice,
                      .advance = round.awards[pick].type == PickerResult::Type::ADVANCE}};
    // An empty entry is a cloud without an award: nothing is added to the totals or to the change.
    if (clouds[pick]) {
        view().awarded(*clouds[pick]);
        change.awards = BonusStateHelper::generateProtoAwardsFromPickerAwards({*clouds[pick]});
    }
    view().startPickAnimation(pick, clouds);
    bus().tell(std::move(change));
}

/// Who has never come to the last round picks coins until then, and diamonds there, if there are any.
void RainingMoneyBonusMediator::favourFirstTimer(std::size_t pick) {
    const std::uint32_t flag = _firstTimes->getConfigMapping(endFlag());
    const bool isFirstTimer = !_stats->firstTimeFlagModel()->hasSeen(flag);
    // The flag is marked after isFirstTimer was read; the other way round, a player's first pick
    // in the last round could lose its favour.
    if (isLastRound())
        bus().tell(MarkTutorialSeen{flag});
    std::vector<PickerResult>& results = _game->pickers.at(_game->pickerLevel).awards;
    if (!isFirstTimer || pick >= results.size())
        return;
    const std::string_view favoured =
        isLastRound() ? CommonIdentifiers::AWARD_DIAMONDS : CommonIdentifiers::AWARD_COINS;
    // Turns the whole list until a favoured result lies under the pick. With coins, whammy,
    // diamonds and pick 1 in the last round, one turn gives whammy, diamonds, coins. If there is
    // no such result, as many turns as results restore the order.
    for (std::size_t turn = 0; turn < results.size() && results[pick].name != favoured; ++turn)
        std::ranges::rotate(results, results.begin() + 1);
}

RainingMoneyBonusMediator::Picks RainingMoneyBonusMediator::whatCloudsHave() const {
    Picks clouds;
    for (const PickerResult& result : _game->pickerForLevel().awards)
        clouds.push_back(_game->generateAwardFrom(result));
    return clouds;
}

void RainingMoneyBonusMediator::onPickAnimationComplete() {
    if (!_game->isPickerOver()) {
        view().showStartNextRound();
    } else if (_game->completedAllLevels()) {
        view().triggerNodeEvent("complete", RainingMoneyBonusView::SOUNDS);
        finish();
    } else {
        view().triggerNodeEvent("consolation", RainingMoneyBonusView::SOUNDS);
        offerRetry();
    }
}

void RainingMoneyBonusMediator::offerRetry() {
    // A try that was already paid for makes the offer free, and retry() then takes it off the
    // count.
    bus().tell(OfferBonusRetry{.bonusModeId = _game->modeId,
                               .pickerLevel = _game->pickerLevel,
                               .cost = _game->paidTries > 0 ? 0. : _game->retryCost,
                               .currency = _game->retryCostType,
                               .library = _catalogue->getRainMoneyConfigById(_game->modeId)->bonusPanelsPack});
}

void RainingMoneyBonusMediator::retry() {
    if (_game->paidTries > 0)
        --_game->paidTries;
    _game->redrawLevel();
    view().replayRound();
}

// ---- The end

void RainingMoneyBonusMediator::showResults() {
    if (!_game->awards.empty())
        view().triggerNodeEvent("you_won", RainingMoneyBonusView::SOUNDS);
    GameAudioViewEvents::triggerStopMusic(view());
    // Settled with an empty list too, when nothing was won.
    BonusEnd::settle(_game->modeId, _game->awards);
    view().showResults();
}

} // namespace brisnel
