/*
 * Holds requests to the game server back until there is a session, and renews the session when the
 * server refuses it. Without authorization, execute() puts the command into the queue, and run()
 * executes it again later. On a 401 the command reauthenticates: success sends its event out anew,
 * failure puts the command at the head of the queue. The derived commands change what is announced
 * and how failures are handled.
 */
#include "brisnel/common/rest/GameServerCommand.h"

#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/session/SessionConflictHandler.h"
#include "platform/core/Log.h"
#include "platform/runtime/Loop.h"

namespace brisnel {
namespace {

using platform::Event;
using sorbel::RestAnswer;

} // namespace

void GameServerCommandQueue::run() {
    // The number is fixed beforehand, so a command that queues itself again isn't run twice in one
    // pass. The check for an empty queue covers a command that itself takes others out.
    for (std::size_t left = _commands.size(); left > 0 && !_commands.empty(); --left) {
        const auto command = std::move(_commands.front());
        _commands.pop_front();
        platform::logDebug("Running queued game server command: {}", command->objectClass().name());
        platform::Loop::current().guard([&] { command->execute(); });
    }
}

void GameServerCommand::execute() {
    if (shared<AuthService>().state() == AuthStates::AUTHORIZED) {
        RestServiceCommand::execute();
        return;
    }
    platform::logDebug("Not yet authorized: {}", event().type().text());
    queueGameServerCommand();
}

void GameServerCommand::populate() {
    RestServiceCommand::populate();
    populateRequestDataWithProtobufAcceptHeader();
}

void GameServerCommand::processHttpUnauthorized(const RestAnswer&) {
    bus().dispatchEvent(Event(RestEvents::REAUTHENTICATION));
    // The callbacks share ownership, so the command lives until the reauthentication has its
    // outcome.
    const auto command = sharedFrom(this);
    shared<AuthService>().reauthenticate(
        [command] {
            command->bus().dispatchEvent(Event(RestEvents::REAUTHENTICATION_SUCCEEDED));
            command->redispatchSourceEvent();
        },
        [command] { command->onReauthenticationFailed(); });
}

void GameServerCommand::queueGameServerCommand() {
    shared<GameServerCommandQueue>().queue(sharedFrom(this));
}

void GameServerCommand::redispatchSourceEvent() {
    bus().dispatchEvent(*event().clone());
}

void GameServerCommand::onReauthenticationFailed() {
    bus().dispatchEvent(Event(RestEvents::REAUTHENTICATION_FAILED));
    // Goes to the front, ahead of the requests that are already waiting.
    shared<GameServerCommandQueue>().insert(sharedFrom(this));
}

// Replaces the error display of RestServiceCommand, and with it the offer to retry.
void NonCriticalGameServerCommand::processHttpInternalServerError(const RestAnswer&) {
    platform::logWarn("Failed to send due to a server error.");
}

void NonCriticalGameServerCommand::processNetworkError(const RestAnswer&) {
    platform::logWarn("Failed to send due to a network error.");
}

void SessionGameServerCommand::execute() {
    // Announced before the check for authorization, so a request that has to wait announces it
    // again when the queue runs it.
    bus().dispatchEvent(Event(RestEvents::SESSION_VALIDATION));
    GameServerCommand::execute();
}

void SessionGameServerCommand::onSuccessHandler(const RestAnswer&) {
    bus().dispatchEvent(Event(RestEvents::SESSION_VALIDATION_SUCCESS));
}

void SessionGameServerCommand::processHttpConflict(const RestAnswer&) {
    shared<SessionConflictHandler>().showSessionConflictWarning();
}

} // namespace brisnel
