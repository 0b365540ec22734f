/*
 * Takes one use of a sound from play() to end(). begin() asks the engine for leave and starts a
 * cycle, which fetches the sound, draws the random values and, after any delay, opens a channel.
 * Each loop gets a new channel; when one completes, the next loop, a new cycle or the end follows.
 * pause() gives the channel up but keeps its position, and resume() goes through begin() again.
 */
#include "sorbel/audio/AudioInstance.h"

#include "platform/core/Log.h"
#include "platform/core/Times.h"
#include "sorbel/audio/AudioEngine.h"
#include "sorbel/core/BuildGlobalProperties.h"

namespace sorbel {

namespace {

/// The end of a celebration is but its echo, over which the music comes again.
constexpr double echoMs = 1500;

} // namespace

bool AudioInstance::play(const AudioPlaybackData& data) {
    _startMs = 0;
    _playbackData = data;
    return begin();
}

bool AudioInstance::begin() {
    if (_isUnderWay)
        return true;
    if (!_engine->canPlay(*_description)) {
        logNotPlayed(fmt::format("Maximum instance limitation ({} instances already playing)",
                                 _engine->instancesUnderWay(*_description)));
        return false;
    }
    // An endless sound gets past this check; openChannel() then marks it as paused instead of
    // playing it.
    if (_engine->isPaused() && _parameters.loops() != endless) {
        logNotPlayed("All sounds are paused");
        return false;
    }
    _isPaused = false;
    // The engine has to know the instance first, as a failing cycle calls onEnded() before it
    // returns.
    _engine->onStarted(*this);
    startCycle();
    // end() clears both flags, so a missing sound or a failed channel gives false, while an
    // instance put off by a pause counts as started.
    return _isUnderWay || _isPaused;
}

void AudioInstance::startCycle() {
    _isUnderWay = true;
    _sound = _engine->fileLibrary().sound(*_description);
    if (!_sound) {
        if (BuildGlobalProperties::isDevelopment())
            logError("{} is not loaded! You need to add it to the audio pack", _description->name);
        end();
        return;
    }
    // Comes before the delay is read, since that may be a range too. Loops within a cycle share
    // the values drawn here.
    _parameters.randomizeValues();
    if (_parameters.delay() > 0)
        _alarm.set(_parameters.delay(), bound<&AudioInstance::startSound>(this));
    else
        startSound();
}

void AudioInstance::startSound() {
    if (openChannel(_parameters.fadeIn()))
        return;
    logNotPlayed("Failed to create sound channel");
    end();
}

bool AudioInstance::openChannel(std::uint32_t fadeInMs) {
    // pause() passes over an instance without a channel, so one whose delay runs out during a
    // pause is caught here. True keeps startSound() from ending it.
    if (_engine->isPaused()) {
        _isUnderWay = false;
        _isPaused = true;
        return true;
    }
    // Only the first channel after a resume starts in the middle; later loops start at 0.
    const double startMs = std::exchange(_startMs, 0);
    const auto channel = create<AudioChannel>(*_engine, _description->category);
    const bool isPitched = _parameters.hasPitch() || _playbackData.pitch;
    if (!(isPitched ? channel->playPitched(_sound, _parameters.pitch()) : channel->play(_sound, startMs)))
        return false;
    logPlayed();
    if (fadeInMs > 0)
        channel->fadeIn(_parameters.volume(), fadeInMs);
    else
        channel->setVolume(_parameters.volume());
    channel->setPan(_parameters.pan());
    channel->completed.add(bound<&AudioInstance::onChannelCompleted>(this));
    _channel = channel;
    // Needs _channel to be set, and comes after the parameters so that the playback data wins over
    // them.
    setPlaybackData(_playbackData);
    _isDyingAway = false;
    // A last play of 5000 ms dies away after 3500; resumed at 2000, it does so after another 1500.
    // One shorter than the echo gets 0.
    if (priority() > 0 && isLastPlay())
        _alarm.set(std::max(0.0, _sound->lengthMs() - startMs - echoMs), bound<&AudioInstance::dieAway>(this));
    return true;
}

bool AudioInstance::isLastPlay() const {
    // With loops=3, _plays is 0, 1 and 2 during the three plays, and 2 + 1 makes the third the
    // last. The default 0 plays once.
    return _parameters.loops() != endless && _plays + 1 >= _parameters.loops();
}

void AudioInstance::dieAway() {
    _isDyingAway = true;
    _engine->balanceMusic();
}

// Absolute values go first, so that deltas add to them. The data isn't stored: the next channel
// starts from what play() was given.
void AudioInstance::setPlaybackData(const AudioPlaybackData& data) {
    if (!_channel)
        return;
    if (data.pan)
        _channel->setPan(*data.pan);
    if (data.volume)
        _channel->setVolume(*data.volume);
    if (data.pitch)
        _channel->setPitch(*data.pitch);
    if (data.deltaPan)
        _channel->setPan(_channel->pan() + *data.deltaPan);
    if (data.deltaVolume)
        _channel->setVolume(_channel->volume() + *data.deltaVolume);
    if (data.deltaPitch)
        _channel->setPitch(_channel->pitch() + *data.deltaPitch);
}

void AudioInstance::onChannelCompleted() {
    _channel = nullptr;
    if (_isFadingOut) {
        end();
        return;
    }
    if (!isLastPlay()) {
        ++_plays;
        openChannel(0);
    } else if (_parameters.every() > 0) {
        _alarm.set(_parameters.every(), bound<&AudioInstance::startCycle>(this));
    } else {
        end();
    }
}

void AudioInstance::stop() {
    if (_channel && _parameters.fadeOut() > 0) {
        _isFadingOut = true;
        _channel->fadeOutAndStop(_parameters.fadeOut());
    } else if (_isUnderWay || _isPaused) {
        end();
    }
}

void AudioInstance::end() {
    _alarm.stop();
    if (_channel)
        std::exchange(_channel, nullptr)->stop();
    _sound = nullptr;
    _isUnderWay = _isPaused = _isFadingOut = false;
    // Told last, when the flags already say that the instance is over.
    _engine->onEnded(*this);
}

void AudioInstance::pause() {
    if (!_channel)
        return;
    // Keeps dieAway() from firing during the pause; openChannel() sets the alarm anew from the
    // saved position.
    _alarm.stop();
    _startMs = _channel->position();
    std::exchange(_channel, nullptr)->stop();
    // If this stayed true, begin() would return at once on resume.
    _isUnderWay = false;
    _isPaused = true;
}

void AudioInstance::resume() {
    // begin() clears _isPaused only after the engine's checks, so a refusal leaves it set for the
    // test below.
    if (_isPaused && !_isFadingOut)
        begin();
    // It was fading out, or others took its place meanwhile.
    if (_isPaused)
        end();
}

void AudioInstance::refreshMixer() {
    if (_channel)
        _channel->refreshMixer();
}

void AudioInstance::logPlayed() const {
    if (BuildGlobalProperties::isDebug())
        logDebug(">>__ Audio played:  <trigger: {}> <name: {}> <params: {}>", _trigger, _description->name,
                 _parameters.toText());
}

void AudioInstance::logNotPlayed(std::string_view reason) const {
    if (BuildGlobalProperties::isDevelopment())
        logInfo(">>>>__ Audio not played:  <trigger: {}> <name: {}> <reason: {}>", _trigger, _description->name,
                reason);
}

} // namespace sorbel
