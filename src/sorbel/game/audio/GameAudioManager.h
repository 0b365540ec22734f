#pragma once

#include "sorbel/audio/AudioEngine.h"
#include "sorbel/game/audio/LoadAudioGroupRequest.h"

namespace sorbel {

class IDataEvent;
class View;

/// The game's sounds: one music at a time, sets that play until they are stopped, and the groups that bring sounds.
/// Views are heard through the root view: their GameAudioViewEvents are carried out, and what happens to them sounds.
class GameAudioManager : public Described<GameAudioManager, Object> {
public:
    /// Whether new managers hear the view tree.
    static inline bool bindViewEvents = true;

    GameAudioManager(std::shared_ptr<AudioEngine> engine, View& rootView);

    /// From 0 to 1.
    void setGlobalVolume(double volume) { _engine->setGlobalVolume(volume); }
    void setMusicMuted(bool isMuted) { setMuted(AudioCategory::music, isMuted); }
    /// All but the music.
    void setSfxMuted(bool isMuted);

    /// Takes the place of the music that plays. The same music plays on.
    void playMusic(const std::string& name, std::string_view paramsLine = {});
    void stopMusic();
    /// Only if that music plays.
    void stopMusic(std::string_view name);

    void playSet(const std::string& name);
    void stopSet(const std::string& name);
    void stopAllSets();

    /// Stops the sounds whose names contain the text, and the music among them.
    void stopAudioByName(std::string_view text);
    /// Stops everything but the music.
    void stopAllAudio();

    /// A group is loaded once. Every request gets the real outcome; after a failure the next one tries again.
    void loadGroupWithRequest(const std::shared_ptr<LoadAudioGroupRequest>& request);
    /// Requests that still wait for the group are not answered.
    void unloadGroup(const std::string& name);

private:
    struct Group {
        std::shared_ptr<AudioGroup> group;
        /// Empty once the group has loaded.
        std::vector<std::shared_ptr<LoadAudioGroupRequest>> waiting;
    };

    void listenTo(View& rootView);
    void onNodeEvent(IDataEvent& event);
    void setMuted(AudioCategory category, bool isMuted);
    void onGroupAnswered(AudioGroup& group, bool isLoaded);

    std::shared_ptr<AudioEngine> _engine;
    std::shared_ptr<IAudioInstance> _music;
    std::string _musicName;
    std::map<std::string, std::shared_ptr<IAudioInstance>> _sets;
    std::map<std::string, Group> _groups;
};

} // namespace sorbel
