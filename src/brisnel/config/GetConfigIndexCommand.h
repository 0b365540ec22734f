#pragma once

#include "brisnel/config/ConfigIndex.h"
#include "brisnel/error/Awaited.h"
#include "platform/context/Command.h"

namespace brisnel {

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
