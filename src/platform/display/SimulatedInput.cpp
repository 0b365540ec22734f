/*
 * Turns simulated user actions into SDL events and puts them in SDL's own queue, so that they
 * arrive by the same way as real input. Each action fills in the fields of an event and pushes it,
 * except resizing, which acts on the window itself. Nothing is handled until the queue is next
 * read.
 */
#include "platform/display/SimulatedInput.h"

#include <SDL_events.h>
#include <SDL_render.h>

namespace platform::simulated {
namespace {

SDL_Event eventOf(SDL_EventType type) {
    SDL_Event event{};
    event.type = type;
    return event;
}

void push(SDL_Event event) {
    // SDL copies the event into its queue, so the local one may end here.
    SDL_PushEvent(&event);
}

} // namespace

void mouse(TouchPhase phase, Point pixel) {
    const int x = static_cast<int>(std::lround(pixel.x));
    const int y = static_cast<int>(std::lround(pixel.y));
    if (phase == TouchPhase::began || phase == TouchPhase::ended) {
        SDL_Event event = eventOf(phase == TouchPhase::began ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP);
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = x;
        event.button.y = y;
        push(event);
        return;
    }
    SDL_Event event = eventOf(SDL_MOUSEMOTION);
    // Only a move holds the left button down; hover and lost both become motion without a button.
    event.motion.state = phase == TouchPhase::moved ? SDL_BUTTON_LMASK : 0;
    event.motion.x = x;
    event.motion.y = y;
    push(event);
}

void finger(const NativeStage& stage, int id, TouchPhase phase, Point pixel) {
    const bool isThere = phase == TouchPhase::began || phase == TouchPhase::moved;
    // Whatever is neither began nor moved lifts the finger, so hover and lost do too.
    SDL_Event event = eventOf(phase == TouchPhase::began ? SDL_FINGERDOWN : isThere ? SDL_FINGERMOTION : SDL_FINGERUP);
    event.tfinger.fingerId = id;
    // SDL gives finger positions as shares of the window from 0 to 1: pixel 200 on a stage 800
    // wide is 0.25.
    event.tfinger.x = static_cast<float>(pixel.x / stage.stageWidth());
    event.tfinger.y = static_cast<float>(pixel.y / stage.stageHeight());
    push(event);
}

void key(int code) {
    for (const SDL_EventType type : {SDL_KEYDOWN, SDL_KEYUP}) {
        SDL_Event event = eventOf(type);
        event.key.keysym.sym = code;
        push(event);
    }
}

void focus(bool hasFocus) {
    SDL_Event event = eventOf(SDL_WINDOWEVENT);
    event.window.event = hasFocus ? SDL_WINDOWEVENT_FOCUS_GAINED : SDL_WINDOWEVENT_FOCUS_LOST;
    push(event);
}

void resize(NativeStage& stage, int width, int height) {
    // Needs an open renderer, since the window is found through its handle.
    SDL_SetWindowSize(SDL_RenderGetWindow(stage.renderer().handle()), width, height);
}

void closeWindow() {
    push(eventOf(SDL_QUIT));
}

} // namespace platform::simulated
