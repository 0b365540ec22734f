#pragma once

#include "platform/display/DisplayList.h"
#include "platform/display/NativeStage.h"
#include "platform/display/Sprite.h"

/// A display list in a window that nobody sees, of so many pixels and as many units. Its time is advanced by hand.
class TestWindow {
public:
    TestWindow(int width, int height)
        : native(platform::create<platform::NativeStage>(width, height, platform::NativeStage::Visibility::headless)),
          list(platform::create<platform::DisplayList>([this] { return root; }, native,
                                                       platform::Rect{0, 0, double(width), double(height)})) {
        nextFrame();
        list->start();
    }

    void nextFrame() { loop.advance(20); }
    std::uint32_t colorAt(int x, int y) { return native->picture()->colorAt(x, y); }
    void touch(platform::TouchPhase phase, double x, double y) {
        native->touchInput().add(0, phase, {x, y});
        nextFrame();
    }

    platform::SteppedClock clock;
    platform::Clock::Replacement replacement{clock};
    platform::Loop loop{&clock};
    std::shared_ptr<platform::Sprite> root = platform::create<platform::Sprite>();
    std::shared_ptr<platform::NativeStage> native;
    std::shared_ptr<platform::DisplayList> list;
};
