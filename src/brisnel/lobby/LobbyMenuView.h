#pragma once

#include "sorbel/display/element/IDisplayElementContainer.h"
#include "sorbel/display/view/View.h"

namespace brisnel {

/// The buttons that features add to the lobby, in a row that grows to the left. Those that show now close ranks.
class LobbyMenuView : public platform::Described<LobbyMenuView, sorbel::View> {
public:
    using MadeAround = sorbel::IDisplayElementContainer;

    explicit LobbyMenuView(std::shared_ptr<sorbel::IDisplayElementContainer> element)
        : Described(element), _buttons(element->getChildrenElementsByClass<sorbel::IDisplayElement>()) {}

    void onTick(std::uint32_t deltaMs) override {
        Described::onTick(deltaMs);
        constexpr double step = 48;
        double x = 0;
        for (const auto& button : _buttons)
            if (button->isVisible()) {
                button->setX(x);
                x -= step;
            }
    }

private:
    std::vector<std::shared_ptr<sorbel::IDisplayElement>> _buttons;
};

} // namespace brisnel
