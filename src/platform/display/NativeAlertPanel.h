#pragma once

#include "platform/display/NativePanel.h"

namespace platform {

/// Draws the operating system's alert, and takes the touch on its button.
class NativeAlertPanel : public Described<NativeAlertPanel, NativePanel> {
public:
    explicit NativeAlertPanel(std::shared_ptr<NativeStage> stage);

protected:
    bool isWanted() const override;
    void fill(Container& panel) const override;
};

} // namespace platform
