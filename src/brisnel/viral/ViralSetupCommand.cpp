/*
 * Registers what this feature shares, starts and opens, and which commands answer its events.
 */
#include "brisnel/common/Features.h"
#include "brisnel/viral/FavourPrompts.h"
#include "brisnel/viral/OwnPages.h"
#include "brisnel/viral/ViralDialogs.h"
#include "sorbel/core/BuildGlobalProperties.h"

namespace brisnel {

void ViralSetupCommand::execute() {
    share<ViralModel>();
    start<FavourMoments>();
    hearViews<AskForRating, AskForLike, OpenFanPage>();

    on<OpenAppStoreCommand>();
    on<SaveUserRatingChangeCommand>();
    // Opens the feedback dialog after a no to the liking dialog, which tells AskForFeedback.
    openOn<FeedbackDialogView, AskForFeedback>();
    // On other platforms RatingPrompt doesn't run, so it opens no rating dialogs there.
    if (BuildGlobalProperties::isIOS() || BuildGlobalProperties::isRunningOnEmulator())
        start<RatingPrompt>();

    start<LikePrompt>();
    on<OpenFacebookFanPageCommand, OpenFanPage>();
    addLayoutWord<FanPageButton>("FanPageButtonComponent");
    mediate<FanPageButton, FanPageButtonMediator>();
}

} // namespace brisnel
