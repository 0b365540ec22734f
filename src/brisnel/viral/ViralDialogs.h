#pragma once

#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// A question that the player answers with five stars or with fewer.
class StarsDialogView : public platform::Described<StarsDialogView, sorbel::UIDialogView> {
public:
    static void describe(platform::Description<StarsDialogView>& dialog) {
        dialog.assets<&StarsDialogView::_btn5Stars, &StarsDialogView::_btn4Stars>();
    }

protected:
    explicit StarsDialogView(std::string name) : Described(nullptr, std::move(name)) {}

    void onInitialize() override;
    /// The dialog has closed.
    virtual void onFiveStars() = 0;
    virtual void onFourStars() = 0;

    platform::Bus& bus() { return *_bus; }

private:
    std::shared_ptr<sorbel::UIButton> _btn5Stars;
    std::shared_ptr<sorbel::UIButton> _btn4Stars;
    platform::Shared<platform::Bus> _bus;
};

/// Does the player like the game?
class DoYouLikeMeDialogView : public platform::Described<DoYouLikeMeDialogView, StarsDialogView> {
public:
    DoYouLikeMeDialogView() : Described("ScreenEnjoyingSlots") {}

    static void describe(platform::Description<DoYouLikeMeDialogView>& dialog) {
        dialog.asset("element", {"popupsUserFeedback", "ScreenEnjoyingSlots"});
    }

protected:
    void onFiveStars() override;
    void onFourStars() override;
};

/// Will the player say so in the store?
class RateThisAppDialogViewIos : public platform::Described<RateThisAppDialogViewIos, StarsDialogView> {
public:
    RateThisAppDialogViewIos() : Described("RateThisAppDialogView") {}

    static void describe(platform::Description<RateThisAppDialogViewIos>& dialog) {
        dialog.asset("element", {"popupsUserFeedback", "ScreenRateAppIos"});
    }

protected:
    void onFiveStars() override;
    void onFourStars() override;
};

/// Invites the player to like the game's page.
class LikeOnFacebookDialogView : public platform::Described<LikeOnFacebookDialogView, sorbel::UIDialogView> {
public:
    LikeOnFacebookDialogView() : Described(nullptr, "LikeOnFacebookDialogView") {}

    static void describe(platform::Description<LikeOnFacebookDialogView>& dialog) {
        using Self = LikeOnFacebookDialogView;
        dialog.asset("element", {"popupsUserFeedback", "PanelLikeApp"}).assets<&Self::_btnClose, &Self::_btnLike>();
    }

    void onPlacedInFront() override;

protected:
    void onInitialize() override;

private:
    std::shared_ptr<sorbel::UIButton> _btnClose;
    std::shared_ptr<sorbel::UIButton> _btnLike;
    platform::Shared<platform::Bus> _bus;
};

/// Has a player who isn't happy tell why.
class FeedbackDialogView : public platform::Described<FeedbackDialogView, sorbel::UIDialogView> {
public:
    FeedbackDialogView() : Described(nullptr, "FeedbackDialogView") {}

    static void describe(platform::Description<FeedbackDialogView>& dialog) {
        using Self = FeedbackDialogView;
        dialog.asset("element", {"popupsUserFeedback", "PanelRateAppSuggestions"})
            .assets<&Self::_btnEmail, &Self::_btnNotNow, &Self::_btnClose>();
    }

protected:
    void onInitialize() override;

private:
    /// Tells by that event how.
    void end(const char* event);

    std::shared_ptr<sorbel::UIButton> _btnEmail;
    std::shared_ptr<sorbel::UIButton> _btnNotNow;
    std::shared_ptr<sorbel::UIButton> _btnClose;
    platform::Shared<platform::Bus> _bus;
    platform::Shared<AnalyticsService> _analytics;
    platform::Shared<PlayerStatsModel> _player;
};

} // namespace brisnel
