/*
 * Turns a view's wish for sound into an event triggered on that same view, with the sound's name,
 * and for music a line of parameters, packed into a record. The triggers return nothing and hold
 * no manager, so a view can't learn from them whether its wish was heard.
 */
#pragma once

#include "sorbel/display/view/View.h"

namespace sorbel {

/// How views ask for sounds: by events, which the GameAudioManager hears at the root view.
struct GameAudioViewEvents {
    static inline const EventType PLAY_MUSIC = "audio_play_music";
    static inline const EventType STOP_MUSIC = "audio_stop_music";
    static inline const EventType PLAY_SET = "audio_play_set";
    static inline const EventType STOP_ALL_SETS = "audio_stop_all_sets";
    static inline const EventType STOP_ALL_AUDIO = "audio_stop_all_audio";
    static inline const EventType STOP_BY_NAME = "audio_stop_by_name";

    static void triggerPlayMusic(View& view, const std::string& name, const std::string& paramsLine = {}) {
        // Both keys are always present: when the caller gives no parameters, paramsLine is an
        // empty text rather than absent.
        view.triggerEvent(PLAY_MUSIC, record({{"name", name}, {"paramsLine", paramsLine}}));
    }
    static void triggerStopMusic(View& view) { view.triggerEvent(STOP_MUSIC); }
    static void triggerPlaySet(View& view, const std::string& name) {
        view.triggerEvent(PLAY_SET, record({{"name", name}}));
    }
    static void triggerStopAllSets(View& view) { view.triggerEvent(STOP_ALL_SETS); }
    static void triggerStopAllAudio(View& view) { view.triggerEvent(STOP_ALL_AUDIO); }
    static void triggerStopByName(View& view, const std::string& name) {
        view.triggerEvent(STOP_BY_NAME, record({{"name", name}}));
    }
};

} // namespace sorbel
