/*
 * Handles the two results that LoginFlow tells. After a success the network is remembered as
 * enabled, a dialog is prepared and the player is led home; who was promised a reward for a first
 * Facebook link gets it through reward(), as soon as the config says how much. After a failure the
 * endpoint is logged out and the error dialog is asked for.
 */
#include "brisnel/account/LoginResultCommands.h"

#include "brisnel/account/GoHomeAfterAuthorizationIsCompleteCommand.h"
#include "brisnel/account/LoginDialogs.h"
#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/ViralEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/context/CommandMap.h"
#include "proto/AccountLink.h"
#include "proto/Reward.h"
#include "proto/SaveChange.h"

namespace brisnel {

void LoginSucceededCommand::execute(const LoginSucceeded& login) {
    // Kept in the command because the config callbacks may run after this method has returned.
    // They hold a shared pointer to the command, so it lives until then.
    _login = login;
    const LoginEndpointType type = login.endpoint;
    injector().get<AuthPersistentExternalLoginFlags>()->setEndpointEnabled(type, true);
    showSuccess();
    if (type == LoginEndpointType::GOOGLE)
        injector().get<AnalyticsService>()->submitEventWithPlayer(AnalyticsEvents::GOOGLE_CONNECT_SUCCESSFUL);
    else
        bus().once<PlayerReady>(
            [&bus = bus()] { bus.tell(SetFacebookScore{Shared<PlayerStatsModel>()->xp()->level()}); });
    bus().tell(PostponeLike{});
    commandMap().execute<GoHomeAfterAuthorizationIsCompleteCommand>();
}

void LoginSucceededCommand::showSuccess() {
    const bool isIncentivized = _login.endpoint == LoginEndpointType::FACEBOOK &&
                                injector().get<LoginModel>()->incentivized.contains(_login.endpoint);
    const auto showPlainly = [self = sharedFrom(this), isIncentivized] {
        if (isIncentivized)
            self->submitReward("0");
        self->injector().get<MainViewManager>()->dialogManager().openDialogInFront(
            create<LoginSuccessDialogView>(self->_login.endpoint, self->_login.isNewUser));
    };
    // Only a new link is paid for. An incentivized sign-in to an account that was linked before
    // gets the plain dialog, and "0" is reported as its reward.
    if (!isIncentivized || !_login.isNewUser)
        return showPlainly();
    constexpr const char* rewardConfig = "incentivized_connect_config";
    // Another player may be active by the time the config comes. The id is taken now and compared
    // then, so that the coins don't go to the wrong account.
    const auto giveReward = [self = sharedFrom(this), player = injector().get<PlayerStatsModel>()->id](auto config) {
        if (self->injector().template get<PlayerStatsModel>()->id == player)
            self->reward(config->award);
    };
    // The coins that were promised come as soon as it is known how many.
    injector().get<ConfigService>()->getConfig<proto::IncentivizedConnectConfig>(
        rewardConfig, giveReward, [showPlainly, giveReward] {
            // The player isn't kept waiting for a late config: the plain dialog comes now, and the
            // reward dialog follows when the amount is known.
            showPlainly();
            Shared<ConfigService>()->awaitConfig<proto::IncentivizedConnectConfig>(rewardConfig, giveReward);
        });
}

/// Saved before it is shown, so that it can't be lost.
void LoginSucceededCommand::reward(const proto::AwardDescription& promised) {
    const std::uint32_t level = injector().get<PlayerStatsModel>()->xp()->level();
    const proto::Award coins = proto::rewardAt(*injector().get<BrisnelConfigModel>()->config(), level, promised);
    const auto changes = injector().get<SaveDeltaHelper>();
    // The payment is marked as apart, and the dialog opened below credits the same amount to the
    // player model when it is disposed. Both must use the same award, or the save and the wallet
    // would differ.
    changes->record(
        proto::AwardUserChange{.awardContextType = proto::AwardUserChange::INCENTIVIZED_FB_CONNECT, .awards = {coins}},
        SaveDeltaHelper::Payment::apart);
    changes->flush();
    submitReward(coins.value);
    injector().get<MainViewManager>()->dialogManager().openDialogInFront(
        create<LoginSuccessRewardDialogView>(_login.endpoint, coins));
}

void LoginSucceededCommand::submitReward(const std::string& coins) {
    // The value stands first in the pair and its name second, the other way round than in text
    // parameters.
    injector().get<AnalyticsService>()->submitEventWithPlayer(AnalyticsEvents::FACEBOOK_CONNECT_SUCCESSFUL,
                                                              {{coins, "reward"}});
}

void LoginFailedCommand::execute(const LoginFailed& event) {
    // Logs out before the dialog offers another try, so that the retry goes through logIn() again
    // instead of building on the sign-in that has just failed.
    injector().get<LoginModel>()->endpoint(event.endpoint)->logOut();
    bus().tell(ShowLoginError{event.endpoint});
}

} // namespace brisnel
