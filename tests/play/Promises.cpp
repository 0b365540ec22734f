/*
 * Compares the figures that dialogs show with what reaches the wallet, what events award and what
 * the server has recorded for purchases. follow() hooks into one run's events and wallet, whose
 * callbacks keep a pointer to this object. look() first settles what was tapped for since the
 * previous frame, then reads the dialog in front and watches for a question to pay. Figures that
 * can't be settled within a frame wait in maps, under a quest, level, bonus mode or order, and
 * check() compares the orders with the server's table.
 */
#include "play/Promises.h"

#include "brisnel/collectibles/CollectiblesView.h"
#include "brisnel/common/Awards.h"
#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/events/QuestEvents.h"
#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/progression/LevelUpDialogView.h"
#include "brisnel/quests/QuestDialogView.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "brisnel/store/purchase/MTXService.h"
#include "brisnel/timedbonus/HurryUpDialogView.h"
#include "brisnel/tournaments/dialog/TournamentPopups.h"
#include "platform/billing/Billing.h"
#include "server/State.h"

#include <fmt/format.h>

#include <cctype>

using namespace brisnel;
using platform::Billing;
using platform::Shared;

namespace {

std::string digitsOf(std::string text) {
    // Both "1,250" and "1.250" become "1250". The letter is taken as unsigned because isdigit is
    // undefined for negative values, which bytes of UTF-8 can have.
    std::erase_if(text, [](unsigned char letter) { return !std::isdigit(letter); });
    return text;
}

std::string wholeCoins(double hundredths) {
    // Rounds to the nearest whole coin, so that a tiny error of floating point doesn't make two
    // equal sums differ as text.
    return std::to_string(std::llround(hundredths / proto::coin));
}

void expectSame(const char* what, const std::string& said, const std::string& came) {
    if (said != came)
        throw std::runtime_error(fmt::format("{} is {} on the screen, and {} came", what, said, came));
}

/// The meters there say it once they have counted up.
void expectCounted(const char* what, sorbel::View& view, const std::string& came) {
    for (const auto& meter : view.getChildViewsByClass<sorbel::TextMeterView>())
        if (meter->targetValue() > 0 && meter->currentValue() == meter->targetValue())
            expectSame(what, digitsOf(meter->textElement().text()), came);
}

/// The name of something that each player has.
std::string own(const std::string& name) {
    // The player's id keeps accounts apart that are played one after the other: level 12 of player
    // "p7" is kept under "p7 12".
    return Shared<PlayerStatsModel>()->id + ' ' + name;
}

/// What is paid for and not decided yet: the device's store or the game has it.
std::set<std::string> openOrders() {
    std::set<std::string> orders;
    const platform::files::Path ledger = platform::files::storageDirectory() / "simulated-store/undelivered.json";
    if (exists(ledger))
        for (const nlohmann::json& entry : nlohmann::json::parse(platform::files::read(ledger)))
            orders.insert(nlohmann::json::parse(entry.at("data").get<std::string>()).at("orderId"));
    const PendingPurchases pending(Shared<BrisnelFilePaths>()->appDataDirectory(), Shared<AuthService>()->orxId());
    for (const PurchaseSaveObject& purchase : pending.loadPurchases())
        orders.insert(purchase.orderId);
    return orders;
}

std::string shownBy(Driver& driver, const Billing::Product& product) {
    const auto offer = Shared<MTXService>()->catalog().getProductWithDevicePlatformId(product.id);
    // Stays empty when the catalog doesn't know the product, and lookAtStore() then notes nothing
    // for the order.
    return offer ? digitsOf(driver.execute("text " + offer->id + "/labelAmt").value("text", "")) : "";
}

std::string digitsIn(sorbel::UIDialogView& dialog, const char* label) {
    return digitsOf(dialog.element()->getTextChildElementByName(label)->text());
}

/// Whether the player can have coins or diamonds there. A story doesn't tell how much it brings.
bool isPaid(const QuestDialogView& dialog) {
    const auto& rewards = dialog.quest().currentMilestone->rewards();
    // The kind is compared by its address. The first reward alone decides, and a quest without
    // rewards isn't paid.
    return &dialog.kind() == &questCompleted && !rewards.empty() &&
           (rewards.front().type == CommonIdentifiers::AWARD_COINS ||
            rewards.front().type == CommonIdentifiers::AWARD_DIAMONDS);
}

/// Whether none has been played yet.
bool areFreeSpinsNew(const std::string& modeId) {
    const std::string machine(Shared<BrisnelConfigModel>()->getParentSlotIdForBonusMode(modeId));
    const BonusModeStateData& bonus = *Shared<PlayerStatsModel>()->getSlot(machine)->bonusModeState;
    // For a bonus of another kind this is null, and the answer is no.
    const auto* const freeSpins = std::get_if<FreeSpinModeTypeData>(&bonus.data);
    return freeSpins && freeSpins->playedSpins == 0;
}

} // namespace

// Drops what belonged to the screen of the former run. What is kept by quest, level, bonus mode or
// order stays, since it can be settled in a later run; forget() drops the first three of these,
// but not the orders, which check() compares with the server.
void Promises::follow(platform::Bus& bus) {
    _views = Shared<sorbel::MainViewManager>();
    _isAskedToPay = false;
    _offered.clear();
    _due.clear();
    _prize.clear();
    const Shared<BasePlayerModel> wallet;
    wallet->coinsUpdated.add([this](double before, double now) { _credits.push_back(wholeCoins(now - before)); });
    wallet->diamondsUpdated.add(
        [this](double before, double now) { _credits.push_back(wholeCoins(100 * (now - before))); });
    followOffers(bus);
    followSums(bus);
}

void Promises::forget() {
    _offeredByQuest.clear();
    _coinsOfLevels.clear();
    _coinsOfFreeSpins.clear();
}

void Promises::followOffers(platform::Bus& bus) {
    bus.on([this](const CollectTimedBonus& bonus) {
        // The event comes between two calls of look(), so _offered still holds what the previous
        // frame showed. The next expectDue() looks for it among the credits.
        if (!bonus.isHurried)
            _due = _offered;
    });
    bus.on([this](const TriggerAchievementCategory& achievement) {
        if (achievement.category == "collectiblesTrade")
            _due = _offered;
    });
    bus.on([this](const GiveQuestReward& reward) {
        // Taking the entry out makes a quest's figure due once. A quest whose dialog wasn't read
        // has none, and nothing is expected.
        if (const auto quest = _offeredByQuest.extract(own(reward.quest->questId)))
            _due.push_back(quest.mapped());
    });
}

void Promises::followSums(platform::Bus& bus) {
    bus.on(
        [this](const LevelGained& gained) { _coinsOfLevels[own(std::to_string(gained.level))] = gained.coinsAwarded; });
    bus.on([this](const TriggerAchievementCategory& achievement) {
        if (achievement.category == "tournamentPrize")
            _prize = _credits.back();
    });
    bus.on([this](const BonusEntry& bonus) {
        // A mode that is entered again after some spins starts no new sum, and one that is being
        // counted goes on.
        if (areFreeSpinsNew(bonus.modeId))
            _coinsOfFreeSpins[own(bonus.modeId)] = 0;
    });
    // The first ones may have come on another device.
    bus.on([this](const BonusSpin& spin) {
        if (const auto won = _coinsOfFreeSpins.find(own(spin.modeId)); won != _coinsOfFreeSpins.end())
            for (const proto::Award& award : spin.awards)
                if (award.name == CommonIdentifiers::AWARD_COINS)
                    won->second += amountOf(award);
    });
    // Whose game ended just after the last one is told no sum.
    bus.on([this](const BonusExit& end) {
        // The sum is taken out even if the end tells no awards, so it can't run into the next free
        // spins. Wins of 300, 0 and 1200 hundredths have to end as "15".
        if (const auto won = _coinsOfFreeSpins.extract(own(end.modeId)); won && !end.awards.empty())
            expectSame("what free spins have won", wholeCoins(amountOf(end.awards[0])), wholeCoins(won.mapped()));
    });
}

void Promises::look(Driver& driver) {
    expectDue();
    // Emptied in each frame, so that a dialog that has closed offers nothing any more.
    _offered.clear();
    const auto views = _views.lock();
    if (!views)
        return;
    if (const auto dialog = views->dialogManager().frontMostDialog(); dialog && dialog->isInitialized())
        lookAt(*dialog);
    lookAtStore(driver);
}

void Promises::expectDue() {
    // Both lists are emptied here, so a tap's reward must have come by the next call. Single
    // credits are compared, not their total: "500" and "20" don't make up for an offer of "520".
    // Credits that nobody waits for are no failure.
    const std::vector<std::string> credits = std::exchange(_credits, {});
    for (const std::string& sum : std::exchange(_due, {}))
        if (sum != "0" && std::ranges::count(credits, sum) == 0)
            throw std::runtime_error(fmt::format("the screen offers {}, and {} come", sum, fmt::join(credits, ", ")));
}

void Promises::lookAt(sorbel::UIDialogView& dialog) {
    // The first two dialogs offer something for the next tap. A quest's figure waits under its id
    // until its reward is given, while levels and prizes have already come and are compared at
    // once.
    if (dynamic_cast<const HurryUpDialogView*>(&dialog))
        _offered = {digitsIn(dialog, "labelAmount")};
    else if (dynamic_cast<const CollectiblesView*>(&dialog))
        _offered = {digitsIn(dialog, "txtRewardCoin"), digitsIn(dialog, "txtRewardDiamond")};
    else if (const auto* const quest = dynamic_cast<const QuestDialogView*>(&dialog); quest && isPaid(*quest))
        _offeredByQuest[own(quest->quest().questId)] = digitsIn(dialog, "labelRewardAmt");
    else if (auto* const levels = dynamic_cast<LevelUpDialogView*>(&dialog))
        lookAtLevels(*levels);
    else if (!_prize.empty() && dynamic_cast<const TournamentWinDialogView*>(&dialog))
        expectCounted("a prize", dialog, _prize);
}

/// Some may have come on another device, or before this one.
void Promises::lookAtLevels(LevelUpDialogView& dialog) {
    double coins = 0;
    // The former level was reached before, so counting starts after it: going from 7 to 9 adds up
    // 8 and 9. If one of them is unknown, the sum would be too small, and nothing is compared.
    for (std::uint32_t level = dialog.levelUp().formerLevel + 1; level <= dialog.levelUp().level; ++level) {
        const auto known = _coinsOfLevels.find(own(std::to_string(level)));
        if (known == _coinsOfLevels.end())
            return;
        coins += known->second;
    }
    for (const auto& entry : dialog.getChildViewsByClass<LevelUpCurrencyAwardEntryView>())
        expectCounted("what a level brings", *entry, wholeCoins(coins));
}

void Promises::lookAtStore(Driver& driver) {
    // Compares this frame with the last one, to catch the moments when the question to pay appears
    // and when it goes.
    const bool wasAskedToPay = std::exchange(_isAskedToPay, Billing::asking() != nullptr);
    if (_isAskedToPay && !wasAskedToPay) {
        _sold = shownBy(driver, Billing::asking()->wanted());
        // Orders open before the payment have to be known, to tell the new one from them: with A
        // before and A and B after, B gets the figure in _sold. If the player declines, no order
        // is new and nothing is noted.
        _ordersBefore = openOrders();
    }
    if (wasAskedToPay && !_isAskedToPay && !_sold.empty())
        for (const std::string& order : openOrders())
            if (!_ordersBefore.contains(order))
                _soldByOrder[order] = _sold;
}

void Promises::check(server::Server& server) const {
    server.use([this](server::State& state) {
        for (const auto& row : state.database.run("select orderId, rewards from purchase")) {
            const auto sold = _soldByOrder.find(row[0]);
            // Purchases whose offer wasn't read from the screen are left out.
            if (sold == _soldByOrder.end())
                continue;
            const proto::WalletReward given = *proto::read<proto::RewardList>(row[1]).rewards.at(0).walletReward;
            const auto amount = static_cast<double>(given.amount);
            // Coins are recorded in hundredths already, other amounts whole: 50000 of COINS is
            // compared as "500", and 20 diamonds become 2000 and then "20".
            expectSame("an offer", sold->second, wholeCoins(given.currencyType == "COINS" ? amount : 100 * amount));
        }
    });
}
