/*
 * Answers what the game asks apart from the player's own record: its settings at the start,
 * whether its version may go on, and orders for push messages. It also takes the reports that the
 * game sends of itself, and looks no further than whether they can be read. addGameEndpoints ties
 * each path to its handler. The settings and the version check use the bare request, while the
 * others go through forPlayer, which adds the shared state and the account.
 */
#include "proto/Analytics.h"
#include "proto/Bootstrap.h"
#include "server/BadRequest.h"
#include "server/Endpoints.h"
#include "server/PushMessages.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cstdio>

namespace server {

namespace {

/// The client may reach this server by another address than it listens at.
void sendBootstrap(const Request& request, Response& response) {
    // Host is the name and port that the client itself has used, so a Host of "tablet:8080" leads
    // it back to "tablet:8080" for the content.
    const std::string content = fmt::format("http://{}/content/", request.get_header_value("Host"));
    proto::BootStrapConfig bootstrap;
    // The game loses nothing meanwhile. Whatever is asked more often keeps the radio of a phone from sleeping.
    constexpr std::uint32_t minute = 60, mostSpinsInAMinute = 100;
    bootstrap.saveIntervalConfig = proto::SaveIntervalConfig{.secondsBetweenSavesInterval = minute,
                                                             .transactionsBetweenSavesInterval = mostSpinsInAMinute};
    bootstrap.tournamentsBootConfig = proto::TournamentsBootConfig{.autoSlotOnlyRefreshMinInterval = minute,
                                                                   .spinCountRefreshThreshold = mostSpinsInAMinute};
    bootstrap.assetConfig = proto::AssetConfig{.clientAssetBaseUrl = content, .serverAssetBaseUrl = content};
    bootstrap.configSettings = proto::ConfigSettings{.configBaseUrl = content};
    bootstrap.killSwitchConfig = proto::KillSwitchConfig{.orxAuthEnabled = true,
                                                         .collectiblesEnabled = true,
                                                         .googleGamesBrowserLoginEnabled = true,
                                                         .tournamentsEnabled = true,
                                                         .questsEnabled = true};
    bootstrap.burstlyBootConfig = proto::BurstlyBootConfig{.pelsqZoneSetup = "test",
                                                           .lobbyIntZoneSetup = "test",
                                                           .postSlotIntZoneSetup = "test",
                                                           .postBonusIntZoneSetup = "test"};
    sendMessage(bootstrap, response);
}

/// The message is in the player's language, if it is written in that.
void sendPush(Server& server, State& state, const std::string& account, const Request& request, Response& response) {
    using proto::PushMessagesConfig;
    const auto& messages = state.release->pushMessages.messages;
    const auto message =
        std::ranges::find(messages, request.get_param_value("template"), &PushMessagesConfig::PushMessage::name);
    const std::string delay = request.get_param_value("delay");
    // A delay that is missing, isn't a number or overflows leaves the -1, because from_chars then
    // writes nothing. The check below refuses it like any other negative one.
    std::int64_t delayMs = -1;
    std::from_chars(delay.data(), delay.data() + delay.size(), delayMs);
    // 30 days in milliseconds are 2'592'000'000, too many for 32 bits, hence the LL. A delay of
    // exactly that length still passes.
    constexpr std::int64_t longest = 30 * 86'400'000LL;
    // This has to come before the translations are searched, since an unknown template has left
    // the iterator at the end.
    if (message == messages.end() || delayMs < 0 || delayMs > longest) {
        response.status = 400;
        return;
    }
    const auto translation = std::ranges::find(message->translations, request.get_param_value("language"),
                                               &PushMessagesConfig::Translation::language);
    // The clock counts in seconds and the delay in milliseconds: at 1'000 seconds, a delay of 500
    // makes the message due at 1'000'500.
    sendPushMessage(account, translation == message->translations.end() ? message->english : translation->text,
                    server.date().now() * 1000 + delayMs);
    sendJson(nlohmann::json::object(), response);
}

void checkVersion(const Request& request, Response& response) {
    // 410 comes with a body that asks for the upgrade, 201 without one.
    response.status = isTooOld(request) ? 410 : 201;
    if (isTooOld(request))
        sendJson({{"force-upgrade", true}}, response);
}

} // namespace

/// Older games can't read the packs of today.
bool isTooOld(const Request& request) {
    constexpr std::pair oldest(1, 2);
    // Pairs compare the major number first and both as numbers, so 1.1 is too old while 1.10 and
    // 2.0 are not. sscanf leaves alone what it can't read: without the header, a game counts as
    // the oldest that is accepted, and "1" means 1.2.
    std::pair version = oldest;
    std::sscanf(request.get_header_value("x-sorbel-version").c_str(), "%d.%d", &version.first, &version.second);
    return version < oldest;
}

void addGameEndpoints(Server& server) {
    server.get("bootstrap_proto", "/rest/bootstrap", sendBootstrap);
    server.get("version_check", "/rest/version", checkVersion);

    // What the game tells of itself. Nobody here wants to know, as long as it can be read.
    const auto take = [&server](auto isReadable) {
        // The check is copied into the handler, which runs long after the lambdas of this function
        // are gone.
        return server.forPlayer([isReadable](State&, const std::string&, const Request& request, Response& response) {
            if (!isReadable(request.body))
                response.status = 400;
        });
    };
    // accept parses without throwing. An empty body isn't JSON, so it is answered with 400.
    const auto isJson = [](const std::string& body) { return nlohmann::json::accept(body); };
    // Each event carries JSON of its own as text within the batch. A single unreadable one refuses
    // the whole batch, and a batch without events passes.
    server.post("analytics_change", "/rest/analytics", take([isJson](const std::string& body) {
                    const auto batch = readRequest<proto::AnalyticsChanges>(body);
                    return std::ranges::all_of(
                        batch.changes, [&](const proto::AnalyticsChange& event) { return isJson(*event.eventData); });
                }));
    removeForgottenPushMessages();
    // forPlayer supplies the four arguments after the server, which is bound by reference and so
    // has to outlive the handler.
    server.post("sendPushNotification", "/rest/push",
                Server::withForm(server.forPlayer(std::bind_front(sendPush, std::ref(server)))));
    server.post("stats", "/rest/stats", take(isJson));
    server.post("logs", "/rest/logs", take(isJson));
}

} // namespace server
