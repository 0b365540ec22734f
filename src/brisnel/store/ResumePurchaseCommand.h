#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/store/purchase/MTXService.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Opens the store for a player who has paid for something that hasn't arrived. The store goes on with it.
class ResumePurchaseCommand : public Described<ResumePurchaseCommand, Command> {
public:
    void execute() override;

private:
    Shared<MTXService> _store;
    Shared<DialogQueue> _dialogs;
};

} // namespace brisnel
