#pragma once

#include "platform/core/Current.h"
#include "platform/display/Geometry.h"
#include "platform/extension/Extension.h"

#include <functional>
#include <map>
#include <optional>

namespace platform {

/// What an advertisement tells of itself. The texts are the name of who gave it.
class IAdListener {
public:
    virtual ~IAdListener() = default;

    virtual void willTakeOverFullScreen(const std::string&) {}
    virtual void willDismissFullScreen(const std::string&) {}
    virtual void didHide(const std::string&) {}
    virtual void didShow(const std::string&) {}
    virtual void didCache(const std::string&) {}
    virtual void wasClicked(const std::string&) {}
    virtual void didFailWithError(std::int32_t, const std::string&) {}
};

/// What offers have paid since the last report.
struct AdReward {
    std::string currency;
    std::int32_t oldTotal = 0;
    std::int32_t newTotal = 0;
    std::int32_t change = 0;
    /// All that the user was ever paid in this currency. It never falls, so it tells one payment from the next.
    std::int64_t earned = 0;
};

class IAdRewardListener {
public:
    virtual ~IAdRewardListener() = default;

    virtual void didUpdateBalances(const std::vector<AdReward>&) {}
    virtual void didFailToUpdateBalances(const std::string&) {}
};

/// A simulated network of advertisements, for things that nobody can buy. There are full pages, banners that lead to
/// one, and pages of offers that pay; what they pay is kept on the device until the game takes it off.
///
/// The status event only says that something has happened. What it was, an advertisement tells its listener when that
/// asks for it by "Update".
class AdNetwork : public Described<AdNetwork, Extension>, public Current<AdNetwork> {
public:
    AdNetwork();

    /// A page or a banner has come or gone.
    static inline Signal<> changed;

    /// How large the screen is, and how many of its pixels make a point. Banners keep their place and size on it.
    static void setScreen(Point size, double scale);

    enum class Course { shows, fails, never };
    /// What becomes of an advertisement that is fetched, and how long that takes. One that is there is shown at once.
    struct Next {
        Course course = Course::shows;
        double delayMs = 0;
    };
    static Next usual;
    /// For one only.
    static std::optional<Next> next;

    struct Offer {
        std::string title;
        std::string currency;
        std::int32_t amount;
        /// As people read it.
        std::string reward;
    };

    /// What covers the screen.
    struct Page {
        std::string title;
        std::string text;
        std::vector<Offer> offers;
    };
    const Page* page() const { return _page ? &*_page : nullptr; }
    void closePage();
    /// The player does what the offer asks for, and is paid.
    void takeOffer(std::size_t index);

    struct Banner {
        double x, y, width, height;
    };
    /// Those that can be seen, by their ids.
    std::map<std::int64_t, Banner> banners() const;
    void tapBanner(std::int64_t id);

private:
    enum class Kind { interstitial, banner };
    using Key = std::pair<Kind, std::int64_t>;
    using News = std::function<void(IAdListener&)>;
    struct Advertisement {
        std::string zone;
        Banner box = {};
        bool isCached = false;
        bool isShown = false;
        bool isHidden = false;
        std::vector<News> news;
    };

    static inline Point _screen;
    static inline double _scale = 1;

    void addFunctionsOf(Kind kind, const std::string& name);
    void addCurrencyFunctions();
    void fetch(Key key, void (AdNetwork::*then)(Key));
    void keep(Key key);
    void show(Key key);
    void open(Key key);
    Page pageOf(const std::string& zone) const;
    bool hasAnyFor(const std::string& zone) const;
    void tell(Key key, News news);
    void reportBalances(IAdRewardListener& listener);

    std::map<Key, Advertisement> _advertisements;
    std::optional<Page> _page;
    /// Whose page it is.
    Key _pageOwner;
    std::string _user;
    /// What the game was told that each balance is.
    std::map<std::string, std::int64_t> _reported;
    bool _isReportDue = false;
};

} // namespace platform
