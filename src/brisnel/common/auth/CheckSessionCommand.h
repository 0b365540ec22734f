#pragma once

#include "brisnel/common/rest/Server.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Finds out whether another device has taken the account meanwhile. The status tells, as that of any answer would.
class CheckSessionCommand : public Described<CheckSessionCommand, Command> {
public:
    void execute() override { server().ask(CheckSession{}); }

private:
    struct CheckSession {
        static constexpr const char* endpoint = "session";
        static constexpr auto session = Server::Session::present;
    };
};

} // namespace brisnel
