#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/facebook/FacebookGraph.h"
#include "platform/context/Bus.h"
#include "sorbel/core/TextLocalizer.h"

namespace brisnel {

/// Has the player tell friends of the game: in stories, or by inviting them.
class FacebookPosts : public platform::Described<FacebookPosts, platform::Object> {
public:
    FacebookPosts();

private:
    using OnComplete = platform::Callback<void(bool wasPosted)>;

    void postNewLevel(const PostNewLevel& event);
    void postNewMachine(const PostNewMachine& event);
    void postTournamentResult(const PostTournamentResult& event);
    void invite();

    /// The picture is the name of a file on our server.
    void post(FeedPost story, const OnComplete& onComplete);

    platform::Shared<platform::Bus> _bus;
    platform::Shared<SpreelFacebookService> _facebook;
    platform::Shared<FacebookGraph> _graph;
    platform::Shared<BuildConfigModel> _build;
    platform::Shared<BrisnelConfigModel> _catalogue;
    platform::Shared<AnalyticsService> _analytics;
    platform::Shared<sorbel::TextLocalizer> _texts;
};

} // namespace brisnel
