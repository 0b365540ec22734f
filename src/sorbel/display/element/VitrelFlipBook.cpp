/*
 * Keeps frame clips by label and has the current one as its child. gotoLabel swaps the clip, the
 * playback methods pass on to it and do nothing without one, and onTick moves it and reports its
 * end.
 */
#include "sorbel/display/element/VitrelFlipBook.h"

#include "platform/core/Find.h"
#include "platform/runtime/Error.h"

namespace sorbel {

void VitrelFlipBook::addLabelWithFrameClip(std::string label, std::shared_ptr<FrameClip> frameClip) {
    // When the label is taken, `added` is the existing entry. The label has been moved from, so it
    // is read from there.
    const auto [added, isNew] = _frameClipsByLabel.try_emplace(std::move(label), std::move(frameClip));
    if (!isNew)
        throw Error("There is already a FrameClip with label: " + added->first);
    if (!_currentFrameClip)
        gotoLabel(added->first);
}

void VitrelFlipBook::gotoLabel(std::string_view label) {
    // Done before the comparison, so a clip that stays on show is stopped as well.
    stop();
    const auto clip = valueIn(_frameClipsByLabel, label);
    if (clip == _currentFrameClip)
        return;
    removeChildren();
    _currentFrameClip = clip;
    _currentLabel = clip ? label : "";
    if (clip) {
        clip->setCurrentFrame(0);
        addChild(clip);
    }
}

void VitrelFlipBook::gotoLabelAndPlay(std::string_view label) {
    gotoLabel(label);
    // Has to follow gotoLabel to reach the new clip.
    setLooping(false);
    play();
}

void VitrelFlipBook::restartCurrentFrameClip() {
    stop();
    play();
}

void VitrelFlipBook::play() {
    if (_currentFrameClip)
        _currentFrameClip->play();
}

void VitrelFlipBook::pause() {
    if (_currentFrameClip)
        _currentFrameClip->pause();
}

void VitrelFlipBook::stop() {
    if (_currentFrameClip)
        _currentFrameClip->stop();
}

void VitrelFlipBook::setLooping(bool isLooping) {
    if (_currentFrameClip)
        _currentFrameClip->setLooping(isLooping);
}

void VitrelFlipBook::onTick(std::uint32_t deltaMs) {
    // This copy keeps the clip alive through advance(), even if _currentFrameClip changes
    // meanwhile.
    const auto clip = _currentFrameClip;
    if (!isPlaying())
        return;
    clip->advance(deltaMs * 0.001);
    if (clip->isComplete())
        completed.dispatch();
}

void VitrelFlipBook::dispose() {
    _currentFrameClip = nullptr;
    _currentLabel.clear();
    // The map is emptied before the first clip is disposed.
    for (const auto& [label, frameClip] : std::exchange(_frameClipsByLabel, {}))
        frameClip->dispose();
    completed.removeAll();
    Described::dispose();
}

} // namespace sorbel
