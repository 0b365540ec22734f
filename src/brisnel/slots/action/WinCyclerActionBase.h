#pragma once

#include "brisnel/common/action/ActionQueue.h"
#include "brisnel/common/result/Result.h"
#include "proto/ResultActions.h"

namespace brisnel {

class MachineModeView;

/// A step in the presentation of a spin, as the machine's configuration names it: by its class, with a duration and
/// properties.
///
/// When the player wants to go on, BasicSlotModeMediator::stopWinCycle cuts all actions short that are there. Each
/// still gets its turn: what changes the game happens all the same, what is only shown doesn't.
class WinCyclerActionBase : public Described<WinCyclerActionBase, BaseAction> {
public:
    /// What the action presents.
    struct Subject {
        MachineModeView* view;
        std::shared_ptr<const proto::ResultAction> data;
        /// None before the machine's first spin.
        std::shared_ptr<const Result> result;
        /// One of the result's wins, or all of them.
        int winIndex;
        std::uint32_t betLevel;
    };
    static constexpr int allWins = -1;

    /// To be set before the action is queued.
    void setSubject(Subject subject);

    void dispose() override;

protected:
    void onCreated() override;
    virtual void stopWinCycle();
    bool isStopped() const { return _isStopped; }

    MachineModeView& view() const { return *_subject.view; }
    const Subject& subject() const { return _subject; }
    /// Those that the action is about.
    std::vector<const WinningCombination*> wins() const;
    std::vector<const WinningCombination*> allWinsOfSpin() const;
    /// The sum of an award over the wins that the action is about.
    virtual double getTotalAward(std::string_view awardId) const;

    // The properties.
    std::string text(std::string_view name, std::string_view byDefault = {}) const;
    /// True for "true" alone.
    bool flag(std::string_view name, bool byDefault = false) const;
    double number(std::string_view name, double byDefault) const;
    /// Without its fraction; 0 for what is no number.
    int integer(std::string_view name, int byDefault) const;
    /// How often an animation plays: once and then "repeatCnt" times more, or endlessly where that is below 0 or
    /// missing.
    int timesToPlay() const;
    /// One of the texts between commas. A single one takes no draw.
    std::string oneOf(std::string_view name, std::string_view byDefault = {}) const;

private:
    const proto::ResultActionPropertyValue* property(std::string_view name) const;

    Subject _subject{};
    bool _isStopped = false;
};

double sumOf(const WinningCombination& win, std::string_view awardId);

} // namespace brisnel
