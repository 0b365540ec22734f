#pragma once

#include "platform/display/NativeStage.h"

namespace platform {

/// A panel of the operating system's own, in the middle of the window and over everything in it, which gets neither
/// touches nor keys meanwhile.
class NativePanel : public Described<NativePanel, Object> {
protected:
    /// The signal tells that the panel is to come, to change or to go.
    NativePanel(std::shared_ptr<NativeStage> stage, Signal<>& changed, std::string name, double width, double height);

    virtual bool isWanted() const = 0;
    virtual void fill(Container& panel) const = 0;
    /// The device's back key was pressed while the panel is shown.
    virtual void onBackKey() {}

private:
    void onKeyDown(KeyEvent& event);
    void update();
    std::shared_ptr<Container> build() const;

    std::shared_ptr<NativeStage> _stage;
    std::string _name;
    double _width, _height;
    std::shared_ptr<Container> _shown;
};

} // namespace platform
