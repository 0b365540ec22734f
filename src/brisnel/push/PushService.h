#pragma once

#include "brisnel/common/PlayerAdmission.h"
#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/PushEvents.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/common/model/OptionsModel.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "platform/context/Bus.h"
#include "platform/extension/Extension.h"

namespace brisnel {

/// Has messages come to the device once the player may play, and shows the page that a tapped one leads to.
class PushService : public platform::Described<PushService, platform::Object> {
public:
    PushService();

private:
    void registerDevice();
    bool isSupported() const;
    /// Tells the sender whom it has here.
    void labelDevice();
    std::vector<std::string> tags() const;
    void onStatus(const std::string& code, const std::string& level);
    void send(const SendPushMessage& message);
    /// As soon as the player may play.
    void openPage();

    std::string _page;
    bool _isRegistered = false;
    std::shared_ptr<platform::Extension> _messages;
    platform::Shared<platform::Bus> _bus;
    platform::Shared<AuthService> _account;
    platform::Shared<BuildConfigModel> _build;
    platform::Shared<DevicePlatformService> _platform;
    platform::Shared<LoginModel> _logins;
    platform::Shared<OptionsModel> _options;
    platform::Shared<AnalyticsService> _analytics;
    platform::Shared<PlayerAdmission> _admission;
};

} // namespace brisnel
