#pragma once

#include "sorbel/game/VitrelGameContext.h"

namespace brisnel {

/// Shows what the framework can do, until there is a lobby to show.
class ShowcaseContext : public platform::Described<ShowcaseContext, sorbel::VitrelGameContext> {
public:
    using Described::Described;

protected:
    void startup() override;
    void mapMediators() override;
    void mapEvents() override;
};

} // namespace brisnel
