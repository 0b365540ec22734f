#pragma once

#include "brisnel/ads/Burstly.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "proto/Ads.h"
#include "proto/Bootstrap.h"

#include <set>

namespace brisnel {

/// The zones of the game: where an advertisement can come.
namespace BurstlyConstants {

inline constexpr int BURSTLY_ANCHOR_RIGHT = 8;

/// Once in a run, for a player who comes back.
inline constexpr const char* FIRST_LOBBY_INTERSTITIAL = "lobby";
inline constexpr const char* POST_SLOT_INTERSTITIAL = "postslot";
inline constexpr const char* POST_BONUS_INTERSTITIAL = "postbonus";
/// The badge in the lobby.
inline constexpr const char* PELLIMOR = "pel2";

} // namespace BurstlyConstants

/// What all of the advertisements share: whether there are any on this device, and which zones they have in this run.
class BurstlySystemModel : public Described<BurstlySystemModel, Object> {
public:
    /// Takes the zones for this device. The server says of some whether they run as "test", "live" or not at all; that
    /// variant of a zone then stands for it, unless the configuration has the plain one.
    void configure(const proto::BurstlyConfigs& configs, proto::BurstlyConfig::AppPlatform platform,
                   const proto::BurstlyBootConfig& variants);
    const std::string& appId() const { return _appId; }
    /// Empty for a zone that has no advertisements.
    std::string zoneId(const std::string& zoneName) const;

    void start() { _network = Burstly::init(_appId); }
    /// When the network has been started for the player. On some devices, and after some failures, it never is.
    void setReady();
    bool isReady() const { return _isReady; }
    /// Calls back as soon as it is ready, in the order in which it was asked.
    void callOnReady(Callback<void()> callback);

private:
    std::string _appId;
    std::shared_ptr<Burstly> _network;
    std::map<std::string, std::string> _zones;
    Signal<> _ready;
    bool _isReady = false;
};

} // namespace brisnel
