/*
 * Creates sounds by name from the database and balances those that play. prepare() loads the
 * tables and, if they can be read, takes up the packs that are loaded then or later. onStarted()
 * and onEnded() keep the list of instances, and every change of volume, muting or music share is
 * stored here first and then has the listed instances work out their volume anew through
 * refreshMixer().
 */
#include "sorbel/audio/AudioEngine.h"

#include "platform/core/Log.h"
#include "platform/runtime/Loop.h"
#include "platform/tween/Tween.h"
#include "sorbel/assets/SoundAsset.h"
#include "sorbel/audio/AudioSetInstance.h"
#include "sorbel/audio/AudioVariation.h"

namespace sorbel {

AudioEngine::AudioEngine(const std::shared_ptr<IAssetManager>& assetManager, const std::string& tablesPackName,
                         AudioDatabase::Tables tables)
    : _assetManager(assetManager), _tablesPack(create<PackHold>(assetManager, tablesPackName)),
      _tables(std::move(tables)), _fileLibrary(_database, assetManager) {}

void AudioEngine::prepare(Callback<void(bool)> answer) {
    logDebug("Loading Audio Database...");
    _prepared = std::move(answer);
    _tablesPack->load(bound<&AudioEngine::onTablesLoaded>(this));
}

void AudioEngine::onTablesLoaded(IAssetPack* pack) {
    bool isRead = false;
    if (pack) {
        // Tables that can't be read end in the answer false, not in an exception for whoever loads
        // the pack.
        try {
            _database.read(*pack, _tables);
            isRead = true;
        } catch (const std::exception& error) {
            logError("{}", error.what());
        }
    }
    _tablesPack->release();
    if (isRead) {
        // The screen that the player looks at has come before the sound. A pack whose tables are no good stays silent.
        for (IAssetPack* const loaded : std::vector(_assetManager->loadedPacks()))
            Loop::current().guard([&] { addSoundsOf(*loaded); });
        // Connected after the loop, so packs that were there before come in through the loop and
        // later ones through the signal.
        _assetManager->packLoaded.add(bound<&AudioEngine::addSoundsOf>(this));
        _assetManager->packUnloading.add(bound<&AudioEngine::removeSoundsOf>(this));
    }
    logDebug("...Load Audio Database {}", isRead ? "Complete!" : "FAILED!");
    // Emptied before the call, so the answer is given once and may itself call prepare() again.
    std::exchange(_prepared, {})(isRead);
}

// A pack that comes back after unloading brings its sound files again, but its tables are read
// only the first time.
void AudioEngine::addSoundsOf(IAssetPack& pack) {
    // What plays refers to the tables, so these stay.
    if (_packsRead.insert(pack.name()).second)
        _database.read(pack, _tables);
    for (const auto& asset : pack.assets())
        if (const auto sound = std::dynamic_pointer_cast<SoundAsset>(asset))
            _fileLibrary.add(*sound);
}

void AudioEngine::removeSoundsOf(IAssetPack& pack) {
    for (const auto& asset : pack.assets())
        if (const auto sound = std::dynamic_pointer_cast<SoundAsset>(asset))
            _fileLibrary.remove(*sound);
}

// Sets come before variations and variations before single sounds, so a set hides a sound of the
// same name. Only a single sound gets the trigger.
std::shared_ptr<IAudioInstance> AudioEngine::createAudio(std::string_view name, std::string_view trigger) {
    if (const AudioSetDescription* set = _database.set(name))
        return create<AudioSetInstance>(*this, *set);
    if (AudioVariationDescription* variation = _database.variation(name))
        return create<AudioVariation>(*this, *variation);
    if (_database.sound(name))
        return createAudioWithParameters(name, {}, trigger);
    logInfo("Could not find audio: {}", name);
    return nullptr;
}

std::shared_ptr<AudioInstance>
AudioEngine::createAudioWithParameters(std::string_view name, std::string_view paramsLine, std::string_view trigger) {
    const AudioDescription* sound = _database.sound(name);
    if (!sound) {
        logInfo("Could not find audio definition: {}", name);
        return nullptr;
    }
    // The params line replaces values of the sound, while the volumes of the global, category and
    // sound levels are multiplied. With 0.8 global, 0.5 for the category and 0.9 for the sound the
    // volume is 0.36; a line that says 0.6 makes it 0.24.
    AudioParameters own = sound->parameters;
    own.overrideWith(AudioParameters::parse(paramsLine));
    AudioParameters parameters = _database.globalParameters();
    parameters.overrideButMultiplyVolume(sound->categoryParameters);
    parameters.overrideButMultiplyVolume(own);
    // Drawn after the merging, so that it works on the final parameters, and anew for each
    // instance.
    parameters.randomizeValues();
    // Kept for each sound; the latest instance to be created sets the limit that canPlay() reads.
    _maxInstances[sound] = parameters.maxInstances();
    return create<AudioInstance>(*this, *sound, parameters, trigger);
}

std::shared_ptr<AudioGroup> AudioEngine::createAudioGroup(const std::string& name) {
    if (_database.hasGroup(name))
        return create<AudioGroup>(_assetManager, name);
    logInfo("Could not find audio group: {}", name);
    return nullptr;
}

void AudioEngine::playSoundEvent(std::string_view path, std::string_view eventName, const AudioPlaybackData& data) {
    _database.uiTree().playSoundEvent(path, eventName, *this, data);
}

void AudioEngine::stopSoundEvent(std::string_view path, std::string_view eventName) {
    _database.uiTree().stopSoundEvent(path, eventName);
}

void AudioEngine::setSoundEventPlaybackData(std::string_view path, std::string_view eventName,
                                            const AudioPlaybackData& data) {
    _database.uiTree().setSoundEventData(path, eventName, data);
}

void AudioEngine::setGlobalVolume(double volume) {
    _globalVolume = volume;
    refreshMixer();
}

void AudioEngine::muteAllSounds() {
    _isMuted = true;
    refreshMixer();
}

void AudioEngine::unMuteAllSounds() {
    _isMuted = false;
    refreshMixer();
}

void AudioEngine::muteCategory(AudioCategory category) {
    _mutedCategories.insert(category);
    refreshMixer();
}

void AudioEngine::unMuteCategory(AudioCategory category) {
    _mutedCategories.erase(category);
    refreshMixer();
}

// A sound without a category can't be muted by category and gets 1.
double AudioEngine::categoryVolume(std::optional<AudioCategory> category) const {
    if (category && _mutedCategories.contains(*category))
        return 0;
    return category == AudioCategory::music ? _musicShare : 1;
}

void AudioEngine::setMusicShare(double share) {
    _musicShare = share;
    refreshMixer();
}

// Music steps back while an instance with a priority above 0 is listed. The tween starts only when
// that changes: with two such sounds the share sinks to 0.35 at the first and returns to 1 when
// both have ended.
void AudioEngine::balanceMusic() {
    constexpr double shareBehind = 0.35, seconds = 0.4;
    const bool isBack = std::ranges::any_of(_instances, [](const auto& instance) { return instance->priority() > 0; });
    if (std::exchange(_isMusicBack, isBack) != isBack)
        Tween::to(this, seconds, {{"musicShare", isBack ? shareBehind : 1}});
}

void AudioEngine::refreshMixer() {
    for (const auto& instance : _instances)
        instance->refreshMixer();
}

void AudioEngine::pauseAllSounds() {
    ++_pauses;
    for (const auto& instance : allSounds())
        instance->pause();
}

// Pauses are counted, so after two of them the first resume changes nothing and the second lets
// the sounds go on. One without a pause is ignored.
void AudioEngine::resumeAllSounds() {
    if (_pauses == 0 || --_pauses > 0)
        return;
    for (const auto& instance : allSounds())
        instance->resume();
}

int AudioEngine::instancesUnderWay(const AudioDescription& sound) const {
    // Descriptions are compared by address, which works because the database keeps them in place.
    return static_cast<int>(std::count_if(_instances.begin(), _instances.end(), [&](const auto& instance) {
        return &instance->description() == &sound && instance->isUnderWay();
    }));
}

bool AudioEngine::canPlay(const AudioDescription& sound) const {
    // The sound must have been created through createAudioWithParameters() before, or at() throws.
    // A negative limit means none, and 0 counts as 1: -1, 0 and 3 allow any number, one and three
    // at a time.
    const int most = _maxInstances.at(&sound);
    return most < 0 || instancesUnderWay(sound) < std::max(most, 1);
}

// The list shares ownership, so a started instance lives until onEnded() even if nobody else holds
// it. One that starts again is not listed twice.
void AudioEngine::onStarted(AudioInstance& instance) {
    const auto started = sharedFrom(&instance);
    if (std::find(_instances.begin(), _instances.end(), started) == _instances.end())
        _instances.push_back(started);
    balanceMusic();
}

void AudioEngine::onEnded(const AudioInstance& instance) {
    const AudioDescription& sound = instance.description();
    // The end of one such sound unloads its whole bundle, whatever the other sounds in it say for
    // themselves.
    if (sound.isUnloadedAfterPlay) {
        _fileLibrary.remove(sound.name);
        if (!sound.bundle.empty())
            for (const AudioDescription* other : _database.soundsInBundle(sound.bundle))
                _fileLibrary.remove(other->name);
    }
    // This may let go of the last reference to the instance, so nothing after it may use the
    // instance.
    std::erase_if(_instances, [&](const auto& listed) { return listed.get() == &instance; });
    balanceMusic();
}

} // namespace sorbel
