#pragma once

#include "brisnel/common/PlayersOwn.h"
#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/facebook/SpreelFacebookService.h"
#include "platform/context/Bus.h"
#include "sorbel/display/view/MainViewManager.h"

#include <optional>

namespace brisnel {

/// Answers what other features ask about the player and the player's friends. Nobody gets an answer while the player
/// isn't signed in.
class FacebookGraph : public Described<FacebookGraph, Object> {
public:
    using OnAnswer = Callback<void(const Value&)>;
    using OnFailure = Callback<void()>;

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
        std::vector<Value> entries = {};
    };

    void ask(Query query);
    void send(const std::shared_ptr<Query>& query);
    void onPage(const std::shared_ptr<Query>& query, const Value& answer);
    void answer(const Query& query, const Value& answer);

    void tellPlayer();
    void tellScores();
    void tellNode(const GetFacebookNode& event);
    void tellLikes(const GetFacebookLikes& event);
    void setScore(const SetFacebookScore& event);
    void sendScore();

    /// By their paths.
    std::map<std::string, Value> _answers;
    /// The level that is still to be sent.
    PlayersOwn<std::optional<std::uint32_t>> _score;
    Shared<Bus> _bus;
    Shared<SpreelFacebookService> _facebook;
    Shared<BuildConfigModel> _build;
    Shared<MainViewManager> _views;
};

} // namespace brisnel
