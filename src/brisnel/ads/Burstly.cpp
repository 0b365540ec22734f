#include "brisnel/ads/Burstly.h"

#include "platform/runtime/Application.h"
#include "platform/runtime/Error.h"

namespace brisnel {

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
    return _instance ? _instance->_context->call(function).number(1) : 1;
}

BurstlyAd::BurstlyAd(std::string kind, std::uint32_t id, std::string zoneId)
    : _kind(std::move(kind)), _id(id), _zoneId(std::move(zoneId)) {}

void BurstlyAd::onCreated() {
    if (_context)
        _context->status.add(bound<&BurstlyAd::update>(this));
}

BurstlyAd::~BurstlyAd() {
    call("::Destroy");
}

void BurstlyAd::update() {
    call("::Update", shared_from_this());
}

} // namespace brisnel
