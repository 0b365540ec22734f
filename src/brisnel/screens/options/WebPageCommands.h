#pragma once

#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/config/ConfigService.h"
#include "platform/context/Command.h"
#include "proto/AgeCheckConfig.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

class ShowWebDialogWrapperViewCommand : public platform::CommandOn<ShowWebDialogWrapperViewCommand, ShowWebPage> {
public:
    void execute(const ShowWebPage& page) override;

private:
    platform::Shared<sorbel::MainViewManager> _views;
};

/// Finds out where the page is, in the player's language.
class ShowLegalPageCommand : public platform::CommandOn<ShowLegalPageCommand, ShowLegalPage> {
public:
    void execute(const ShowLegalPage& page) override;

private:
    platform::Shared<ConfigService> _configs;
};

/// Tells those who help who writes to them, and from what device.
class ShowSupportTicketCommand : public platform::CommandOn<ShowSupportTicketCommand, ShowSupportTicket> {
public:
    void execute(const ShowSupportTicket& event) override;

private:
    platform::Shared<AuthService> _account;
    platform::Shared<DevicePlatformService> _platform;
};

} // namespace brisnel
