#pragma once

#include "brisnel/common/rest/RestServiceCommand.h"

namespace brisnel {

/// Gets the tournaments that are on: those of a machine, or all of them.
class RequestTournamentsCommand : public platform::Described<RequestTournamentsCommand, RestServiceCommand> {
public:
    using Described::Described;

protected:
    void populate() override;
    void onSuccessHandler(const sorbel::RestAnswer& answer) override;
};

/// Gets the player's progress once more, for the tournaments that have ended meanwhile. Nothing else of it is used: the
/// game knows better.
class RequestPlayerTournamentsHistoryCommand
    : public platform::Described<RequestPlayerTournamentsHistoryCommand, RestServiceCommand> {
public:
    using Described::Described;

protected:
    void populate() override;
    void onSuccessHandler(const sorbel::RestAnswer& answer) override;
};

} // namespace brisnel
