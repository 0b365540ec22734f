#pragma once

#include "sorbel/assets/PackHold.h"
#include "sorbel/audio/AudioDatabase.h"
#include "sorbel/audio/AudioFileLibrary.h"
#include "sorbel/audio/AudioGroup.h"
#include "sorbel/audio/AudioInstance.h"

namespace sorbel {

/// Plays the sounds that the audio tables define, by their names. A sound can be heard while its pack is loaded, and a
/// pack can bring tables of its own. Outlives all that it creates.
class AudioEngine : public Described<AudioEngine, Object> {
public:
    AudioEngine(const std::shared_ptr<IAssetManager>& assetManager, const std::string& tablesPackName,
                AudioDatabase::Tables tables);

    static void describe(Description<AudioEngine>& engine) {
        engine.property<&AudioEngine::musicShare, &AudioEngine::setMusicShare>("musicShare");
    }

    /// Loads the tables, and answers whether that went well, possibly before it returns. Until then, and after a
    /// failure, the engine knows no name.
    void prepare(Callback<void(bool)> answer);

    /// The set, variation or sound of that name, in this order; none when there is none. The trigger is what the log
    /// calls the cause.
    std::shared_ptr<IAudioInstance> createAudio(std::string_view name, std::string_view trigger = "direct");
    /// The sound of that name, whose own parameters give way to those of the line.
    std::shared_ptr<AudioInstance> createAudioWithParameters(std::string_view name, std::string_view paramsLine,
                                                             std::string_view trigger = "direct");
    /// A group that is not loaded yet; none when the tables don't name it.
    std::shared_ptr<AudioGroup> createAudioGroup(const std::string& name);

    /// The interface sounds that answer what happened to a view.
    void playSoundEvent(std::string_view path, std::string_view eventName, const AudioPlaybackData& data = {});
    void stopSoundEvent(std::string_view path, std::string_view eventName);
    void setSoundEventPlaybackData(std::string_view path, std::string_view eventName, const AudioPlaybackData& data);

    /// 0 while everything is muted.
    double globalVolume() const { return _isMuted ? 0 : _globalVolume; }
    void setGlobalVolume(double volume);
    void muteAllSounds();
    void unMuteAllSounds();
    bool areAllSoundsMuted() const { return _isMuted; }
    void muteCategory(AudioCategory category);
    void unMuteCategory(AudioCategory category);
    /// 0 while the category is muted, else 1, or less for music that steps back.
    double categoryVolume(std::optional<AudioCategory> category) const;

    /// The game in the background and an advertisement may both pause it: the last to resume has the sounds go on. Of
    /// what is played meanwhile, music and other endless sounds begin then, and the rest doesn't play.
    void pauseAllSounds();
    void resumeAllSounds();
    bool isPaused() const { return _pauses > 0; }
    /// All that play, wait to play or are paused, in the order of their start.
    std::vector<std::shared_ptr<AudioInstance>> allSounds() const { return _instances; }

private:
    friend class AudioInstance;

    void onTablesLoaded(IAssetPack* pack);
    void addSoundsOf(IAssetPack& pack);
    void removeSoundsOf(IAssetPack& pack);
    void refreshMixer();
    double musicShare() const { return _musicShare; }
    void setMusicShare(double share);
    /// Has the music step back under a sound of priority, and come again.
    void balanceMusic();

    // What instances ask and tell.
    AudioFileLibrary& fileLibrary() { return _fileLibrary; }
    int instancesUnderWay(const AudioDescription& sound) const;
    bool canPlay(const AudioDescription& sound) const;
    void onStarted(AudioInstance& instance);
    void onEnded(const AudioInstance& instance);

    std::shared_ptr<IAssetManager> _assetManager;
    std::shared_ptr<PackHold> _tablesPack;
    AudioDatabase::Tables _tables;
    Callback<void(bool)> _prepared;
    AudioDatabase _database;
    /// The packs whose own tables are in it.
    std::set<std::string> _packsRead;
    AudioFileLibrary _fileLibrary;
    std::vector<std::shared_ptr<AudioInstance>> _instances;
    /// How many instances of a sound may play at once, as the one that was created last says.
    std::map<const AudioDescription*, int> _maxInstances;
    std::set<AudioCategory> _mutedCategories;
    double _globalVolume = 1;
    bool _isMuted = false;
    int _pauses = 0;
    bool _isMusicBack = false;
    double _musicShare = 1;
};

} // namespace sorbel
