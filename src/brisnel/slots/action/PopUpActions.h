#pragma once

#include "brisnel/slots/action/WinCyclerActionBase.h"
#include "platform/context/Injector.h"

namespace sorbel {
class AssetReference;
class MainViewManager;
} // namespace sorbel

namespace brisnel {

class WinCyclerPopup;

/// Shows all wins at once, and opens a popup over them: the symbol "name" of "library". Its text "dynamicTextField"
/// rolls up to the sum of the award "dynamicAwardId"; when that is 0, nothing is opened.
///
/// The popup closes when the duration has passed, or with "authoredDuration" when its intro has ended; and always when
/// it is tapped, which also ends the reels' "sound".
class ShowWinCyclerPopUpAction : public Described<ShowWinCyclerPopUpAction, WinCyclerActionBase> {
public:
    void start() override;
    bool isDone() const override;
    void dispose() override;

protected:
    /// How the popup looks and ends.
    struct Manner {
        std::string pack;
        std::string localizableTextElements;
        bool authoredDuration;
        bool noAnimations;
        double animSpeed;
    };
    virtual Manner manner() const;
    virtual std::shared_ptr<WinCyclerPopup> makePopup(std::shared_ptr<AssetReference> symbol) const;

private:
    void fill(const Manner& manner, double amount);
    void onTapped();

    Shared<MainViewManager> _views;
    std::shared_ptr<WinCyclerPopup> _popup;
    bool _authoredDuration = false;
};

/// Lasts as long as its intro.
class ShowCelebrationPopUpAction : public Described<ShowCelebrationPopUpAction, ShowWinCyclerPopUpAction> {
protected:
    Manner manner() const override;
};

/// Tells of more free spins.
class ShowFreeSpinsRetriggerAction : public Described<ShowFreeSpinsRetriggerAction, ShowWinCyclerPopUpAction> {
public:
    /// What the dice say, in place of what was won; 0 for nothing.
    void setFreeSpinsOverride(std::uint32_t numSpins) { _freeSpinsOverride = numSpins; }

protected:
    double getTotalAward(std::string_view awardId) const override;
    std::shared_ptr<WinCyclerPopup> makePopup(std::shared_ptr<AssetReference> symbol) const override;

private:
    std::uint32_t _freeSpinsOverride = 0;
};

} // namespace brisnel
