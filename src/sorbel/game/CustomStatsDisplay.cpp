/*
 * Draws a panel that a touch switches between a small square and a readout. While open, it counts
 * frames and replaces its text about once a second. What the setters store shows up with the next
 * of these measurements. Opening adds the frame listener and closing removes it, so the closed
 * panel measures nothing.
 */
#include "sorbel/game/CustomStatsDisplay.h"

#include "platform/runtime/Device.h"
#include "sorbel/core/BuildGlobalProperties.h"

#include <fmt/format.h>

namespace sorbel {

void CustomStatsDisplay::onCreated() {
    constexpr std::uint32_t black = 0;
    constexpr std::uint32_t white = 0xFFFFFF;
    constexpr double top = 100;
    _background = create<Rectangle>(1, 1, black);
    _background->setY(top);
    _text = create<TextField>(1, 1, "", TextField::builtInFont, 10, white);
    _text->setPosition(2, top);
    _text->setVAlign("center");
    addChild(_background);
    addChild(_text);
    setBlendMode("none");
    addEventListener(TouchEvent::touch, bound<&CustomStatsDisplay::onTouch>(this));
    // Gives both children their real size in place of 1 by 1, and may run before there is a stage.
    hide();
}

void CustomStatsDisplay::setLoadingTime(const std::string& screenName, double ms) {
    _loadingTime = fmt::format("Screen {} : {:.0f}ms", screenName, ms);
}

void CustomStatsDisplay::hide() {
    _isExpanded = false;
    resize(30, 30);
    _text->setHAlign("center");
    _text->setText(">");
    if (stage())
        stage()->removeEventListener(FrameEvent::enterFrame, bound<&CustomStatsDisplay::onFrame>(this));
}

void CustomStatsDisplay::show() {
    _isExpanded = true;
    resize(160, 100);
    _text->setHAlign("left");
    // Start values for the first measurement to replace: a rate of 58 makes both 58.
    _lowest = 70;
    _highest = 0;
    stage()->addEventListener(FrameEvent::enterFrame, bound<&CustomStatsDisplay::onFrame>(this));
}

void CustomStatsDisplay::resize(double width, double height) {
    _background->resize(width, height);
    _text->setWidth(width);
    _text->setHeight(height);
}

void CustomStatsDisplay::onTouch(TouchEvent& event) {
    const Touch* touch = event.touchOn(*this);
    // Only the end counts, or the phases of one touch would toggle the panel more than once.
    if (touch && touch->phase == TouchPhase::ended)
        toggle();
}

void CustomStatsDisplay::onFrame(FrameEvent& event) {
    _seconds += event.passedTime();
    ++_frames;
    if (_seconds <= 1)
        return;
    // At 0.03 seconds a frame, the 34th brings the sum to 1.02, and 34 / 1.02 gives 33.3.
    const double framesPerSecond = _frames / _seconds;
    _highest = std::max(_highest, framesPerSecond);
    _lowest = std::min(_lowest, framesPerSecond);
    _text->setText(describe(framesPerSecond));
    _frames = 0;
    _seconds = 0;
}

std::string CustomStatsDisplay::describe(double framesPerSecond) const {
    constexpr double megabytesPerByte = 9.54e-7;
    const Device& device = Device::current();
    const double memory = static_cast<double>(device.memory().usedPrivately) * megabytesPerByte;
    // The inner braces take the number of decimals from the argument after the memory: 52428800
    // bytes show as 50.0MB, 209715200 as 200MB.
    return fmt::format("{}Draw Count : 0\nOS : {}\nTier : {}\nMemory : {:.{}f}MB \nFPS : {:.1f} ({:.1f}, {:.1f}) \n{}",
                       BuildGlobalProperties::isDebug() ? "Debug \n" : "", device.operatingSystem, _assetTier, memory,
                       memory < 100 ? 1 : 0, framesPerSecond, _highest, _lowest, _loadingTime);
}

} // namespace sorbel
