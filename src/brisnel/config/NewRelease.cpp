#include "brisnel/config/NewRelease.h"

#include "brisnel/common/PlayerAdmission.h"
#include "brisnel/config/GetConfigIndexCommand.h"
#include "brisnel/config/ProtobufConfigService.h"
#include "brisnel/download/GetDlcIndexCommand.h"
#include "platform/core/Log.h"
#include "platform/runtime/Clock.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

void NewRelease::readIndexes() {
    // A server that has lost a file for good is asked for it again and again.
    constexpr double shortestPauseMs = 30'000;
    const double now = Clock::current().sinceStart();
    if (_lastReading && now - *_lastReading < shortestPauseMs)
        return;
    _lastReading = now;
    _packs.reset();
    _configurations.reset();
    const auto keep = [this](auto member) {
        return bound(this, [this, member](const auto& index) {
            this->*member = index;
            apply();
        });
    };
    server().ask(GetDlcIndex{.holdsGame = false}, keep(&NewRelease::_packs));
    server().ask(GetConfigIndex{.holdsGame = false}, keep(&NewRelease::_configurations),
                 bound<&NewRelease::checkVersion>(this));
}

/// A game that a phone keeps in memory for weeks can be too old for all that the server has. The start asks for itself.
void NewRelease::checkVersion() {
    if (Shared<PlayerAdmission>()->isGiven())
        bus().tell(CheckVersion{.isRepeated = true});
}

/// Both together, since one names what the other has.
void NewRelease::apply() try {
    if (!_packs || !_configurations)
        return;
    logInfo("The indexes were read again");
    Injector& shared = Injector::current();
    shared.get<ProtobufConfigService>()->renew(*_configurations);
    const bool hasAll = !shared.has<AssetManager>() || shared.get<AssetManager>()->renew(*_packs);
    if (!hasAll && shared.get<ScreenNavigationContext>()->isChangingScreen())
        shared.get<ErrorHandlingService>()->leadHome();
} catch (const files::Unreadable& error) {
    // Whoever still misses a file has the indexes read again.
    logWarn("{}", error.what());
}

} // namespace brisnel
