#pragma once

#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// A popup about the end of a tournament. The back key does what its first button does.
class TournamentPopupView
    : public platform::Described<TournamentPopupView, sorbel::UIDialogView, IViewBlocksAndroidBackButton> {
public:
    static void describe(platform::Description<TournamentPopupView>& popup) {
        popup.assets<&TournamentPopupView::_position>();
    }

protected:
    explicit TournamentPopupView(std::string name) : Described(nullptr, std::move(name)) {}

    void onInitialize() override;
    /// To be called by onInitialize(), in their order.
    void addButton(sorbel::UIButton& button, platform::Callback<void()> onPressed);
    std::shared_ptr<sorbel::IDisplayElementContainer> movingPart() const override { return _position; }

    platform::Shared<platform::Bus> _bus;

private:
    void onBackKey();

    std::shared_ptr<sorbel::IDisplayElementContainer> _position;
    platform::Callback<void()> _onBackKey;
};

} // namespace brisnel
