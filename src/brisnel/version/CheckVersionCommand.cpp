/*
 * Asks the server about the running version and reacts to a single status, 410. The body of that
 * answer picks between a question with a button to continue and an alert that can't be closed;
 * before the alert, PlayerAdmission is told as well. Both dialogs carry the same handler, which
 * raises OpenAppStore on the bus.
 */
#include "brisnel/version/CheckVersionCommand.h"

#include "brisnel/common/PlayerAdmission.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/events/ViralEvents.h"
#include "brisnel/common/rest/GetVersion.h"
#include "brisnel/common/rest/HttpStatus.h"

#include <nlohmann/json.hpp>

namespace brisnel {
namespace {

/// The server tells whether the old version may play on. An answer that can't be read forces nobody.
bool forcesUpgrade(const std::string& body) {
    // With exceptions switched off, malformed text gives a discarded value, which is no object and
    // so ends as false.
    const auto answer = nlohmann::json::parse(body, nullptr, false);
    const auto force = answer.is_object() ? answer.find("force-upgrade") : answer.end();
    // Only a real boolean counts: the string "true" or the number 1 under that key gives false.
    return force != answer.end() && force->is_boolean() && force->get<bool>();
}

} // namespace

void CheckVersionCommand::execute(const CheckVersion&) {
    // The callback holds the command, which must still be there when the answer comes.
    server().ask(GetVersion{}, {}, [self = sharedFrom(this)](const RestAnswer& refusal) {
        if (refusal.status != HTTP_410_GONE)
            return;
        if (forcesUpgrade(refusal.body))
            self->demandUpdate();
        else
            self->suggestUpdate();
    });
}

void CheckVersionCommand::suggestUpdate() {
    bus().tell(AskForConfirmation{{.title = "versionCheck_warningTitle",
                                   .message = "versionCheck_warningMessage",
                                   .buttonLabel = "versionCheck_updateBtn",
                                   .button2Label = "versionCheck_continueBtn",
                                   .buttonHandler = openStore()}});
}

void CheckVersionCommand::demandUpdate() {
    injector().get<PlayerAdmission>()->demandUpdate();
    bus().tell(ShowVersionCheckAlert{{.title = "versionCheck_errorTitle",
                                      .message = "versionCheck_errorMessage",
                                      .buttonLabel = "versionCheck_updateBtn",
                                      .buttonHandler = openStore(),
                                      .closable = false}});
}

std::function<void()> CheckVersionCommand::openStore() {
    // The button may be pressed long after execute has returned, so the handler shares ownership
    // of the command.
    return [self = sharedFrom(this)] { self->bus().tell(OpenAppStore{}); };
}

} // namespace brisnel
