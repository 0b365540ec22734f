/*
 * Connects the game with the advertisement extension of the device. One Burstly object opens the
 * context; each advertisement takes that context when it is made, and sends calls named by its
 * kind and a function, with its id first. A status of the context makes the advertisement call
 * "::Update" with itself as listener, and what it hears comes out as signals.
 */
#include "brisnel/ads/Burstly.h"

#include "platform/core/Log.h"
#include "platform/runtime/Application.h"
#include "platform/runtime/Error.h"
#include "platform/runtime/Timer.h"

namespace brisnel {
namespace {

void logFailure(const std::string& zoneId, std::int32_t code, const std::string& description) {
    logInfo("No advertisement for {}: {} ({})", zoneId, description, code);
}

std::uint32_t nextInterstitialId = 1, nextBannerId = 1;

} // namespace

// The instance is registered in onCreated(), so a second init() throws for as long as the first
// object lives.
std::shared_ptr<Burstly> Burstly::init(const std::string& appId) {
    if (_instance)
        throw Error("Burstly::init() called between a previous init() and future deinit().");
    auto context = Extension::open("com.ombrix.BurstlyCaldraExtension");
    if (!context)
        throw Error("BurstlyCaldraExtension context failed to initialize.");
    context->call("Burstly::init", {appId});
    return create<Burstly>(std::move(context));
}

Burstly::~Burstly() {
    // Advertisements made from now on get no context, while older ones still hold theirs.
    _instance = nullptr;
    _context->call("Burstly::deinit");
}

void Burstly::onCreated() {
    _instance = this;
    Application& application = Application::current();
    application.addEventListener(Application::activate,
                                 bound(this, [this] { _context->call("Burstly::onStageActivate"); }));
    application.addEventListener(Application::deactivate,
                                 bound(this, [this] { _context->call("Burstly::onStageDeactivate"); }));
}

double Burstly::ask(const char* function) {
    // Without a network the factor is 1, which leaves sizes as they are.
    return _instance ? _instance->_context->call(function).number(1) : 1;
}

BurstlyAd::BurstlyAd(std::string kind, std::uint32_t id, std::string zoneId)
    : _kind(std::move(kind)), _id(id), _zoneId(std::move(zoneId)) {}

void BurstlyAd::onCreated() {
    // update() needs shared_from_this(), which can't work yet in a constructor.
    if (_context)
        _context->status.add(bound<&BurstlyAd::update>(this));
}

BurstlyAd::~BurstlyAd() {
    call("::Destroy");
}

// The flag is a reference because the timer reads it a minute later, so it has to be a member of
// this advertisement. A page cached after 20 seconds has it set by then, and nothing happens.
void BurstlyAd::fetchBy(const char* function, const bool& isThere) {
    constexpr double longestMs = 60'000;
    call(function);
    after(longestMs, bound(this, [this, &isThere] {
              if (!isThere)
                  didFailWithError(0, "The network doesn't answer");
          }));
}

void BurstlyAd::update() {
    call("::Update", shared_from_this());
}

BurstlyInterstitialController::BurstlyInterstitialController(std::string zoneId)
    : Described("BurstlyInterstitial", nextInterstitialId++, std::move(zoneId)) {
    // The parameter has been moved from, so the zone is read from the member.
    call("::Create", this->zoneId());
}

void BurstlyInterstitialController::didFailWithError(std::int32_t code, const std::string& description) {
    logFailure(zoneId(), code, description);
    failed.dispatch();
}

BurstlyBannerController::BurstlyBannerController(std::string zoneId, Rect box, int anchor)
    : Described("BurstlyBanner", nextBannerId++, std::move(zoneId)) {
    call("::Create", this->zoneId(), static_cast<int>(box.x), static_cast<int>(box.y), static_cast<int>(box.width),
         static_cast<int>(box.height), anchor);
}

// A failure counts as an attempt too, so whoever waits for the banner hears of it.
void BurstlyBannerController::didFailWithError(std::int32_t code, const std::string& description) {
    logFailure(zoneId(), code, description);
    onAttempt();
}

void BurstlyBannerController::onAttempt() {
    _hasAttempted = true;
    attempted.dispatch();
}

} // namespace brisnel
