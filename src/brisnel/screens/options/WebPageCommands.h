#pragma once

#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/config/ConfigService.h"
#include "platform/context/Command.h"
#include "proto/AgeCheckConfig.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

class ShowWebDialogWrapperViewCommand : public CommandOn<ShowWebDialogWrapperViewCommand, ShowWebPage> {
public:
    void execute(const ShowWebPage& page) override;

private:
    Shared<MainViewManager> _views;
};

/// Finds out where the page is, in the player's language.
class ShowLegalPageCommand : public CommandOn<ShowLegalPageCommand, ShowLegalPage> {
public:
    void execute(const ShowLegalPage& page) override;

private:
    Shared<ConfigService> _configs;
};

/// Tells those who help who writes to them, and from what device.
class ShowSupportTicketCommand : public CommandOn<ShowSupportTicketCommand, ShowSupportTicket> {
public:
    void execute(const ShowSupportTicket& event) override;

private:
    Shared<AuthService> _account;
    Shared<DevicePlatformService> _platform;
};

} // namespace brisnel
