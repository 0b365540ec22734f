/*
 * Defines the dialogs that ask for a rating, a like or feedback. In each, describe ties the class
 * to its layout and to its button members, and onInitialize connects the clicks. The two star
 * dialogs share that wiring through StarsDialogView and differ in their layout and in what they
 * tell. Answers leave as events on the bus, so no dialog knows who acts on them.
 */
#pragma once

#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// A question that the player answers with five stars or with fewer.
class StarsDialogView : public Described<StarsDialogView, UIDialogView> {
public:
    // The subclasses add only their "element", so each of their layouts has to supply both of
    // these buttons.
    static void describe(Description<StarsDialogView>& dialog) {
        dialog.assets<&StarsDialogView::_btn5Stars, &StarsDialogView::_btn4Stars>();
    }

protected:
    // Protected, because only a subclass can say what the answers mean.
    explicit StarsDialogView(std::string name) : Described(nullptr, std::move(name)) {}

    void onInitialize() override;
    /// The dialog has closed.
    virtual void onFiveStars() = 0;
    // Stands for any answer below five stars; here, too, the dialog has closed already.
    virtual void onFourStars() = 0;

    Bus& bus() { return *_bus; }

private:
    // onInitialize uses both buttons without a check, so they have to be set before it runs.
    std::shared_ptr<UIButton> _btn5Stars;
    std::shared_ptr<UIButton> _btn4Stars;
    Shared<Bus> _bus;
};

/// Does the player like the game?
class DoYouLikeMeDialogView : public Described<DoYouLikeMeDialogView, StarsDialogView> {
public:
    DoYouLikeMeDialogView() : Described("ScreenEnjoyingSlots") {}

    static void describe(Description<DoYouLikeMeDialogView>& dialog) {
        dialog.asset("element", {"popupsUserFeedback", "ScreenEnjoyingSlots"});
    }

protected:
    void onFiveStars() override;
    void onFourStars() override;
};

/// Will the player say so in the store?
class RateThisAppDialogViewIos : public Described<RateThisAppDialogViewIos, StarsDialogView> {
public:
    // The dialog's name differs from that of its layout, "ScreenRateAppIos" below; changing one
    // doesn't change the other.
    RateThisAppDialogViewIos() : Described("RateThisAppDialogView") {}

    static void describe(Description<RateThisAppDialogViewIos>& dialog) {
        dialog.asset("element", {"popupsUserFeedback", "ScreenRateAppIos"});
    }

protected:
    void onFiveStars() override;
    void onFourStars() override;
};

/// Invites the player to like the game's page.
class LikeOnFacebookDialogView : public Described<LikeOnFacebookDialogView, UIDialogView> {
public:
    LikeOnFacebookDialogView() : Described(nullptr, "LikeOnFacebookDialogView") {}

    static void describe(Description<LikeOnFacebookDialogView>& dialog) {
        using Self = LikeOnFacebookDialogView;
        dialog.asset("element", {"popupsUserFeedback", "PanelLikeApp"}).assets<&Self::_btnClose, &Self::_btnLike>();
    }

    // Puts off the next invitation as soon as this one is seen, so closing it counts as much as
    // liking.
    void onPlacedInFront() override;

protected:
    void onInitialize() override;

private:
    std::shared_ptr<UIButton> _btnClose;
    std::shared_ptr<UIButton> _btnLike;
    Shared<Bus> _bus;
};

/// Has a player who isn't happy tell why.
class FeedbackDialogView : public Described<FeedbackDialogView, UIDialogView> {
public:
    FeedbackDialogView() : Described(nullptr, "FeedbackDialogView") {}

    static void describe(Description<FeedbackDialogView>& dialog) {
        using Self = FeedbackDialogView;
        // All three buttons end the dialog, each with an analytics event of its own.
        dialog.asset("element", {"popupsUserFeedback", "PanelRateAppSuggestions"})
            .assets<&Self::_btnEmail, &Self::_btnNotNow, &Self::_btnClose>();
    }

protected:
    void onInitialize() override;

private:
    /// Tells by that event how.
    void end(const char* event);

    std::shared_ptr<UIButton> _btnEmail;
    std::shared_ptr<UIButton> _btnNotNow;
    std::shared_ptr<UIButton> _btnClose;
    Shared<Bus> _bus;
    Shared<AnalyticsService> _analytics;
    // Read only to tell the analytics whether the player has rated before.
    Shared<PlayerStatsModel> _player;
};

} // namespace brisnel
