/*
 * Registers the device for push messages once a player is admitted, has the server send messages
 * to it later, and opens the web page that a tapped message carries. PlayerAdmitted runs both
 * registerDevice, which opens the extension, and openPage. The extension reports back through
 * onStatus, which sets _isRegistered, without which send orders nothing, or keeps a page in _page.
 * That page waits there until openPage finds the player admitted.
 */
#include "brisnel/push/PushService.h"

#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/common/rest/Server.h"
#include "platform/core/Log.h"
#include "platform/http/HttpRequest.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Device.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/JsonUtils.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/core/TextUtils.h"

#include <algorithm>

namespace brisnel {
namespace {

std::string inCapitals(std::string_view text) {
    std::string capitals(text);
    // std::toupper is undefined for negative values other than EOF, so each letter goes through
    // unsigned char first.
    std::ranges::transform(capitals, capitals.begin(),
                           [](unsigned char letter) { return static_cast<char>(std::toupper(letter)); });
    return capitals;
}

/// The address that a message leads to. Anybody may have sent it.
std::string pageIn(const std::string& payload) {
    const auto data = parseJson(payload).object<Record>();
    const std::string url(trim(data ? data->get("url").text() : ""));
    if (url.empty() || isWebAddress(url))
        return url;
    logWarn("A message leads to what is no page: {}", url);
    return "";
}

struct OrderPushMessage {
    static constexpr const char* endpoint = "sendPushNotification";
    static constexpr auto session = Server::Session::present;
    SendPushMessage message;
    std::string deviceRegion;

    void write(Record& values) const {
        values.set("template", message.templateName);
        values.set("parameters", "{}");
        values.set("delay", message.delayMs);
        values.set("deviceRegion", deviceRegion);
        values.set("platform", BuildGlobalProperties::isIOS() ? "APPLE" : "ANDROID");
        values.set("language", TextLocalizer::current()->currentLanguage());
    }
};

} // namespace

PushService::PushService() {
    _bus->on<PlayerAdmitted>(bound<&PushService::registerDevice>(this));
    _bus->on<PlayerAdmitted>(bound<&PushService::openPage>(this));
    _bus->on(bound<&PushService::send>(this));
}

void PushService::registerDevice() {
    if (!isSupported()) {
        logInfo("This build does not support push notifications.");
        return;
    }
    // The extension is opened and its status handler added just once; if it can't be opened, the
    // next admission tries again.
    if (!_messages) {
        _messages = Extension::open("com.ombrix.push");
        if (!_messages)
            return;
        _messages->status.add(bound<&PushService::onStatus>(this));
    }
    if (!_isRegistered)
        _messages->call("initialise", {_build->airshipKey(), _build->airshipSecret(), _build->gcmSenderId()});
    // Runs even when the device is registered already, so that the tags follow the language and
    // logins of whoever is admitted now.
    labelDevice();
}

bool PushService::isSupported() const {
    return !BuildGlobalProperties::isRunningOnEmulator() && !_platform->isKindleFire() && !_build->isForEnterprise() &&
           !(BuildGlobalProperties::isAndroid() && _build->gcmSenderId() == "0");
}

void PushService::labelDevice() {
    _messages->call("clearTags");
    for (const std::string& tag : tags())
        _messages->call("addTag", {tag});
    if (!_account->orxId().empty())
        _messages->call("setAlias", {_account->orxId()});
}

std::vector<std::string> PushService::tags() const {
    std::string version = _build->clientVersionWithSnapshotRemoved();
    std::vector<std::string> tags{TextLocalizer::current()->currentLanguage(), nameOf(_platform->getDevicePlatform())};
    // Split before the dots are replaced: 2.14.3 gives UPDATE_2 and VERSION_2_14_3.
    const std::string update = split(version, '.').front();
    std::ranges::replace(version, '.', '_');
    tags.push_back("VERSION_" + version);
    tags.push_back("UPDATE_" + update);
    const std::size_t numWithoutLogins = tags.size();
    for (const LoginEndpointType type : allLoginEndpointTypes)
        if (_logins->isEndpointLoggedIn(type))
            tags.push_back(inCapitals(nameOf(type)));
    // The size is still the one from before the loop, so no login has added a tag.
    if (tags.size() == numWithoutLogins)
        tags.emplace_back("ANONYMOUS");
    tags.emplace_back("PROD");
    return tags;
}

void PushService::onStatus(const std::string& code, const std::string& level) {
    if (code == "registered") {
        _isRegistered = true;
        _options->setPushNotes(true);
    } else if (code == "resumed") {
        _analytics->submitEventWithAutoParameters(AnalyticsEvents::EVT_APP_START_FROMPUSH);
        _page = pageIn(level);
        openPage();
    }
}

void PushService::send(const SendPushMessage& message) {
    if (!_isRegistered)
        return logInfo("No message {} can come to this device", message.templateName);
    const auto now = [] { return Clock::current().sinceStart(); };
    // A map keeps its elements in place, so the body below can hold this reference. A new message
    // of the same template takes the place of the earlier order.
    std::shared_ptr<Wish>& order = _orders[message.templateName];
    const std::string& player = _account->orxId();
    // The due time is fixed here and the player's id is copied, so each attempt compares with what
    // held when the message was ordered. With a delay of 60,000 asked for at 10,000, an attempt at
    // 25,000 orders 45,000, and one after 70,000 just ends.
    order = create<Wish>(bound(this, [this, &order, now, message, player, due = now() + message.delayMs] {
        const double delayMs = due - now();
        if (delayMs < 0)
            return order->end();
        // Meanwhile somebody else may play.
        if (!_account->isHere(player))
            return order->refused();
        server().ask(OrderPushMessage{{message.templateName, delayMs}, _build->devicePlatformRegion()},
                     bound<&Wish::granted>(order.get()), bound<&Wish::refused>(order.get()));
    }));
    order->begin();
}

void PushService::openPage() {
    // Reached from the admission and from a tap, since either may come first. The exchange empties
    // _page, so one tap shows its page once.
    if (!_page.empty() && _admission->isGiven())
        _bus->tell(ShowWebPage{.url = std::exchange(_page, "")});
}

} // namespace brisnel
