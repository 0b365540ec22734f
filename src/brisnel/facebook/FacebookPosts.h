#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/facebook/FacebookGraph.h"
#include "platform/context/Bus.h"
#include "sorbel/core/TextLocalizer.h"

namespace brisnel {

/// Has the player tell friends of the game: in stories, or by inviting them.
class FacebookPosts : public Described<FacebookPosts, Object> {
public:
    FacebookPosts();

private:
    using OnComplete = Callback<void(bool wasPosted)>;

    void postNewLevel(const PostNewLevel& event);
    void postNewMachine(const PostNewMachine& event);
    void postTournamentResult(const PostTournamentResult& event);
    void invite();

    /// The picture is the name of a file on our server.
    void post(FeedPost story, const OnComplete& onComplete);

    Shared<Bus> _bus;
    Shared<SpreelFacebookService> _facebook;
    Shared<FacebookGraph> _graph;
    Shared<BuildConfigModel> _build;
    Shared<BrisnelConfigModel> _catalogue;
    Shared<AnalyticsService> _analytics;
    Shared<TextLocalizer> _texts;
};

} // namespace brisnel
