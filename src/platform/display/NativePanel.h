#pragma once

#include "platform/display/NativeStage.h"

namespace platform {

/// A panel of the operating system's own, in the middle of the window and over everything in it, which gets neither
/// touches nor keys meanwhile.
class NativePanel : public Described<NativePanel, Object> {
public:
    struct Content {
        std::string name;
        double width, height;
        /// Tells that the panel is to come, to change or to go.
        Signal<>& changed;
        std::function<bool()> isWanted;
        std::function<void(Container& panel)> fill;
        /// The device's back key was pressed while the panel is shown.
        std::function<void()> onBackKey = [] {};
    };
    NativePanel(std::shared_ptr<NativeStage> stage, Content content);

private:
    void onKeyDown(KeyEvent& event);
    void update();
    void rebuild();
    std::shared_ptr<Container> build() const;

    std::shared_ptr<NativeStage> _stage;
    Content _content;
    std::shared_ptr<Container> _shown;
};

/// Shows the alerts of the device for as long as it is there. Each simulated service has its own panel beside it.
std::shared_ptr<NativePanel> makeAlertPanel(std::shared_ptr<NativeStage> stage);

} // namespace platform
