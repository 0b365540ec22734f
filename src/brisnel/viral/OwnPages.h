#pragma once

#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/common/events/ViralEvents.h"
#include "brisnel/login/LoginModel.h"
#include "platform/context/Command.h"
#include "proto/ViralConfig.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Has FacebookLikes tell whether the player likes the game's page. The callback gets the configuration before that.
void askForLikes(const Callback<void(std::shared_ptr<const proto::ViralConfig>)>& onAsked = {});

/// Opens the game's page in the application of Facebook, if the device has it, or else in the browser.
class OpenFacebookFanPageCommand : public Described<OpenFacebookFanPageCommand, Command> {
public:
    void execute() override;
};

/// The button in the menu that leads there.
class FanPageButton : public Described<FanPageButton, UIButton> {
public:
    using Described::Described;
};

/// Has the button say whether there is something left to like.
class FanPageButtonMediator : public Described<FanPageButtonMediator, ViewMediator<FanPageButton>> {
public:
    void onRegister() override;

private:
    void onLikes(const FacebookLikes& likes);

    Shared<LoginModel> _logins;
};

/// Opens the game's page in the store that the device has.
class OpenAppStoreCommand : public CommandOn<OpenAppStoreCommand, OpenAppStore> {
public:
    void execute(const OpenAppStore& request) override;
};

} // namespace brisnel
