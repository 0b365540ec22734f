#pragma once

#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/deviceid/DeviceIdService.h"
#include "brisnel/error/Awaited.h"
#include "platform/context/Command.h"
#include "platform/runtime/Alarm.h"
#include "sorbel/core/TextLocalizer.h"

#include <functional>
#include <map>
#include <vector>

namespace brisnel {

/// Tells the player of what keeps the game from going on, by one alert at a time. When the player has dismissed it,
/// everything that failed meanwhile is tried again. On the way to another screen, the player can also go home instead.
class ErrorHandlingService : public Described<ErrorHandlingService, Actor> {
public:
    using Retry = std::function<void()>;

    enum class Cause { network, server };
    /// What the player waits for has failed. It is tried again, soon and then later and later. When that doesn't help,
    /// whoever can't play meanwhile is told, and can have it tried now. When it has come, withdraw() takes that back.
    void tryAgain(const std::shared_ptr<Awaited>& awaited, Cause cause, const std::string& failure, Retry retry);

    /// The failure is for the log alone. The player waits for `awaited`, if that is given: when it comes after all,
    /// withdraw() takes the alert back, and nothing is tried again when the player gives up waiting.
    void displayNetworkError(const std::string& failure, Retry retry, const Object* awaited = nullptr);
    /// A file that came with the application can't be read.
    void displayInstallationError(const std::string& failure, Retry retry);
    void displayNotEnoughSpaceError(std::uint64_t requiredBytes, Retry retry);
    /// The device doesn't let the game use its own folder.
    void displayRefusedFilesError(Retry retry, const Object* awaited = nullptr);

    void withdraw(const Object& awaited);

    /// The server has no more what the player needs here, or waits for. Nothing happens to who is at home by then, or
    /// has no screen yet.
    void leadHome();

    /// Whether an alert is up.
    bool isErrorDialogGuarded() const { return _isGuarded; }

private:
    struct Trouble {
        Retry retry;
        const Object* awaited = nullptr;
    };

    void display(const std::string& title, const std::string& message, Trouble trouble);
    void retryAll();
    void goHome();

    Shared<TextLocalizer> _texts;
    Shared<BuildConfigModel> _build;
    Shared<DeviceIdService> _deviceId;
    Shared<AnalyticsService> _analytics;
    bool _isGuarded = false;
    std::vector<Trouble> _troubles;
    /// When each of those that are awaited is tried next.
    std::map<const Object*, Alarm> _attempts;
};

} // namespace brisnel
