/*
 * Simulates an advertising network behind the functions that the game calls by name. Create enters
 * an advertisement in a map, Cache and Show fetch it, and what happens to it is queued as news
 * until the game calls Update with a listener. One page at a time can cover the screen, opened by
 * an interstitial or by a tap on a banner. Offers taken on a page are paid into an account file,
 * and balance reports give the difference from what the game was last told.
 */
#include "platform/ads/AdNetwork.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "platform/files/OwnFiles.h"
#include "platform/runtime/Timer.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace platform {
namespace {

using nlohmann::json;

constexpr const char* networkName = "Samples";
/// The zones of that name have offers that pay. All others only advertise.
constexpr std::string_view offersZone = "offers";

/// The application's file "ads/pages.json". The last one has the offers.
std::vector<AdNetwork::Page> readPages() {
    std::vector<AdNetwork::Page> pages;
    for (const json& page : json::parse(files::read(files::applicationDirectory() / "ads/pages.json"))) {
        pages.push_back({page.at("title"), page.at("text"), {}});
        // Only the page of offers needs this entry; title and text are required of every page.
        for (const json& offer : page.value("offers", json::array()))
            pages.back().offers.push_back(
                {offer.at("title"), offer.at("currency"), offer.at("amount"), offer.at("reward")});
    }
    return pages;
}

files::Path accountsFile() {
    return files::storageDirectory() / "simulated-ads/accounts.json";
}

/// For each user the balances, all that was ever earned, and the offers that have been taken.
json readAccounts() {
    const json accounts =
        files::readUndamaged(accountsFile(), [](const std::string& text) { return json::parse(text); });
    // Anything but an object counts as having no accounts yet.
    return accounts.is_object() ? accounts : json::object();
}

json readAccount(const std::string& user) {
    static const json newAccount = {{"balances", json::object()}, {"earned", json::object()}, {"taken", json::array()}};
    json account = newAccount;
    // Laid over the empty account, so that callers find all three entries even for a new user.
    account.update(readAccounts().value(user, json::object()));
    return account;
}

// Both sums rise together, but spending lowers only the balance. With a balance of 5 and 20
// earned, a payment of 10 gives 15 and 30.
void pay(json& account, const std::string& currency, std::int64_t amount) {
    for (const char* sum : {"balances", "earned"})
        account[sum][currency] = account[sum].value(currency, 0) + amount;
}

void writeAccount(const std::string& user, json account) {
    // The file holds all users, so it is read again and only this user's entry is replaced.
    json accounts = readAccounts();
    accounts[user] = std::move(account);
    files::writeIfPossible(accountsFile(), accounts.dump());
}

} // namespace

AdNetwork::Next AdNetwork::usual;
std::optional<AdNetwork::Next> AdNetwork::next;

AdNetwork::AdNetwork() {
    // These do nothing, but they have to exist for the game to call them.
    for (const char* unanswered : {"Burstly::init", "Burstly::deinit", "Burstly::onStageActivate",
                                   "Burstly::onStageDeactivate", "BurstlyCurrency::Create", "BurstlyCurrency::Destroy"})
        add(unanswered, [] {});
    add("Burstly::nativeViewPixelRatio", [] { return 1; });
    add("Burstly::adScale", [] { return _scale; });
    addFunctionsOf(Kind::interstitial, "BurstlyInterstitial");
    addFunctionsOf(Kind::banner, "BurstlyBanner");
    addCurrencyFunctions();
}

void AdNetwork::setScreen(Point size, double scale) {
    // Size and scale are static, so they can be set before there is a network. The old values are
    // kept for the comparison below.
    const Point before = std::exchange(_screen, size);
    // Going from a scale of 1 to 2 gives a growth of 2, and a banner 100 wide becomes 200 wide.
    const double growth = scale / std::exchange(_scale, scale);
    if (!current())
        return;
    for (auto& [key, advertisement] : current()->_advertisements) {
        const Banner old = advertisement.box;
        const double width = growth * old.width, height = growth * old.height;
        // What touches an edge still does.
        advertisement.box = {old.x * (size.x - width) / (before.x - old.width),
                             old.y * (size.y - height) / (before.y - old.height), width, height};
    }
}

// ---- Advertisements

void AdNetwork::addFunctionsOf(Kind kind, const std::string& name) {
    // The kind is part of the key, so an interstitial and a banner may have the same id. Creating
    // one again under the same key starts it afresh.
    add(name + "::Create",
        [this, kind](std::int64_t id, const std::string& zone, double x, double y, double width, double height) {
            _advertisements[{kind, id}] = {.zone = zone, .box = {x, y, width, height}};
        });
    add(name + "::Destroy", [this, kind](std::int64_t id) {
        _advertisements.erase({kind, id});
        changed.dispatch();
    });
    add(name + "::Cache", [this, kind](std::int64_t id) { fetch({kind, id}, &AdNetwork::keep); });
    add(name + "::Show", [this, kind](std::int64_t id) {
        const Key key(kind, id);
        // A cached advertisement is shown at once and leaves "next" for a later fetch.
        if (const Advertisement* shown = findIn(_advertisements, key); shown && shown->isCached)
            show(key);
        else
            fetch(key, &AdNetwork::show);
    });
    add(name + "::SetHidden", [this, kind](std::int64_t id, bool isHidden) {
        if (Advertisement* hidden = findIn(_advertisements, Key(kind, id)))
            hidden->isHidden = isHidden;
        changed.dispatch();
    });
    add(name + "::Update", [this, kind](std::int64_t id, const std::shared_ptr<IAdListener>& listener) {
        // The queue is emptied before the listener hears of it, so news that comes up during these
        // calls waits for the next Update. Without a listener the news stays queued.
        if (Advertisement* told = findIn(_advertisements, Key(kind, id)); told && listener)
            for (const News& news : std::exchange(told->news, {}))
                news(*listener);
    });
}

// Ends in "then", which is keep or show, unless the course prevents it. The advertisement must
// have been created, or the lookup of its zone throws.
void AdNetwork::fetch(Key key, void (AdNetwork::*then)(Key)) {
    // Taking "next" clears it, so it applies to this fetch alone.
    const Next how = std::exchange(next, std::nullopt).value_or(usual);
    // A zone without offers fails under any course, and failures don't wait for the delay. With
    // Course::never nothing is told otherwise.
    if (how.course == Course::fails || !hasAnyFor(_advertisements.at(key).zone))
        tell(key, [](IAdListener& listener) { listener.didFailWithError(404, "There is no advertisement"); });
    else if (how.course == Course::shows)
        after(how.delayMs, bound(this, [this, key, then] { (this->*then)(key); }));
}

void AdNetwork::keep(Key key) {
    // The advertisement may have been destroyed during the delay, so it is looked up again.
    if (Advertisement* kept = findIn(_advertisements, key))
        kept->isCached = true;
    tell(key, [](IAdListener& listener) { listener.didCache(networkName); });
}

void AdNetwork::show(Key key) {
    Advertisement* shown = findIn(_advertisements, key);
    if (!shown)
        return;
    // A second interstitial must not replace the open page. Banners may appear while there is one.
    if (key.first == Kind::interstitial && _page)
        return tell(key, [](IAdListener& listener) { listener.didFailWithError(409, "There is another page"); });
    shown->isShown = true;
    tell(key, [](IAdListener& listener) { listener.didShow(networkName); });
    if (key.first == Kind::interstitial)
        open(key);
    changed.dispatch();
}

// Callers make sure that no page is open. The owner is remembered for the news on closing and for
// when its offers run out.
void AdNetwork::open(Key key) {
    _pageOwner = key;
    _page = pageOf(_advertisements.at(key).zone);
    changed.dispatch();
}

/// Without the offers that the user has taken.
AdNetwork::Page AdNetwork::pageOf(const std::string& zone) const {
    const std::vector<Page> pages = readPages();
    // The last page is kept for offers, so the file needs at least two. With three, other zones
    // get page 0 or 1 by their hash, the same one each time while the program runs.
    Page page = zone == offersZone ? pages.back() : pages[std::hash<std::string>()(zone) % (pages.size() - 1)];
    if (!page.offers.empty())
        std::erase_if(page.offers, [taken = readAccount(_user)["taken"]](const Offer& offer) {
            // Offers are known by their titles, so two with the same title disappear together.
            return std::find(taken.begin(), taken.end(), offer.title) != taken.end();
        });
    return page;
}

bool AdNetwork::hasAnyFor(const std::string& zone) const try {
    // Other zones always have a page, so the files are read only for offers.
    return zone != offersZone || !pageOf(zone).offers.empty();
} catch (const files::Unreadable& error) {
    logWarn("No offers: {}", error.what());
    return false;
}

void AdNetwork::closePage() {
    if (!_page)
        return;
    // Cleared first, so that whoever hears of the change finds no page any more.
    _page.reset();
    tell(_pageOwner, [](IAdListener& listener) { listener.willDismissFullScreen(networkName); });
    changed.dispatch();
}

std::map<std::int64_t, AdNetwork::Banner> AdNetwork::banners() const {
    std::map<std::int64_t, Banner> shown;
    for (const auto& [key, advertisement] : _advertisements)
        if (key.first == Kind::banner && advertisement.isShown && !advertisement.isHidden)
            shown[key.second] = advertisement.box;
    return shown;
}

void AdNetwork::tapBanner(std::int64_t id) {
    const Key key(Kind::banner, id);
    // A page covers the banners, so taps on them don't count while it is open.
    if (_page || !_advertisements.contains(key))
        return;
    tell(key, [](IAdListener& listener) { listener.willTakeOverFullScreen(networkName); });
    open(key);
}

// Only queues the news and raises the status event; the game then fetches the news by Update. If
// the advertisement is gone, the news is dropped but the event still comes.
void AdNetwork::tell(Key key, News news) {
    if (Advertisement* teller = findIn(_advertisements, key))
        teller->news.push_back(std::move(news));
    report("status");
}

// ---- What offers pay

void AdNetwork::addCurrencyFunctions() {
    add("BurstlyCurrency::Init", [this](const Value&, const std::string& user) { _user = user; });
    // The answer to a wish to refresh comes with the next status.
    add("BurstlyCurrency::Update", [this](const std::shared_ptr<IAdRewardListener>& listener, bool isRefreshed) {
        // Two calls make one refresh: the first, with isRefreshed, notes the wish and raises the
        // status event; the next one without it gets the balances, once.
        if (isRefreshed) {
            _isReportDue = true;
            report("status");
        } else if (listener && std::exchange(_isReportDue, false)) {
            reportBalances(*listener);
        }
    });
    add("BurstlyCurrency::GetBalance",
        [this](const std::string& currency) { return readAccount(_user)["balances"].value(currency, 0); });
    // Leaves _reported alone, so the next report shows this amount as a change.
    add("BurstlyCurrency::IncreaseBalance", [this](std::int64_t amount, const std::string& currency) {
        json account = readAccount(_user);
        pay(account, currency, amount);
        writeAccount(_user, std::move(account));
    });
    add("BurstlyCurrency::DecreaseBalance", [this](std::int64_t amount, const std::string& currency) {
        json account = readAccount(_user);
        json& balance = account["balances"][currency];
        balance = std::max<std::int64_t>(0, balance.get<std::int64_t>() - amount);
        writeAccount(_user, std::move(account));
        // The game knows what it has spent. If 100 was reported and 30 is taken off, both sides
        // stand at 70 and the next report has no change to show.
        _reported[currency] -= amount;
    });
}

void AdNetwork::takeOffer(std::size_t index) {
    if (!_page || index >= _page->offers.size())
        return;
    // Copied, because the next line removes it from the page.
    const Offer offer = _page->offers[index];
    _page->offers.erase(_page->offers.begin() + static_cast<std::ptrdiff_t>(index));
    json account = readAccount(_user);
    pay(account, offer.currency, offer.amount);
    // Keeps the offer off the pages that are opened later.
    account["taken"].push_back(offer.title);
    writeAccount(_user, std::move(account));
    // What has led here leads nowhere now.
    if (Advertisement* owner = findIn(_advertisements, _pageOwner); owner && _page->offers.empty())
        owner->isShown = false;
    changed.dispatch();
}

// With 40 known and 100 stored, the listener gets a change of 60. A currency not reported before
// counts as known at 0, so the first report after a start holds every balance that isn't zero.
void AdNetwork::reportBalances(IAdRewardListener& listener) {
    std::vector<AdReward> rewards;
    const json account = readAccount(_user);
    for (const auto& [currency, balance] : account["balances"].items()) {
        const auto total = balance.get<std::int64_t>();
        const std::int64_t known = std::exchange(_reported[currency], total);
        if (total != known)
            rewards.push_back({currency, static_cast<std::int32_t>(known), static_cast<std::int32_t>(total),
                               static_cast<std::int32_t>(total - known), account["earned"].value(currency, total)});
    }
    // Called even when nothing has changed, with an empty list, so a refresh gets its answer.
    listener.didUpdateBalances(rewards);
}

} // namespace platform
