#pragma once

#include "brisnel/common/rest/HttpStatus.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/config/ConfigIndex.h"
#include "brisnel/error/Awaited.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Asks which configurations there are.
struct GetConfigIndex {
    static constexpr const char* endpoint = "config_index";
    static constexpr auto session = Server::Session::none;
    static constexpr int refusal = HTTP_404_NOT_FOUND;
    using Answer = ConfigIndex;
    bool holdsGame = true;

    static Answer read(const RestAnswer& answer) { return readConfigIndex(*answer.json); }
};

/// Gets the index of the configurations. From then on they can be asked for. When the server has none for this version
/// of the game any more, the player is offered the new one.
class GetConfigIndexCommand : public Described<GetConfigIndexCommand, Command> {
public:
    void execute() override;

private:
    void apply(const ConfigIndex& index);
    void checkVersion();
    void offerUpdate();
    void tryAgain();

    std::shared_ptr<Awaited> _index = create<Awaited>();
};

} // namespace brisnel
