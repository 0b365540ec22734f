#pragma once

#include "brisnel/tournaments/TournamentWins.h"
#include "brisnel/tournaments/model/PlayerTournamentHistoryModel.h"
#include "brisnel/ui/FacebookShare.h"
#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/UIButton.h"
#include "sorbel/display/widget/UIGridView.h"

namespace brisnel {

/// A popup about the end of a tournament. The back key does what its first button does.
class TournamentPopupView : public Described<TournamentPopupView, UIDialogView, IViewBlocksAndroidBackButton> {
public:
    static void describe(Description<TournamentPopupView>& popup) { popup.assets<&TournamentPopupView::_position>(); }

    void onBackKey() override { _onBackKey(); }

protected:
    explicit TournamentPopupView(std::string name) : Described(nullptr, std::move(name)) {}

    /// To be called at the set-up, in their order.
    void addButton(UIButton& button, Callback<void()> onPressed);
    std::shared_ptr<IDisplayElementContainer> movingPart() const override { return _position; }

    Shared<Bus> _bus;

private:
    std::shared_ptr<IDisplayElementContainer> _position;
    Callback<void()> _onBackKey;
};

/// The tournament that the player was in is over, and the next one comes.
class TournamentEndedDialogView : public Described<TournamentEndedDialogView, TournamentPopupView> {
public:
    /// The points are those that it takes for a place, if the player has fewer. Then there will be no result.
    TournamentEndedDialogView(std::string slotId, std::string tournamentId, std::int64_t missedPoints = 0)
        : Described("ScreenTournamentEnd"), _slotId(std::move(slotId)), _tournamentId(std::move(tournamentId)),
          _missedPoints(missedPoints) {}

    static void describe(Description<TournamentEndedDialogView>& dialog) {
        using Self = TournamentEndedDialogView;
        dialog.asset("element", {"popupsTournaments", "ScreenTournamentEnd"})
            .assets<&Self::_btnKeepPlaying, &Self::_btnHistory>()
            .extras<&Self::_info>()
            .setUp<&Self::setUp>();
    }

    void onPlacedInFront() override;

protected:
    std::shared_ptr<ITextDisplayElement> _info;

private:
    void setUp();
    void showHistory();

    std::string _slotId;
    std::string _tournamentId;
    std::int64_t _missedPoints;
    Shared<TournamentWins> _wins;
    std::shared_ptr<UIButton> _btnKeepPlaying;
    std::shared_ptr<UIButton> _btnHistory;
};

/// Tells how a tournament has ended that has brought the player no prize.
class TournamentPlaceDialogView : public Described<TournamentPlaceDialogView, TournamentEndedDialogView> {
public:
    explicit TournamentPlaceDialogView(std::shared_ptr<FinishedTournamentModel> tournament)
        : Described("", tournament->id), _tournament(std::move(tournament)) {}

    static void describe(Description<TournamentPlaceDialogView>& dialog) {
        dialog.assets<&TournamentPlaceDialogView::_title>();
    }

    void onPlacedInFront() override;

protected:
    void onInitialize() override;

private:
    std::shared_ptr<FinishedTournamentModel> _tournament;
    std::shared_ptr<ITextDisplayElement> _title;
    Shared<PlayerTournamentHistoryModel> _history;
};

/// Celebrates what the player has won in a tournament. The prize is the player's as soon as the dialog is seen.
class TournamentWinDialogView : public Described<TournamentWinDialogView, TournamentPopupView> {
public:
    explicit TournamentWinDialogView(std::shared_ptr<FinishedTournamentModel> tournament)
        : Described("ScreenTournamentsAward"), _tournament(std::move(tournament)) {}

    static void describe(Description<TournamentWinDialogView>& dialog) {
        using Self = TournamentWinDialogView;
        dialog.asset("element", {"popupsTournaments", "ScreenTournamentsAward"})
            .assets<&Self::_panelTournamentsAward>()
            .asset<&Self::_okButton>({.name = "btn_ok"})
            .assets<&Self::_fbshare>()
            .asset<&Self::_info>({.name = "award_info"})
            .asset<&Self::_awards>({.name = "layoutMenu"});
    }

    void onPlacedInFront() override;

protected:
    void onInitialize() override;

private:
    void showPrize();
    void goOn();

    std::shared_ptr<FinishedTournamentModel> _tournament;
    std::shared_ptr<FacebookShare> _share;
    std::shared_ptr<IDisplayElementContainer> _panelTournamentsAward;
    std::shared_ptr<UIButton> _okButton;
    std::shared_ptr<UIButton> _fbshare;
    std::shared_ptr<ITextDisplayElement> _info;
    std::shared_ptr<UIGridView> _awards;
    Shared<PlayerTournamentHistoryModel> _history;
    Shared<TournamentWins> _wins;
};

} // namespace brisnel
