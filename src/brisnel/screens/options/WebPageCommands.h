#pragma once

#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/config/ConfigService.h"
#include "platform/context/Command.h"
#include "proto/AgeCheckConfig.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

class ShowWebDialogWrapperViewCommand : public platform::Described<ShowWebDialogWrapperViewCommand, platform::Command> {
public:
    explicit ShowWebDialogWrapperViewCommand(const sorbel::EventOf<ShowWebPage>& event) : _page(event.content) {}

    void execute() override;

private:
    std::string address() const;

    const ShowWebPage& _page;
    platform::Shared<sorbel::MainViewManager> _views;
};

/// Finds out where the page is, in the player's language.
class ShowLegalPageCommand : public platform::Described<ShowLegalPageCommand, platform::Command> {
public:
    explicit ShowLegalPageCommand(const sorbel::EventOf<ShowLegalPage>& event) : _page(event.content) {}

    void execute() override;

private:
    std::string addressIn(const proto::AgeCheckConfig& config) const;

    ShowLegalPage _page;
    platform::Shared<ConfigService> _configs;
};

/// Tells those who help who writes to them, and from what device.
class ShowSupportTicketCommand : public platform::Described<ShowSupportTicketCommand, platform::Command> {
public:
    explicit ShowSupportTicketCommand(const sorbel::EventOf<ShowSupportTicket>& event) : _isOutside(event->isOutside) {}

    void execute() override;

private:
    bool _isOutside;
    platform::Shared<AuthService> _account;
    platform::Shared<DevicePlatformService> _platform;
};

} // namespace brisnel
