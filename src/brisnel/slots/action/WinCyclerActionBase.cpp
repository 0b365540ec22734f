/*
 * Ties a presentation step to the stop signal and gives subclasses the wins and settings they
 * present. After setSubject has stored the subject, the lookups read from it: wins and awards come
 * from its result, properties from its data. The typed readers build on one another, from property
 * to number to integer to timesToPlay, so a default or a malformed text is dealt with once, low
 * down.
 */
#include "brisnel/slots/action/WinCyclerActionBase.h"

#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/slots/spin/BasicSlotModeMediator.h"
#include "platform/core/Find.h"
#include "sorbel/core/TextUtils.h"

#include <charconv>
#include <cmath>
#include <limits>

namespace brisnel {

void WinCyclerActionBase::onCreated() {
    // Paired with the remove in dispose, which names the same method and object.
    BasicSlotModeMediator::stopWinCycle.add(bound<&WinCyclerActionBase::stopWinCycle>(this));
}

void WinCyclerActionBase::setSubject(Subject subject) {
    _subject = std::move(subject);
    // The duration comes in seconds: 2.5 becomes 2500 ms, and a fraction of a millisecond is
    // dropped. The data is read here, so it can't be null.
    constexpr double msPerSecond = 1000;
    setDuration(static_cast<std::uint32_t>(msPerSecond * _subject.data->duration));
}

void WinCyclerActionBase::dispose() {
    BasicSlotModeMediator::stopWinCycle.remove(bound<&WinCyclerActionBase::stopWinCycle>(this));
    Described::dispose();
}

void WinCyclerActionBase::stopWinCycle() {
    // The flag outlasts the zero duration, so subclasses can still ask isStopped when their turn
    // comes.
    _isStopped = true;
    setDuration(0);
}

std::vector<const WinningCombination*> WinCyclerActionBase::allWinsOfSpin() const {
    // The pointers lead into the result that the subject holds; they are good only as long as that
    // result lives. Before the first spin the list is empty.
    std::vector<const WinningCombination*> wins;
    if (_subject.result)
        for (const WinningCombination& win : _subject.result->wins)
            wins.push_back(&win);
    return wins;
}

std::vector<const WinningCombination*> WinCyclerActionBase::wins() const {
    if (_subject.winIndex == allWins)
        return allWinsOfSpin();
    // A single win needs a result. An index outside its wins makes at() throw.
    return {&_subject.result->wins.at(_subject.winIndex)};
}

double WinCyclerActionBase::getTotalAward(std::string_view awardId) const {
    double total = 0;
    for (const WinningCombination* const win : wins())
        total += sumOf(*win, awardId);
    return total;
}

const proto::ResultActionPropertyValue* WinCyclerActionBase::property(std::string_view name) const {
    return findIn(_subject.data->properties, name, &proto::ResultActionPropertyValue::name);
}

std::string WinCyclerActionBase::text(std::string_view name, std::string_view byDefault) const {
    const auto* const found = property(name);
    return found ? found->value : std::string(byDefault);
}

bool WinCyclerActionBase::flag(std::string_view name, bool byDefault) const {
    const auto* const found = property(name);
    return found ? found->value == "true" : byDefault;
}

double WinCyclerActionBase::number(std::string_view name, double byDefault) const {
    const auto* const found = property(name);
    if (!found)
        return byDefault;
    double value = std::numeric_limits<double>::quiet_NaN();
    // A text that doesn't start with a number, or whose number is out of range, leaves the NaN in
    // place. What follows a number is ignored: "12px" gives 12.
    std::from_chars(found->value.data(), found->value.data() + found->value.size(), value);
    return value;
}

int WinCyclerActionBase::integer(std::string_view name, int byDefault) const {
    const double value = number(name, byDefault);
    // NaN fails this comparison too and so ends as 0, and the cast never meets a value that int
    // can't hold. 2.9 becomes 2, and -2.9 becomes -2.
    return std::abs(value) <= std::numeric_limits<int>::max() ? static_cast<int>(value) : 0;
}

int WinCyclerActionBase::timesToPlay() const {
    const int repeats = integer("repeatCnt", endless);
    return repeats < 0 ? endless : repeats + once;
}

std::string WinCyclerActionBase::oneOf(std::string_view name, std::string_view byDefault) const {
    const std::vector<std::string> all = split(text(name, byDefault));
    return all[all.size() > 1 ? RandomNumberGeneratorUtil::getNextInt(static_cast<std::int32_t>(all.size())) : 0];
}

double sumOf(const WinningCombination& win, std::string_view awardId) {
    double sum = 0;
    for (const ActualAward& award : win.awards)
        if (award.awardId == awardId)
            sum += award.delta;
    return sum;
}

} // namespace brisnel
