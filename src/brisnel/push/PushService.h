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
#include "platform/runtime/Wish.h"

namespace brisnel {

/// Has messages come to the device once the player may play, and shows the page that a tapped one leads to.
class PushService : public Described<PushService, Object> {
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

    /// For each message, by its template, until the server has taken the order.
    std::map<std::string, std::shared_ptr<Wish>> _orders;
    std::string _page;
    bool _isRegistered = false;
    std::shared_ptr<Extension> _messages;
    Shared<Bus> _bus;
    Shared<AuthService> _account;
    Shared<BuildConfigModel> _build;
    Shared<DevicePlatformService> _platform;
    Shared<LoginModel> _logins;
    Shared<OptionsModel> _options;
    Shared<AnalyticsService> _analytics;
    Shared<PlayerAdmission> _admission;
};

} // namespace brisnel
