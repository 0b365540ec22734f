/*
 * Sets up the games service: one GoogleGamesService is shared and answers for three interfaces,
 * and three view events are tied to two commands and a dialog. The last two calls make the button
 * known to layouts under a name and give it its mediator.
 */
#include "brisnel/common/Features.h"
#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/events/QuestEvents.h"
#include "brisnel/google/GoogleGamesButton.h"
#include "brisnel/google/GoogleGamesCommands.h"
#include "brisnel/google/GoogleOptionsDialogView.h"

namespace brisnel {

void GoogleGamesSetupCommand::execute() {
    share<GoogleGamesService>();
    injector().mapAlias<IGoogleGamesService, GoogleGamesService>();
    injector().mapAlias<IAchievementsService, GoogleGamesService>();
    injector().mapAlias<IQuestsService, GoogleGamesService>();

    // Each event heard from the views here has its answer just below.
    hearViews<ShowAchievements, OpenQuests, ShowGoogleOptions>();
    on<ShowAchievementsCommand, ShowAchievements>();
    on<OpenQuestUICommand, OpenQuests>();
    openOn<GoogleOptionsDialogView, ShowGoogleOptions>();

    addLayoutWord<GoogleGamesButton>("GoogleGamesButtonComponent");
    mediate<GoogleGamesButton, GoogleGamesButtonMediator>();
}

} // namespace brisnel
