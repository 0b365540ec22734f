/*
 * A transition dialog that, on coming in, first starts the transition of its base class and then
 * fires the node event "rmb_trigger" on its view.
 */
#pragma once

#include "brisnel/slots/bonus/BonusTransitionDialog.h"

namespace brisnel {

/// Announces the raining money.
class RainMoneyIntroPopup : public Described<RainMoneyIntroPopup, BonusTransitionDialog> {
public:
    explicit RainMoneyIntroPopup(const std::string& panelsPack)
        : Described(panelsPack, "PanelBonusRainingMoneyIntro") {}

    void transitionIn(Callback<void()> callback) override {
        Described::transitionIn(std::move(callback));
        triggerNodeEvent("rmb_trigger", "view");
    }
};

} // namespace brisnel
