#include "brisnel/common/auth/CheckSessionCommand.h"

#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/rest/HttpStatus.h"
#include "brisnel/common/rest/Server.h"

namespace brisnel {
namespace {

struct CheckSession {
    static constexpr const char* endpoint = "session";
    static constexpr auto session = Server::Session::present;
};

} // namespace

void CheckSessionCommand::execute() {
    server().ask(CheckSession{}, {}, [self = sharedFrom(this)](const sorbel::RestAnswer& refusal) {
        if (refusal.status == HTTP_409_CONFLICT)
            self->injector().get<AuthService>()->giveWay();
    });
}

} // namespace brisnel
