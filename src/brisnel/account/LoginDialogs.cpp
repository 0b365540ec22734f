/*
 * Builds the dialogs around signing in with another network: the offer, the error, the choice
 * between two games and the two kinds of success. The base class puts the network's name into the
 * texts and ends a dialog when its sign-in button is clicked. What the player wanted to do next
 * travels as a goal in the shared LoginModel: a dialog puts it there once the sign-in has begun,
 * and the plain success dialog takes it out and runs it.
 */
#include "brisnel/account/LoginDialogs.h"

#include "brisnel/account/AccountSwitch.h"
#include "brisnel/common/Awards.h"
#include "brisnel/common/CoinNumberConverterFormatter.h"
#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "sorbel/core/TextLocalizer.h"

namespace brisnel {

void LoginDialogViewBase::fillText(ITextDisplayElement& text, std::shared_ptr<Record> parameters) {
    const std::string title = "login_type_" + std::string(nameOf(_type));
    parameters->set("login_type", TextLocalizer::current()->getText(title));
    text.setTextParameters(std::move(parameters));
}

void LoginDialogViewBase::closeToSignIn(Callback<void()> goal) {
    // By then, the button itself has begun the sign-in.
    bindEvent(LoginButtonView::BUTTON_CLICK, bound(this, [this, goal = std::move(goal)] {
                  // Has to come after the sign-in has begun, because LoginFlow::start() empties
                  // the goal; set any earlier, it would be lost.
                  Shared<LoginModel>()->goal = goal;
                  close();
              }));
}

void LoginDialogViewBase::submitForFacebook(const char* event) {
    if (_type == LoginEndpointType::FACEBOOK)
        analytics().submitEventWithPlayer(event);
}

LoginStartDialogView::LoginStartDialogView(const OfferLogin& event)
    : Described("LoginStartDialogView", event.endpoint),
      _symbol(create<AssetReference>("login", event.endpoint == LoginEndpointType::GOOGLE ? "PanelLoginGoogle"
                                                                                          : "PanelLoginFacebook")),
      _goal(event.goal), _reason(event.reason) {}

void LoginStartDialogView::onInitialize() {
    // Without a reason, the subtitle keeps the text that the panel came with.
    if (!_reason.empty())
        _labelSubtitle->setText(_reason);
    _btnClose->clicked.add(bound(this, [this] {
        submitForFacebook(AnalyticsEvents::FACEBOOK_CONNECT_CLOSE);
        close();
    }));
    closeToSignIn(_goal);
    submitForFacebook(AnalyticsEvents::FACEBOOK_CONNECT_PROMPT);
}

void LoginErrorDialogView::onInitialize() {
    fillText(*_labelSubtitle);
    (type() == LoginEndpointType::GOOGLE ? _componentFacebook : _componentGoogle)->dispose();
    _btnClose->clicked.add(bound<&LoginErrorDialogView::close>(this));
    // The goal is read now and kept in the handler, since a new attempt clears it in the model
    // before the handler puts it back.
    closeToSignIn(Shared<LoginModel>()->goal);
}

void ChosenGameView::show(const std::string& name, std::uint32_t level, double coins) {
    _labelName->setText(name);
    _labelLevel->setTextParameters(record({{"level", std::to_string(level)}}));
    _labelCoins->setText(CoinNumberConverterFormatter().format(coins));
}

void LoginReplaceDataDialogView::onInitialize() {
    fillText(*_labelSubtitle);
    _thisGame->show("login_replace_here", Shared<PlayerStatsModel>()->xp()->level(),
                    Shared<BasePlayerModel>()->coins());
    _otherGame->show("login_type_" + std::string(nameOf(type())), _other.level, static_cast<double>(*_other.coins));
    _btnYes->clicked.add(bound<&LoginReplaceDataDialogView::close>(this));
    _btnNo->clicked.add(bound<&LoginReplaceDataDialogView::replace>(this));
}

void LoginReplaceDataDialogView::close() {
    // Any way of closing counts as staying, unless replace() has decided already. The flag also
    // keeps a second close from reporting and logging out again.
    if (!std::exchange(_isDecided, true)) {
        submitForFacebook(AnalyticsEvents::FACEBOOK_REPLACE_DECLINE);
        Shared<LoginModel>()->endpoint(type())->logOut();
    }
    Described::close();
}

void LoginReplaceDataDialogView::replace() {
    // Set before close(), which would otherwise report a refusal and log out the very account that
    // the player goes on with.
    _isDecided = true;
    close();
    bus().tell(ReplaceAccount{type()});
}

void LoginSuccessDialogView::onInitialize() {
    _labelTitle->setText(_isNewUser ? "login_success_title" : "login_already_connected_title");
    _labelSubtitle->setText(_isNewUser ? "login_connected_sub_title" : "login_already_connected_sub_title");
    fillText(*_labelSubtitle);
    _btnContinue->clicked.add(bound(this, [this] {
        close();
        // Emptied before it runs, so that a goal runs once at the most and one that it sets itself
        // isn't wiped out.
        if (const auto goal = std::exchange(Shared<LoginModel>()->goal, {}))
            goal();
    }));
    analytics().submitEventWithPlayer(AnalyticsEvents::FACEBOOK_REPLACE_WELCOMEBACK);
}

void LoginSuccessRewardDialogView::onInitialize() {
    fillText(*_labelSubtitle);
    _labelReward->setText(amountText(_reward));
    for (const auto& button : {_btnClose, _btnContinue})
        button->clicked.add(bound<&LoginSuccessRewardDialogView::close>(this));
}

// Pays on disposal rather than on a click, so it doesn't matter which button ended the dialog.
// Clearing the flag in the same step keeps a second disposal from paying again.
void LoginSuccessRewardDialogView::dispose() {
    if (std::exchange(*_isOwed, false))
        Shared<BasePlayerModel>()->credit(_reward);
    Described::dispose();
}

} // namespace brisnel
