#include "brisnel/showcase/ShowcaseScreens.h"

#include "brisnel/showcase/Controls.h"
#include "brisnel/showcase/NoteDialog.h"
#include "brisnel/showcase/Showcase.h"
#include "platform/core/Log.h"
#include "sorbel/display/element/VitrelDisplayElementContainer.h"
#include "sorbel/game/ScreenNavigationEvents.h"

using namespace platform;
using namespace sorbel;

namespace brisnel {

void PicturesLayer::onInitialize() {
    _showcase = create<Showcase>();
    elementAsContainer()->addChild(*create<VitrelDisplayElementContainer>(_showcase));
}

void PicturesLayer::onTick(std::uint32_t deltaMs) {
    Described::onTick(deltaMs);
    _showcase->advance(deltaMs / 1000.0);
}

void ViewsLayer::onInitialize() {
    constexpr std::uint32_t night = 0x1D2B3A;
    elementAsContainer()->addChild(*makeBackground(night));
    elementAsContainer()->addChild(*makeLabel("What views can do", 200, 30, night));
    addChildView(makeButton("Note", {-116, -60}, ShowNoteCommand::SHOW_NOTE, record({{"text", "A dialog."}})));
    addChildView(makeButton("Full note", {0, -60}, ShowNoteCommand::SHOW_NOTE,
                            record({{"text", "A dialog over everything."}, {"fullScreen", true}})));
    addChildView(makeButton("Error", {116, -60}, "Error"));
    bindEvent("Error", [] { Logger("SHOWCASE").error("This is how an error looks to a developer."); });
}

void NavigationLayer::onInitialize() {
    const auto addWay = [this](const char* text, double x, const char* screen) {
        addChildView(makeButton(text, {x, 170}, ScreenNavigationEvents::LEAVE_SCREEN,
                                record({{ScreenNavigationKeys::DIRECTION, screen}})));
    };
    addWay("Pictures", -174, "pictures");
    addWay("Views", -58, "views");
    addWay("Gifts", 58, "gifts");
    addChildView(makeButton("Curtain", {174, 170}, GO_BEHIND_CURTAIN));
}

} // namespace brisnel
