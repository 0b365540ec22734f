#pragma once

#include "platform/core/Value.h"

#include <functional>

namespace brisnel {

/// What an alert says, and what its buttons do. Title, message and buttons are ids of texts, or finished texts.
struct Alert {
    std::string title;
    std::string message;
    std::string buttonLabel;
    std::string button2Label = {};
    /// That of an alert in the game is also called when the alert is closed in another way.
    std::function<void()> buttonHandler = nullptr;
    std::function<void()> button2Handler = nullptr;
    /// An alert in the game that isn't stays, however often its button is pressed.
    bool closable = true;
    /// For the message of a dialog in the game.
    std::shared_ptr<Record> messageTextParameters = nullptr;
    /// Who can withdraw an alert of the operating system.
    const Object* owner = nullptr;
};

/// An alert of the operating system, with finished texts. It can be shown at any time, also before the game is there.
struct ShowNativeAlert : Alert {
    static constexpr const char* TYPE = "BrisnelDialogEvent_nativeAlert";
};

/// There is no reason any more for the owner's alerts of the operating system: nobody is to answer them.
struct WithdrawNativeAlert {
    static constexpr const char* TYPE = "BrisnelDialogEvent_withdrawNativeAlert";
    const Object* owner;
};

/// A dialog of the game.
struct ShowInGameAlert : Alert {
    static constexpr const char* TYPE = "BrisnelDialogEvent_inGameAlert";
};

/// The same, and the back key doesn't lead out of it.
struct ShowVersionCheckAlert : Alert {
    static constexpr const char* TYPE = "BrisnelDialogEvent_versionCheckAlert";
};

/// A dialog with two buttons, either of which closes it.
struct AskForConfirmation : Alert {
    static constexpr const char* TYPE = "BrisnelDialogEvent_confirmation";
};

} // namespace brisnel
