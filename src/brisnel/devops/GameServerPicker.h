#pragma once

#include "brisnel/Options.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "brisnel/ui/PlainDialog.h"
#include "platform/context/Command.h"
#include "platform/core/Named.h"
#include "platform/http/HttpTransport.h"

#include <map>

namespace brisnel {

struct ServerChosen : Named<"DevOpsEvent_SelectedUrl"> {};

/// The addresses of game servers by their keys, from a text with a line for each: the key, "=" and the address.
std::map<std::string, std::string> readServerList(std::string_view text);

/// Asks a developer which server to play on. The start waits for the answer.
class GameServerPicker : public Described<GameServerPicker, Actor> {
public:
    void requestServers();

protected:
    void onCreated() override;

private:
    void tryAgain(const std::string& why);
    void showServers();
    void choose(const std::string& url);

    Shared<Options> _options;
    Shared<ErrorHandlingService> _errors;
    std::shared_ptr<HttpTransport> _transport = create<HttpTransport>();
    const std::shared_ptr<Awaited> _list = create<Awaited>();
    std::shared_ptr<PlainDialog> _dialog;
};

} // namespace brisnel
