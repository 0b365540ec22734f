#pragma once

#include "platform/display/NativeStage.h"
#include "platform/display/TouchEvent.h"

namespace platform {

/// Draws the operating system's alert over everything in the window, and takes the touch on its button.
class NativeAlertPanel : public Described<NativeAlertPanel, Object> {
public:
    explicit NativeAlertPanel(std::shared_ptr<NativeStage> stage);

private:
    void update();
    std::shared_ptr<Container> build() const;

    std::shared_ptr<NativeStage> _stage;
    std::shared_ptr<Container> _shown;
};

} // namespace platform
