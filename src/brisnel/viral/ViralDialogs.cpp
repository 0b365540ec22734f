/*
 * Turns taps on the dialogs' buttons into events on the bus and closes the dialog. StarsDialogView
 * hooks up both star buttons, and its subclasses decide what is told. A yes to the liking dialog
 * leads on to the rating dialog, a no to the feedback dialog.
 */
#include "brisnel/viral/ViralDialogs.h"

#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/common/events/ViralEvents.h"

namespace brisnel {

// ---- Stars

void StarsDialogView::onInitialize() {
    _btn5Stars->clicked.add(bound(this, [this] {
        close();
        onFiveStars();
    }));
    _btn4Stars->clicked.add(bound(this, [this] {
        close();
        onFourStars();
    }));
}

void DoYouLikeMeDialogView::onFiveStars() {
    // Nothing is saved here; the rating dialog stores isLiked together with its own answer.
    bus().tell(AskForRating{.hasLiked = true});
}

void DoYouLikeMeDialogView::onFourStars() {
    bus().tell(AskForFeedback{});
    bus().tell(SaveUserRating{.isLiked = false});
}

void RateThisAppDialogViewIos::onFiveStars() {
    bus().tell(OpenAppStore{OpenAppStore::Purpose::rating});
    // The tap itself counts as having rated this version.
    bus().tell(SaveUserRating{.isLiked = true, .isRated = true});
}

void RateThisAppDialogViewIos::onFourStars() {
    // The player still likes the game, so the question may return once the reminder is due.
    bus().tell(SaveUserRating{.isLiked = true, .isRated = false});
}

// ---- The page on Facebook

void LikeOnFacebookDialogView::onInitialize() {
    _btnClose->clicked.add(bound<&LikeOnFacebookDialogView::close>(this));
    _btnLike->clicked.add(bound(this, [this] {
        close();
        _bus->tell(OpenFanPage{});
    }));
}

/// Whatever the player answers.
void LikeOnFacebookDialogView::onPlacedInFront() {
    Described::onPlacedInFront();
    _bus->tell(PostponeLike{});
}

// ---- Feedback

void FeedbackDialogView::onInitialize() {
    _btnEmail->clicked.add(bound(this, [this] {
        _bus->tell(ShowSupportTicket{});
        end(AnalyticsEvents::RTA_EMAIL);
    }));
    _btnNotNow->clicked.add(bound(this, [this] { end(AnalyticsEvents::RTA_EMAIL_NO); }));
    _btnClose->clicked.add(bound(this, [this] { end(AnalyticsEvents::RTA_EMAIL_CLOSE); }));
}

void FeedbackDialogView::end(const char* event) {
    using namespace AnalyticsParameter;
    // The recurrence comes from the stored isRated, which a no to the liking dialog doesn't touch.
    _analytics->submitEventWithAutoParameters(
        event, {LEVEL, COINS, DIAMONDS, TIMESTAMP},
        {{.data = _player->userRating->isRated ? "recurring" : "first", .parameter = RECURRENCE}});
    close();
}

} // namespace brisnel
