#pragma once

#include "brisnel/loading/LoadingScreenContentView.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Puts the loading screen in the place of the splash, and shares it.
class ShowLoadingScreenCommand : public Described<ShowLoadingScreenCommand, Command> {
public:
    void execute() override;

private:
    void show(std::shared_ptr<LoadingScreenContentView> screen);
};

} // namespace brisnel
