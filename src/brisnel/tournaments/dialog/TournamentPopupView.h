#pragma once

#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// A popup about the end of a tournament. Its buttons come when it has arrived; the back key does what the first does.
class TournamentPopupView
    : public platform::Described<TournamentPopupView, sorbel::UIDialogView, IViewBlocksAndroidBackButton> {
public:
    static void describe(platform::Description<TournamentPopupView>& popup) {
        popup.asset<&TournamentPopupView::_position>({.name = "position"});
    }

    void onPlacedInFront() override;

protected:
    explicit TournamentPopupView(std::string name) : Described(nullptr, std::move(name)) {}

    void onInitialize() override;
    /// To be called by onInitialize(), in their order.
    void addButton(std::shared_ptr<sorbel::UIButton> button, platform::Callback<void()> onPressed);
    /// Closes the popup before the player's eyes, and then calls back.
    void leave(platform::Callback<void()> onClosed = {});

    platform::Shared<platform::Bus> _bus;

private:
    void showButtons();
    void onBackKey();

    std::shared_ptr<sorbel::IDisplayElementContainer> _position;
    std::vector<std::shared_ptr<sorbel::UIButton>> _buttons;
    platform::Callback<void()> _onBackKey;
    bool _isLeaving = false;
};

} // namespace brisnel
