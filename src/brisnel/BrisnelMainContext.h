#pragma once

#include "brisnel/Options.h"
#include "sorbel/game/VitrelGameContext.h"

namespace brisnel {

/// The context of the game. Each feature has a set-up command, which says what belongs to it; they are all listed here.
class BrisnelMainContext : public Described<BrisnelMainContext, VitrelGameContext> {
public:
    BrisnelMainContext(std::shared_ptr<DisplayList> displayList, Options options)
        : Described(std::move(displayList)), _options(std::move(options)) {}

protected:
    void startup() override;
    void injectSingletons() override;

private:
    Options _options;
};

} // namespace brisnel
