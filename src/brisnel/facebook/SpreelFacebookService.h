#pragma once

#include "brisnel/common/PersistentKeyStringValue.h"
#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/login/LoginModel.h"
#include "platform/context/Command.h"
#include "platform/extension/Extension.h"
#include "platform/runtime/Alarm.h"
#include "platform/runtime/Wish.h"

#include <set>

namespace brisnel {

/// What the game wants of the network's Graph.
struct GraphRequest {
    std::string path;
    std::string method = "GET";
    std::map<std::string, std::string> parameters = {};
    /// What the player has to allow for it; empty for nothing.
    std::string publishPermission = {};
};

/// A text in an answer; empty when it isn't there.
inline std::string answeredText(const Value& answer, std::string_view name) {
    const auto record = answer.object<Record>();
    return record ? record->get(name).text() : "";
}

/// A story that the player can tell all friends.
struct FeedPost {
    std::string name;
    std::string caption;
    std::string description;
    std::string picture;
    std::string link;
};

/// The player's account at Facebook, and the way to all that is done there. Where the device hasn't got it, nobody is
/// ever signed in.
class SpreelFacebookService : public Described<SpreelFacebookService, Actor, ILoginEndpoint> {
public:
    bool isSupported() const { return _extension && _extension->call("IsSupported").boolean(); }

    LoginOutcomes outcomes() const override;
    void init() override;
    bool isLoggedIn() const override { return _signOut == SignOut::none && hasSession(); }
    std::string accessToken() const override { return isLoggedIn() ? _extension->call("GetAccessToken").text() : ""; }
    std::string accountId() const override { return _account.id; }
    void logIn() override;
    void logOut() override;

    /// One of the two is called, also when the player signs out meanwhile. Equal requests share the first answer.
    void requestWithGraphPath(const GraphRequest& request, Callback<void(const Value&)> onAnswer,
                              Callback<void()> onFailure = {});

    /// Has the player invite friends who don't play yet.
    void showAppRequestDialog(const std::string& message);
    /// Has the player publish a story. Who opened a former dialog that is still there hears nothing.
    void showFeedDialog(const FeedPost& post, Callback<void(bool wasPosted)> onClosed);

private:
    struct Waiting {
        Callback<void(const Value&)> onAnswer;
        Callback<void()> onFailure;
        std::string publishPermission;
    };

    /// Who is signed in. Nothing that one player was told, or still waits for, gets to the next.
    struct Account {
        /// Empty before it is known.
        std::string id;
        /// What the player has allowed.
        std::set<std::string, std::less<>> permissions;
        /// What that person doesn't want, whenever there; none before anybody is known.
        std::shared_ptr<PersistentKeyStringValue> refusedPermission;
        /// By what was asked.
        std::map<std::string, std::vector<Waiting>> waiting;
    };

    /// Of what the player has left. The network may say nothing to that, and then still has the session.
    enum class SignOut { none, asked, unanswered };

    /// The game waits for the network no longer.
    void endStart();
    bool hasSession() const { return _extension && _extension->call("IsAuthenticated").boolean(); }
    void onStatus(const std::string& code, const std::string& level);
    void onSession();
    void requestAccountId();
    void onAccountIdFailed();
    void requestPermissions();
    void readPermissions(const Value& answer);
    void openSession();
    void failLogIn(const std::string& why);
    void onLoggedOut();
    void endSignOut(SignOut result);
    void closeSession();
    std::vector<Waiting> takeWaiting(const Record& answer);
    void onAnswer(const Record& answer);
    void onFailure(const Record& answer);
    void onDialogClosed(const std::string& code, const Record& report);
    void closeFeedDialog(bool wasPosted);

    std::shared_ptr<Extension> _extension = Extension::open("com.ombrix.facebook");
    Account _account;
    /// Who is still signed in from an earlier run.
    const std::shared_ptr<Wish> _identity = create<Wish>(bound<&SpreelFacebookService::requestAccountId>(this));
    bool _isStarting = false;
    bool _isOpeningSession = false;
    SignOut _signOut = SignOut::none;
    Alarm _signOutLimit;
    Callback<void(bool)> _onFeedDialogClosed;
    /// How many have been opened, which is also what the last one goes by.
    int _feedDialogs = 0;

    Shared<BuildConfigModel> _build;
    Shared<AnalyticsService> _analytics;
};

} // namespace brisnel
