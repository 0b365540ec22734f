#pragma once

#include "brisnel/common/rest/Server.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Asks whether another device has taken the account meanwhile. The status tells, as that of any answer would.
struct CheckSession {
    static constexpr const char* endpoint = "session";
    static constexpr auto session = Server::Session::present;
};

class CheckSessionCommand : public Described<CheckSessionCommand, Command> {
public:
    void execute() override { server().ask(CheckSession{}); }
};

} // namespace brisnel
