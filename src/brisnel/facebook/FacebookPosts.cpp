/*
 * Fills in the texts and the picture of a story about a new level, a new machine or a tournament
 * result, and has Facebook's dialog show it. The three handlers end in post(), which checks the
 * session, completes the picture's address and adds the link. The event's onComplete hears whether
 * the story was posted, with false when the session wasn't opened by Facebook. Invitations go to a
 * dialog of their own and report nothing back.
 */
#include "brisnel/facebook/FacebookPosts.h"

#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/rest/PageAddress.h"
#include "brisnel/login/LoginEvents.h"
#include "platform/runtime/Random.h"
#include "proto/Bootstrap.h"

namespace brisnel {

FacebookPosts::FacebookPosts() {
    _bus->on(bound<&FacebookPosts::postNewLevel>(this));
    _bus->on(bound<&FacebookPosts::postNewMachine>(this));
    _bus->on(bound<&FacebookPosts::postTournamentResult>(this));
    _bus->on<ChooseFacebookFriends>(bound<&FacebookPosts::invite>(this));
}

void FacebookPosts::postNewLevel(const PostNewLevel& event) {
    const std::vector<std::string> names = _texts->getTextIds("fb_post_level_up_name_");
    // The fraction is cut off: with 3 names, 0.7 gives 2.1 and so index 2. At least one text needs
    // the prefix, for at() throws on an empty list.
    const auto name = static_cast<std::size_t>(Random::next() * static_cast<double>(names.size()));
    const Record parameters{{"level", event.level}, {"game", _texts->getText("game_title")}};
    post({.name = _texts->getTextWithNamedParameters(names.at(name), parameters),
          .caption = _texts->getText("game_title"),
          .description = _texts->getTextWithNamedParameters("fb_post_level_up_description", parameters),
          .picture = "brisnel-feed.png"},
         event.onComplete);
}

void FacebookPosts::postNewMachine(const PostNewMachine& event) {
    // A slot with the id "x" needs a text "x_title" and a picture "brisnel-feed-slot-x.png".
    const Record parameters{{"item", _texts->getText(event.slotId + "_title")},
                            {"game", _texts->getText("game_title")}};
    post({.name = _texts->getTextWithNamedParameters("facebook_feed_newslot_name", parameters),
          .caption = _texts->getTextWithNamedParameters("facebook_feed_newslot_caption", parameters),
          .description = _texts->getTextWithNamedParameters("facebook_feed_newslot_description", parameters),
          .picture = "brisnel-feed-slot-" + event.slotId + ".png"},
         event.onComplete);
}

void FacebookPosts::postTournamentResult(const PostTournamentResult& event) {
    // The player's first name may have to be fetched, so the event is copied to outlast this call.
    const auto onPlayer = [this, result = event](const Value& player) {
        const Record parameters{{"firstname", answeredText(player, "first_name")},
                                {"tournamentName", _texts->getText(result.tournament)},
                                {"prize", _texts->getTextForNumber(result.award)},
                                {"rank", result.rank},
                                {"game", _texts->getText("game_title")}};
        post({.name = _texts->getTextWithNamedParameters("facebook_feed_tournament_name", parameters),
              .caption = _texts->getTextWithNamedParameters("facebook_feed_tournament_caption", parameters),
              .description = "",
              .picture = "brisnel-feed-tournaments.png"},
             result.onComplete);
    };
    _graph->getPlayer(bound(this, onPlayer), [onComplete = event.onComplete] { onComplete(false); });
}

void FacebookPosts::invite() {
    const Record parameters{{"game", _texts->getText("game_title")}};
    _facebook->showAppRequestDialog(_texts->getTextWithNamedParameters("facebook_apprequests_message", parameters));
    _analytics->submitEventWithPlayer(AnalyticsEvents::FACEBOOK_ADD_FRIENDS_PROMPT);
}

void FacebookPosts::post(FeedPost story, const OnComplete& onComplete) {
    if (!Shared<AuthService>()->isOpenedBy(LoginEndpointType::FACEBOOK)) {
        _bus->tell(ShowLoginError{LoginEndpointType::FACEBOOK});
        return onComplete(false);
    }
    // Gives the base address followed by "images/brisnel-feed.png", for instance. Nothing puts a
    // slash between the two, so the base must end in one. While there is no bootstrap, the bare
    // file name is passed on.
    if (const auto& bootstrap = _catalogue->bootstrapConfig)
        story.picture = *bootstrap->assetConfig->serverAssetBaseUrl + "images/" + story.picture;
    story.link = addressOfPage(_build->landingPageUrl());
    _facebook->showFeedDialog(story, onComplete);
}

} // namespace brisnel
