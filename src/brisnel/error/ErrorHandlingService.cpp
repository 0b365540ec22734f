#include "brisnel/error/ErrorHandlingService.h"

#include "brisnel/common/FileUtils.h"
#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/BrisnelDialogEvent.h"
#include "platform/core/Log.h"
#include "platform/runtime/Loop.h"

namespace brisnel {

ErrorHandlingService::ErrorHandlingService(std::shared_ptr<sorbel::TextLocalizer> texts,
                                           std::shared_ptr<BuildConfigModel> build,
                                           std::shared_ptr<DeviceIdService> deviceId,
                                           std::shared_ptr<AnalyticsService> analytics)
    : _texts(std::move(texts)), _build(std::move(build)), _deviceId(std::move(deviceId)),
      _analytics(std::move(analytics)) {}

void ErrorHandlingService::displayNetworkError(const std::string& failure, Retry retry) {
    platform::logWarn("Network error: {}", failure);
    display(_texts->getText("base_alert_network_error_title"), _texts->getText("base_alert_network_error_message"),
            std::move(retry));
}

void ErrorHandlingService::displayServerError(const std::string& failure, Retry retry) {
    platform::logWarn("Server error: {}", failure);
    display(_texts->getText("base_alert_server_error_title"), _texts->getText("base_alert_server_error_message"),
            std::move(retry));
}

void ErrorHandlingService::displayInstallationError(const std::string& failure, Retry retry) {
    platform::logError("The installation is damaged: {}", failure);
    display(_texts->getText("base_alert_installation_error_title"),
            _texts->getText("base_alert_installation_error_message"), std::move(retry));
}

void ErrorHandlingService::displayNotEnoughSpaceError(std::uint64_t requiredBytes, Retry retry) {
    const std::uint64_t space = platform::files::freeBytes(platform::files::storageDirectory());
    const platform::Record sizes{{"size", FileUtils::bytesToString(requiredBytes, FileUtils::Rounding::fuzzy)},
                                 {"space", FileUtils::bytesToString(space)}};
    display(_texts->getText("base_alert_space_error_title"),
            _texts->getTextWithNamedParameters("base_alert_space_error_message", sizes), std::move(retry));
}

void ErrorHandlingService::display(const std::string& title, const std::string& message, Retry retry) {
    _analytics->submitEvent(AnalyticsEvents::EVT_GAME_ERROR_GAMEPLAY, {{title, "error"},
                                                                       {message, "message"},
                                                                       {_build->devicePlatformRegion(), "region"},
                                                                       {_deviceId->deviceId(), "device_id"}});
    _retries.push_back(std::move(retry));
    if (std::exchange(_isGuarded, true))
        return;
    bus().dispatchEvent(
        BrisnelDialogEvent(BrisnelDialogEvent::NATIVE_ALERT, {.title = title,
                                                              .message = message,
                                                              .buttonLabel = _texts->getText("base_alert_retry_action"),
                                                              .buttonHandler = [this] { onDismissed(); }}));
}

void ErrorHandlingService::onDismissed() {
    // What fails again at once brings up the next alert, and isn't tried a second time now.
    _isGuarded = false;
    for (const Retry& retry : std::exchange(_retries, {}))
        if (retry)
            platform::Loop::current().guard(retry);
}

} // namespace brisnel
