#include "brisnel/common/Features.h"
#include "brisnel/common/PlayerAdmission.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/common/events/ViralEvents.h"
#include "brisnel/common/rest/GetVersion.h"
#include "brisnel/common/rest/HttpStatus.h"
#include "brisnel/error/ErrorHandlingService.h"

#include <nlohmann/json.hpp>

namespace brisnel {
namespace {

/// The server tells whether the old version may play on. An answer that can't be read forces nobody.
bool forcesUpgrade(const std::string& body) {
    const auto answer = nlohmann::json::parse(body, nullptr, false);
    const auto force = answer.is_object() ? answer.find("force-upgrade") : answer.end();
    return force != answer.end() && force->is_boolean() && force->get<bool>();
}

/// Asks the server whether this version may still play, and tells the player when there is a newer one.
class CheckVersionCommand : public CommandOn<CheckVersionCommand, CheckVersion> {
public:
    void execute(const CheckVersion& check) override {
        server().ask(GetVersion{}, {}, [self = sharedFrom(this), check](const RestAnswer& refusal) {
            if (refusal.status != HTTP_410_GONE)
                return;
            if (forcesUpgrade(refusal.body))
                self->demandUpdate();
            else if (!check.isRepeated)
                self->suggestUpdate();
        });
    }

private:
    void suggestUpdate() {
        bus().tell(AskForConfirmation{{.title = "versionCheck_warningTitle",
                                       .message = "versionCheck_warningMessage",
                                       .buttonLabel = "versionCheck_updateBtn",
                                       .button2Label = "versionCheck_continueBtn",
                                       .buttonHandler = openStore()}});
    }
    /// Never goes away. Who is on the way to a machine would wait for what this version can't have any more.
    void demandUpdate() {
        injector().get<PlayerAdmission>()->demandUpdate();
        injector().get<ErrorHandlingService>()->leadHome();
        bus().tell(ShowVersionCheckAlert{{.title = "versionCheck_errorTitle",
                                          .message = "versionCheck_errorMessage",
                                          .buttonLabel = "versionCheck_updateBtn",
                                          .buttonHandler = openStore(),
                                          .closable = false}});
    }
    std::function<void()> openStore() {
        return [self = sharedFrom(this)] { self->bus().tell(OpenAppStore{OpenAppStore::Purpose::update}); };
    }
};

} // namespace

void VersionSetupCommand::execute() {
    on<CheckVersionCommand>();
    // A phone keeps the game in memory for weeks.
    bus().on<SessionRenewed>([&bus = bus()] { bus.tell(CheckVersion{.isRepeated = true}); });
}

} // namespace brisnel
