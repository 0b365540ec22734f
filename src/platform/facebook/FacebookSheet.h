#pragma once

#include "platform/display/NativePanel.h"

namespace platform {

/// Draws what the social network asks the player.
class FacebookSheet : public Described<FacebookSheet, NativePanel> {
public:
    explicit FacebookSheet(std::shared_ptr<NativeStage> stage);

protected:
    bool isWanted() const override;
    void fill(Container& panel) const override;
};

} // namespace platform
