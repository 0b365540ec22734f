#pragma once

#include "platform/display/NativePanel.h"

namespace platform {

/// Draws the screens that the games service has of its own.
class GoogleGamesScreens : public Described<GoogleGamesScreens, NativePanel> {
public:
    explicit GoogleGamesScreens(std::shared_ptr<NativeStage> stage);

protected:
    bool isWanted() const override;
    void fill(Container& panel) const override;
};

} // namespace platform
