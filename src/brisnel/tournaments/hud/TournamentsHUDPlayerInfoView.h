#pragma once

#include "brisnel/pictures/PlayerPicture.h"
#include "platform/tween/Playable.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/TextMeterView.h"

namespace brisnel {

/// A player in the bar on the machine: the rank, the points and the picture.
class TournamentsHUDPlayerInfoView : public Described<TournamentsHUDPlayerInfoView, View> {
public:
    TournamentsHUDPlayerInfoView() : Described(nullptr, "tournamentsHUDPlayerInfo") {}

    static void describe(Description<TournamentsHUDPlayerInfoView>& row) {
        using Self = TournamentsHUDPlayerInfoView;
        row.asset("element", {"tournamentsHud", "_Components_Component_PlayerInfo"})
            .assets<&Self::_content, &Self::_tournRankMessage>()
            .asset<&Self::_rank>({.name = "rankAmount"})
            .assets<&Self::_rankIndicator, &Self::_anchorFriend>()
            .asset<&Self::_points>({.name = "txt_pointsAmount"})
            .assets<&Self::_backer, &Self::_spinner>()
            .extras<&Self::_pointEffect>();
    }

    /// Somebody with a rank, or with 0 for none.
    void update(std::uint32_t rank, std::int64_t points);
    /// Somebody who needs so many points for a rank.
    void setUnranked(std::int64_t missingPoints);
    void setIsPlayer(bool isPlayer) { _backer->startAnimation(isPlayer ? "player" : "default"); }
    PlayerPicture& picture() const { return *_picture; }

    /// Draws attention to the row, after so many seconds.
    void playAnimation(double delay);
    /// Has the points roll from what they were to what is shown.
    void coinUpdateAnimation(std::int64_t oldScore);
    /// Whoever is ahead is yet to come from the server.
    void showSpinner(bool isShown) { _spinner->setVisible(isShown); }

protected:
    void onInitialize() override;

private:
    void showRank(bool isRanked);

    std::shared_ptr<IDisplayElementContainer> _content;
    std::shared_ptr<ITextDisplayElement> _tournRankMessage;
    std::shared_ptr<TextView> _rank;
    std::shared_ptr<AnchorView> _rankIndicator;
    std::shared_ptr<AnchorView> _anchorFriend;
    std::shared_ptr<PlayerPicture> _picture;
    std::shared_ptr<TextMeterView> _points;
    std::shared_ptr<IAnimatedDisplayElement> _backer;
    std::shared_ptr<IDisplayElementContainer> _pointEffect;
    std::shared_ptr<IAnimatedDisplayElement> _spinner;
    std::int64_t _score = 0;
};

} // namespace brisnel
