/*
 * Plays what views ask for through events at the root view, and keeps track of the music and the
 * sets it has started. One piece of music is current at a time, while sets are kept by name. Audio
 * groups are loaded once for several requests: a group's list of waiting requests also tells its
 * state, as an empty list means that it is loaded.
 */
#include "sorbel/game/audio/GameAudioManager.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "platform/runtime/Application.h"
#include "sorbel/audio/AudioSetInstance.h"
#include "sorbel/display/view/ViewEvents.h"
#include "sorbel/game/GameEvents.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

namespace sorbel {

GameAudioManager::GameAudioManager(std::shared_ptr<AudioEngine> engine, View& rootView) : _engine(std::move(engine)) {
    if (bindViewEvents)
        listenTo(rootView);
    else
        logWarn("Audio events have not been bound in this build!");
}

void GameAudioManager::listenTo(View& rootView) {
    rootView.bindEvent(GameAudioViewEvents::PLAY_MUSIC, bound(this, [this](IDataEvent& event) {
                           playMusic(event.get("name").text(), event.get("paramsLine").text());
                       }));
    rootView.bindEvent(GameAudioViewEvents::STOP_MUSIC, bound(this, [this] { stopMusic(); }));
    rootView.bindEvent(GameAudioViewEvents::PLAY_SET,
                       bound(this, [this](IDataEvent& event) { playSet(event.get("name").text()); }));
    rootView.bindEvent(GameAudioViewEvents::STOP_ALL_SETS, bound<&GameAudioManager::stopAllSets>(this));
    rootView.bindEvent(GameAudioViewEvents::STOP_ALL_AUDIO, bound<&GameAudioManager::stopAllAudio>(this));
    rootView.bindEvent(GameAudioViewEvents::STOP_BY_NAME,
                       bound(this, [this](IDataEvent& event) { stopAudioByName(event.get("name").text()); }));

    rootView.bindEvent(ViewEvents::NODE, bound<&GameAudioManager::onNodeEvent>(this));
    rootView.bindEvent(GamePaused::TYPE, bound<&AudioEngine::pauseAllSounds>(_engine.get()));
    rootView.bindEvent(GameResumed::TYPE, bound<&AudioEngine::resumeAllSounds>(_engine.get()));
    // A pause from before the events were bound has not been heard here, so the state is asked
    // for.
    if (Application::current().isInBackground())
        _engine->pauseAllSounds();
}

void GameAudioManager::onNodeEvent(IDataEvent& event) {
    _engine->playSoundEvent(event.get("nodeClassification").text(), event.get("eventName").text());
}

void GameAudioManager::setMuted(AudioCategory category, bool isMuted) {
    if (isMuted)
        _engine->muteCategory(category);
    else
        _engine->unMuteCategory(category);
}

void GameAudioManager::setSfxMuted(bool isMuted) {
    for (const AudioCategory category :
         {AudioCategory::ambience, AudioCategory::sfx, AudioCategory::sting, AudioCategory::ui, AudioCategory::vo})
        setMuted(category, isMuted);
}

void GameAudioManager::playMusic(const std::string& name, std::string_view paramsLine) {
    // Music of the same name plays on without a restart. After a failed start _music is null, so
    // the same name is tried again.
    if (_music && _musicName == name)
        return;
    stopMusic();
    _musicName = name;
    if (paramsLine.empty())
        _music = _engine->createAudio(name);
    else
        _music = _engine->createAudioWithParameters(name, paramsLine);
    // What can't play yet is no music, so that it can be asked for again.
    if (_music && !_music->play())
        _music = nullptr;
}

void GameAudioManager::stopMusic() {
    if (_music)
        std::exchange(_music, nullptr)->stop();
}

void GameAudioManager::stopMusic(std::string_view name) {
    if (_musicName == name)
        stopMusic();
}

void GameAudioManager::playSet(const std::string& name) {
    if (_sets.contains(name))
        return;
    // What isn't a set gives null in the cast and is not played. Only a set that plays is kept, so
    // a failed one can be asked for again.
    const auto set = std::dynamic_pointer_cast<AudioSetInstance>(_engine->createAudio(name));
    if (set && set->play())
        _sets[name] = set;
}

void GameAudioManager::stopSet(const std::string& name) {
    if (const auto set = _sets.extract(name))
        set.mapped()->stop();
}

void GameAudioManager::stopAllSets() {
    // The map is emptied first, so that a stop() that leads back here can't change what is being
    // gone through.
    for (const auto& [name, set] : std::exchange(_sets, {}))
        set->stop();
}

void GameAudioManager::stopAudioByName(std::string_view text) {
    // A part of the name is enough: "step" stops both "footstep_wood" and "steps". An empty text
    // is found in any name, and so stops all of the engine's sounds.
    for (const auto& instance : _engine->allSounds())
        if (instance->description().name.find(text) != std::string::npos)
            instance->stop();
}

// The current music plays on; stopMusic() is what ends it.
void GameAudioManager::stopAllAudio() {
    for (const auto& instance : _engine->allSounds())
        if (instance != _music)
            instance->stop();
}

void GameAudioManager::loadGroupWithRequest(const std::shared_ptr<LoadAudioGroupRequest>& request) {
    const std::string& name = request->groupName();
    // A known group is either loading or loaded. While it loads its list is not empty, and the
    // request joins it without a second load.
    if (Group* known = findIn(_groups, name)) {
        if (known->waiting.empty())
            request->dispatchSuccess(known->group);
        else
            known->waiting.push_back(request);
        return;
    }
    const auto group = _engine->createAudioGroup(name);
    if (!group) {
        logError("Could not find audio group with name: {}", name);
        request->dispatchFailure("Unable to load Audio Group:" + name);
        return;
    }
    // Entered with its request before load(), which may answer at once: onGroupAnswered() then
    // finds the request waiting.
    _groups[name] = {group, {request}};
    group->load(bound<&GameAudioManager::onGroupAnswered>(this));
}

void GameAudioManager::onGroupAnswered(AudioGroup& group, bool isLoaded) {
    // Holds the group while unloadGroup() takes it out of the map. The list is emptied, and a
    // failed group removed, before anyone is told: a request made in answer is then served at
    // once, or starts a new load.
    const auto answered = sharedFrom(&group);
    const auto waiting = std::exchange(_groups[group.name()].waiting, {});
    if (!isLoaded)
        unloadGroup(group.name());
    for (const auto& request : waiting) {
        if (isLoaded)
            request->dispatchSuccess(answered);
        else
            request->dispatchFailure("Unable to load Audio Group:" + answered->name());
    }
}

void GameAudioManager::unloadGroup(const std::string& name) {
    if (const auto known = _groups.extract(name))
        known.mapped().group->unload();
}

} // namespace sorbel
