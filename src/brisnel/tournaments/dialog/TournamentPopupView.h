#pragma once

#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// A popup about the end of a tournament. The back key does what its first button does.
class TournamentPopupView : public Described<TournamentPopupView, UIDialogView, IViewBlocksAndroidBackButton> {
public:
    static void describe(Description<TournamentPopupView>& popup) { popup.assets<&TournamentPopupView::_position>(); }

protected:
    explicit TournamentPopupView(std::string name) : Described(nullptr, std::move(name)) {}

    void onInitialize() override;
    /// To be called by onInitialize(), in their order.
    void addButton(UIButton& button, Callback<void()> onPressed);
    std::shared_ptr<IDisplayElementContainer> movingPart() const override { return _position; }

    Shared<Bus> _bus;

private:
    void onBackKey();

    std::shared_ptr<IDisplayElementContainer> _position;
    Callback<void()> _onBackKey;
};

} // namespace brisnel
