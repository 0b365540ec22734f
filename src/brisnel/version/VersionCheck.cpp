/*
 * Sorts the server's answer to a version request by its status. 201 needs no action, 410 leads to
 * one of two dialogs, and the rest is left to GameServerCommand. For a 410 the body decides
 * whether the player may go on or gets an alert without a way to close it.
 */
#include "brisnel/version/VersionCheck.h"

#include "brisnel/common/PlayerAdmission.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/events/ViralEvents.h"

#include <nlohmann/json.hpp>

namespace brisnel {
namespace {

/// The server tells whether the old version may play on. An answer that can't be read forces nobody.
bool forcesUpgrade(const std::string& body) {
    const auto answer = nlohmann::json::parse(body, nullptr, false);
    // For anything but an object, end() stands in for a key that wasn't found, so the next line
    // has one test for both.
    const auto force = answer.is_object() ? answer.find("force-upgrade") : answer.end();
    // The order matters: force may be dereferenced only once it is known not to be end(), and read
    // as bool only once its type is checked.
    return force != answer.end() && force->is_boolean() && force->get<bool>();
}

} // namespace

void VersionCheckServerCommand::processResponse(const sorbel::RestAnswer& answer) {
    if (answer.status == HTTP_201_CREATED)
        return;
    // Other failures keep the handling of the base class; without this they would be taken for an
    // outdated version.
    if (answer.status != HTTP_410_GONE)
        return GameServerCommand::processResponse(answer);
    if (forcesUpgrade(answer.body))
        demandUpdate();
    else
        suggestUpdate();
}

void VersionCheckServerCommand::suggestUpdate() {
    bus().tell(AskForConfirmation{{.title = "versionCheck_warningTitle",
                                   .message = "versionCheck_warningMessage",
                                   .buttonLabel = "versionCheck_updateBtn",
                                   .button2Label = "versionCheck_continueBtn",
                                   .buttonHandler = openStore()}});
}

void VersionCheckServerCommand::demandUpdate() {
    shared<PlayerAdmission>().demandUpdate();
    bus().tell(ShowVersionCheckAlert{{.title = "versionCheck_errorTitle",
                                      .message = "versionCheck_errorMessage",
                                      .buttonLabel = "versionCheck_updateBtn",
                                      .buttonHandler = openStore(),
                                      .closable = false}});
}

std::function<void()> VersionCheckServerCommand::openStore() {
    // Shares ownership of the command, since the dialog can outlast the handling of the answer.
    return [self = sharedFrom(this)] { self->bus().tell(OpenAppStore{}); };
}

} // namespace brisnel
