#pragma once

#include "brisnel/common/TopHUDHold.h"
#include "brisnel/pictures/FacebookDataFetcher.h"
#include "brisnel/tournaments/hud/TournamentTimerProgressMeter.h"
#include "brisnel/tournaments/hud/TournamentsHUDPlayerInfoView.h"
#include "brisnel/tournaments/hud/TournamentsSlotButton.h"
#include "brisnel/tournaments/model/TournamentsModel.h"
#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "brisnel/ui/ScrollingListView.h"

namespace brisnel {

/// The unfolded bar: what there is to win, how much time is left, and the player among those who are next.
class TournamentsMaxHUDView : public Described<TournamentsMaxHUDView, UIView> {
public:
    using Described::Described;

    static void describe(Description<TournamentsMaxHUDView>& pane);

    /// One that has ended has nothing more to tell.
    void setActive(bool isActive);
    bool isActive() const { return _isActive; }
    void update(const TournamentEntryModel& tournament);
    struct Rows {
        TournamentLeaderboardModel::Entries entries;
        std::string playerId;
        std::int64_t minimumScore;
    };
    void updateLeaderBoard(const Rows& rows);
    TournamentsHUDPlayerInfoView& row(std::size_t index) const { return *_rows[index]; }

    double width() const { return _backer->width(); }
    UIButton& minButton() const { return *_btnMin; }
    UIButton& moreButton() const { return *_btnMore; }
    UIButton& tournamentsButton() const { return *_btnTournaments; }
    TournamentTimerProgressMeter& timer() const { return *_timer; }

protected:
    void onInitialize() override;

private:
    bool _isActive = false;
    std::vector<std::shared_ptr<TournamentsHUDPlayerInfoView>> _rows;
    std::shared_ptr<IDisplayElement> _backer;
    std::shared_ptr<UIButton> _btnMin;
    std::shared_ptr<UIButton> _btnMore;
    std::shared_ptr<UIButton> _btnTournaments;
    std::shared_ptr<TextMeterView> _numPlayers;
    std::shared_ptr<TextView> _pool;
    std::shared_ptr<UIGridView> _list;
    std::shared_ptr<TournamentTimerProgressMeter> _timer;
};

/// One of the three best.
class TournamentsMoreHUDTopPlayerView : public Described<TournamentsMoreHUDTopPlayerView, View> {
public:
    using Described::Described;

    static void describe(Description<TournamentsMoreHUDTopPlayerView>& player);

    /// The prize is empty for a place that has none, or that takes more points; then there is no medal, either.
    void show(const TournamentPlayerEntryModel& player, std::size_t place, const std::string& prize);

protected:
    void onInitialize() override;

private:
    void showName(const std::string& facebookId);

    std::shared_ptr<ITextDisplayElement> _name;
    /// Of whom it is.
    std::string _facebookId;
    std::shared_ptr<FacebookDataFetcher> _profile;
    std::shared_ptr<ITextDisplayElement> _score;
    std::shared_ptr<ITextDisplayElement> _prize;
    std::shared_ptr<AnchorView> _rankIndicator;
    std::shared_ptr<AnchorView> _anchorFriend;
    std::shared_ptr<PlayerPicture> _picture;
};

/// What opens over the machine until the next spin: the best players, all prizes, and the tournament's other machines.
class TournamentsMoreHUDView : public Described<TournamentsMoreHUDView, UIView> {
public:
    using Described::Described;

    static void describe(Description<TournamentsMoreHUDView>& pane);

    /// Those of another tournament take the place of the former.
    void populateSlotButtons(const std::vector<std::shared_ptr<SlotModel>>& slots, const std::string& tournamentId,
                             const TournamentPlace& place);
    void updateTopPlayers(const TournamentEntryModel& tournament);
    void setPrizeList(const proto::PrizeTable& prizes);
    void playIntro();

    UIButton& closeButton() const { return *_btnClose; }
    UIButton& tournamentsButton() const { return *_btnTournaments; }

protected:
    void onInitialize() override;

private:
    void showPlace(double position, double share);

    std::string _tournamentOfButtons;
    std::vector<proto::Prize> _shownPrizes;
    std::shared_ptr<UIButton> _btnClose;
    std::shared_ptr<UIButton> _btnTournaments;
    std::shared_ptr<UIGridView> _slots;
    std::shared_ptr<IDisplayElement> _txtSwitchGame;
    std::shared_ptr<TournamentsMoreHUDTopPlayerView> _winner1;
    std::shared_ptr<TournamentsMoreHUDTopPlayerView> _winner2;
    std::shared_ptr<TournamentsMoreHUDTopPlayerView> _winner3;
    std::shared_ptr<ScrollingListView> _prizes;
    std::shared_ptr<IDisplayElement> _slider;
    Rect _track;
};

/// The bar of the tournament on the machine that the player is on. Folded, it leaves the reels their room.
class TournamentsHUDView : public Described<TournamentsHUDView, UIView> {
public:
    /// Free spins play on by themselves: there is only the unfolded bar.
    enum class Panes { all, maxOnly };

    TournamentsHUDView(std::string slotId, Panes panes)
        : Described(nullptr, "tournamentsHUD"), _slotId(std::move(slotId)), _panes(panes) {}

    static void describe(Description<TournamentsHUDView>& hud);

    const std::string& slotId() const { return _slotId; }
    TournamentsMaxHUDView& maxView() const { return *_maxView; }
    TournamentsMoreHUDView& moreView() const { return *_moreView; }

    /// Until then there is nothing to see.
    void appear();
    void setActive(bool isActive);
    void showMinView();
    void showMaxView();
    void showMoreView(bool isShown);
    /// A dialog takes a moment to come.
    void setBlockBackButton();

protected:
    void onInitialize() override;

private:
    void enableFreeButtons();
    void tellWidth();

    Shared<TopHUDHolds> _holds;
    std::string _slotId;
    Panes _panes;
    bool _isMoreShown = false;
    std::shared_ptr<UIButton> _btnMax;
    std::shared_ptr<TournamentsMaxHUDView> _maxView;
    std::shared_ptr<TournamentsMoreHUDView> _moreView;
};

} // namespace brisnel
