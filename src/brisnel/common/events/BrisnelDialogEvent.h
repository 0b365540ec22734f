#pragma once

#include "sorbel/core/EventOf.h"

#include <functional>

namespace brisnel {

/// Asks for an alert, or for a choice. The type says what kind.
class BrisnelDialogEvent : public platform::Described<BrisnelDialogEvent, platform::Event> {
public:
    /// An alert of the operating system, with finished texts. It can be shown at any time, also before the game is
    /// there. WithdrawNativeAlert takes it back.
    static constexpr const char* NATIVE_ALERT = "BrisnelDialogEvent_nativeAlert";
    /// Dialogs of the game; title, message and buttons are ids of texts. The second one holds the back key off.
    static constexpr const char* IN_GAME_ALERT = "BrisnelDialogEvent_inGameAlert";
    static constexpr const char* VERSION_CHECK_ALERT = "BrisnelDialogEvent_versionCheckAlert";
    /// A dialog with two buttons, either of which closes it.
    static constexpr const char* CONFIRMATION = "BrisnelDialogEvent_confirmation";

    struct Content {
        std::string title;
        std::string message;
        std::string buttonLabel;
        std::string button2Label = {};
        /// What the buttons do. That of an alert in the game is also called when the alert is closed in another way.
        std::function<void()> buttonHandler = nullptr;
        std::function<void()> button2Handler = nullptr;
        /// An alert in the game that isn't stays, however often its button is pressed.
        bool closable = true;
        /// For the message of an alert in the game.
        std::shared_ptr<platform::Record> messageTextParameters = nullptr;
        /// Who can withdraw an alert of the operating system.
        const platform::Object* owner = nullptr;
    };

    BrisnelDialogEvent(platform::EventType type, Content content) : Described(type), content(std::move(content)) {}

    const Content content;

    std::shared_ptr<Event> clone() const override { return platform::create<BrisnelDialogEvent>(type(), content); }
};

/// There is no reason any more for the owner's alerts of the operating system: nobody is to answer them.
struct WithdrawNativeAlert {
    static constexpr const char* TYPE = "BrisnelDialogEvent_withdrawNativeAlert";
    const platform::Object* owner;
};

} // namespace brisnel
