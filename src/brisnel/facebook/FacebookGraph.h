#pragma once

#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/facebook/SpreelFacebookService.h"
#include "platform/context/Bus.h"

namespace brisnel {

/// Answers what other features ask about the player and the player's friends. Nobody gets an answer while the player
/// isn't signed in.
class FacebookGraph : public platform::Described<FacebookGraph, platform::Object> {
public:
    using OnAnswer = platform::Callback<void(const platform::Value&)>;
    using OnFailure = platform::Callback<void()>;

    FacebookGraph();

    /// The player, as Graph describes people. Both the player and the scores are asked for once a session.
    void getPlayer(OnAnswer onAnswer, OnFailure onFailure);

private:
    enum class Kept { no, yes };
    /// One request, with all pages of its answer.
    struct Query {
        GraphRequest request;
        OnAnswer onAnswer = {};
        OnFailure onFailure = {};
        Kept kept = Kept::no;
        std::vector<platform::Value> entries = {};
    };

    void ask(Query query);
    void send(const std::shared_ptr<Query>& query);
    void onPage(const std::shared_ptr<Query>& query, const platform::Value& answer);
    void answer(const Query& query, const platform::Value& answer);

    void tellPlayer();
    void tellScores();
    void tellNode(const GetFacebookNode& event);
    void tellLikes(const GetFacebookLikes& event);
    void setScore(const SetFacebookScore& event);

    /// By their paths.
    std::map<std::string, platform::Value> _answers;
    platform::Shared<platform::Bus> _bus;
    platform::Shared<SpreelFacebookService> _facebook;
    platform::Shared<BuildConfigModel> _build;
};

} // namespace brisnel
