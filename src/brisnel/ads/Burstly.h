#pragma once

#include "platform/ads/AdNetwork.h"
#include "platform/display/NativeStage.h"

namespace brisnel {

/// The network of advertisements, as the device's own code reaches it. There is one at most; without it, and on devices
/// that have none, advertisements do nothing and never report.
class Burstly : public Described<Burstly, Object> {
public:
    /// The network runs for as long as somebody keeps this. Throws when it runs already, or when the device hasn't got
    /// it.
    static std::shared_ptr<Burstly> init(const std::string& appId);
    ~Burstly() override;

    /// How many pixels of the screen a point of the network's has, and by how much it enlarges its banners.
    static double nativeViewPixelRatio() { return ask("Burstly::nativeViewPixelRatio"); }
    static double adScale() { return ask("Burstly::adScale"); }
    static std::shared_ptr<Extension> context() { return _instance ? _instance->_context : nullptr; }

protected:
    void onCreated() override;

private:
    template <class T, class... Arguments>
    friend std::shared_ptr<T> platform::create(Arguments&&... arguments);
    explicit Burstly(std::shared_ptr<Extension> context) : _context(std::move(context)) {}

    static double ask(const char* function);

    static inline Burstly* _instance = nullptr;
    std::shared_ptr<Extension> _context;
};

/// An advertisement of a zone. After each status of the network it asks for its news.
class BurstlyAd : public Described<BurstlyAd, Object, IAdListener> {
public:
    ~BurstlyAd() override;

    const std::string& zoneId() const { return _zoneId; }

protected:
    /// The kind is the name of its functions, and the id tells it from others of that kind.
    BurstlyAd(std::string kind, std::uint32_t id, std::string zoneId);
    template <class... Arguments>
    void call(const char* function, const Arguments&... arguments) {
        if (_context)
            _context->call(_kind + function, {_id, arguments...});
    }

    /// The same for what the network has to fetch. When that isn't there after a minute, the advertisement has failed.
    void fetchBy(const char* function, const bool& isThere);

    void onCreated() override;

private:
    void update();

    std::shared_ptr<Extension> _context = Burstly::context();
    std::string _kind;
    std::uint32_t _id;
    std::string _zoneId;
};

/// A full page that covers the game until the player closes it.
class BurstlyInterstitialController : public Described<BurstlyInterstitialController, BurstlyAd> {
public:
    explicit BurstlyInterstitialController(std::string zoneId);

    void cacheAd() { fetchBy("::Cache", _isCached); }
    void showAd() { call("::Show"); }

    /// Whether it is there, and can be shown at once.
    bool isCached() const { return _isCached; }
    Signal<> shown;
    Signal<> dismissed;
    Signal<> failed;

    void didCache(const std::string&) override { _isCached = true; }
    void didShow(const std::string&) override { shown.dispatch(); }
    void willDismissFullScreen(const std::string&) override { dismissed.dispatch(); }
    void didHide(const std::string&) override { dismissed.dispatch(); }
    void wasClicked(const std::string&) override { dismissed.dispatch(); }
    void didFailWithError(std::int32_t code, const std::string& description) override;

private:
    bool _isCached = false;
};

/// A small one over the game, which can lead to a full page. It is hidden while a dialog is open.
class BurstlyBannerController : public Described<BurstlyBannerController, BurstlyAd> {
public:
    /// The box is in points of the network's, and the anchor is a side of the screen.
    BurstlyBannerController(std::string zoneId, Rect box, int anchor);

    void showAd() { fetchBy("::Show", _hasAttempted); }
    void setHidden(bool isHidden) { call("::SetHidden", isHidden); }

    /// Whether it is known if there is anything to see.
    bool hasAttemptedToLoadAd() const { return _hasAttempted; }
    Signal<> attempted;
    Signal<> tookOverFullScreen;
    Signal<> dismissedFullScreen;

    void didShow(const std::string&) override { onAttempt(); }
    void didFailWithError(std::int32_t code, const std::string& description) override;
    void willTakeOverFullScreen(const std::string&) override { tookOverFullScreen.dispatch(); }
    void willDismissFullScreen(const std::string&) override { dismissedFullScreen.dispatch(); }

private:
    void onAttempt();

    bool _hasAttempted = false;
};

} // namespace brisnel
