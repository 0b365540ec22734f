/*
 * Puts the moving showcase and music on one screen, and lets another log a sample error.
 */
#include "brisnel/showcase/ShowcaseScreens.h"

#include "brisnel/showcase/Showcase.h"
#include "platform/core/Log.h"
#include "sorbel/display/element/VitrelDisplayElementContainer.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

using namespace platform;
using namespace sorbel;

namespace brisnel {

void PicturesLayer::onInitialize() {
    _showcase = create<Showcase>();
    // Wrapped in a display element, as the showcase itself is a plain sprite.
    elementAsContainer()->addChild(*create<VitrelDisplayElementContainer>(_showcase));
    GameAudioViewEvents::triggerPlayMusic(*this, "Music_lobby_loop");
}

void PicturesLayer::onTick(std::uint32_t deltaMs) {
    Described::onTick(deltaMs);
    // The tick counts milliseconds, the showcase seconds: 250 becomes 0.25.
    _showcase->advance(deltaMs / 1000.0);
}

void ViewsLayer::onInitialize() {
    bindEvent("Error", [] { Logger("SHOWCASE").error("This is how an error looks to a developer."); });
}

} // namespace brisnel
