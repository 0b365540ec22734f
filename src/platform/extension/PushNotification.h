#pragma once

#include "platform/display/NativePanel.h"

namespace platform {

/// Shows a message that has come to the device while the game was in the background.
class PushNotification : public Described<PushNotification, NativePanel> {
public:
    explicit PushNotification(std::shared_ptr<NativeStage> stage);

protected:
    bool isWanted() const override;
    void fill(Container& panel) const override;
};

} // namespace platform
