#pragma once

#include "platform/core/EventDispatcher.h"
#include "platform/core/Value.h"

#include <functional>

namespace brisnel {

/// Asks for an alert. The type says what kind.
class BrisnelDialogEvent : public platform::Described<BrisnelDialogEvent, platform::Event> {
public:
    /// An alert of the operating system, with finished texts.
    static constexpr const char* NATIVE_ALERT = "BrisnelDialogEvent_nativeAlert";
    /// A dialog of the game; title, message and button are ids of texts.
    static constexpr const char* IN_GAME_ALERT = "BrisnelDialogEvent_inGameAlert";

    struct Content {
        std::string title;
        std::string message;
        std::string buttonLabel;
        /// Called when the player has pressed the button.
        std::function<void()> buttonHandler = nullptr;
    };

    BrisnelDialogEvent(platform::EventType type, Content content) : Described(type), content(std::move(content)) {}

    const Content content;

    std::shared_ptr<Event> clone() const override { return platform::create<BrisnelDialogEvent>(type(), content); }
};

} // namespace brisnel
