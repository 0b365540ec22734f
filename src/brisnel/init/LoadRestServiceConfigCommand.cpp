/*
 * Holds two commands that meet at ServersFound. The first waits for it and for each endpoint of
 * the login model, and then begins the sign-in. The second reads the servers, shares the client
 * that calls them, and tells ServersFound once the bootstrap is loaded.
 */
#include "brisnel/init/LoadRestServiceConfigCommand.h"

#include "brisnel/common/Barrier.h"
#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "brisnel/init/RequestBootstrapCommand.h"
#include "brisnel/login/LoginModel.h"
#include "platform/context/CommandMap.h"
#include "platform/files/Xml.h"
#include "sorbel/rest/RESTServiceManager.h"

namespace brisnel {
namespace {

constexpr const char* REST_CONFIG_PATH = "config/rest_config.xml";

/// The servers of the build, or the one that the program was told.
RESTServiceModel readServices(const std::optional<std::string>& server) {
    auto document = parseXml(files::read(files::applicationDirectory() / REST_CONFIG_PATH));
    // A given server replaces the address of every server element, in the parsed document only:
    // three elements end up with the same url, and the file stays as it is.
    if (server)
        for (const auto& match : document.select_nodes("//server"))
            match.node().attribute("url") = server->c_str();
    return RESTServiceModel(document.document_element());
}

} // namespace

void HandleBrisnelPropertiesLoadedCommand::execute() {
    // The sign-in depends on which other accounts the player is signed in with.
    const auto barrier = std::make_shared<Barrier>();
    barrier->onComplete = [session = _session] { session->beginAuth(); };
    barrier->waitFor(ServersFound::TYPE, bus());
    for (const auto& [type, endpoint] : injector().get<LoginModel>()->endpoints()) {
        // Waited for before init, so that an endpoint that is ready at once still counts.
        barrier->waitFor(endpoint->outcomes().initialized, bus());
        endpoint->init();
    }
    // Told last: if ServersFound came before the endpoints were added, the barrier could complete
    // without them.
    bus().tell(FindServers{});
}

void LoadRestServiceConfigCommand::execute() {
    try {
        injector().mapValue(create<RESTServiceManager>(readServices(_options->server)));
    } catch (const std::exception& error) {
        const auto self = sharedFrom(this);
        injector().get<ErrorHandlingService>()->displayInstallationError(error.what(), [self] { self->execute(); });
        // A failed attempt leaves before the listener is added, so retries don't pile up
        // listeners.
        return;
    }
    bus().once<BootstrapLoaded>([&bus = bus()] { bus.tell(ServersFound{}); });
    commandMap().execute<RequestBootstrapCommand>();
}

} // namespace brisnel
