#include "brisnel/common/auth/CheckSessionCommand.h"

#include "brisnel/common/rest/Server.h"

namespace brisnel {
namespace {

struct CheckSession {
    static constexpr const char* endpoint = "session";
    static constexpr auto session = Server::Session::present;
};

} // namespace

/// The status tells, as that of any other answer would.
void CheckSessionCommand::execute() {
    server().ask(CheckSession{});
}

} // namespace brisnel
