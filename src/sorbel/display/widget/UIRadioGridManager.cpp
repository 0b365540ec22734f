/*
 * Numbers tabs in the order in which they are added, and turns a click on one into a selection
 * that the others give up, before the signal tells of it.
 */
#include "sorbel/display/widget/UIRadioGridManager.h"

namespace sorbel {

void UIRadioGridManager::addRadioButton(std::shared_ptr<UITabButton> button) {
    const int index = static_cast<int>(_buttons.size());
    button->clicked.add(bound(this, [this, index] { onRadioButtonClicked(index); }));
    _buttons.push_back(std::move(button));
}

void UIRadioGridManager::setSelectedButton(int index) {
    _selected = index;
    for (std::size_t button = 0; button < _buttons.size(); ++button) {
        const bool isSelected = static_cast<int>(button) == index;
        // A disabled one would be enabled.
        if (isSelected != _buttons[button]->isSelected())
            _buttons[button]->setSelected(isSelected);
    }
}

void UIRadioGridManager::onRadioButtonClicked(int index) {
    // The button has dealt with the click by now; a UIToggleButton may have switched itself off,
    // which leaves none selected.
    setSelectedButton(_buttons[index]->isSelected() ? index : none);
    signalSelected.dispatch(_selected);
}

} // namespace sorbel
