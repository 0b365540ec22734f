#include "sorbel/display/widget/UIRadioGridManager.h"

namespace sorbel {

void UIRadioGridManager::addRadioButton(std::shared_ptr<UITabButton> button) {
    if (!button->clickEventType())
        button->setClickEvent("RadioButton_CLICK");
    button->bindEvent(*button->clickEventType(), platform::bound<&UIRadioGridManager::onRadioButtonClicked>(this));
    _buttons.push_back(std::move(button));
}

void UIRadioGridManager::setSelectedButton(int index) {
    _selected = index;
    for (std::size_t button = 0; button < _buttons.size(); ++button)
        _buttons[button]->setSelected(static_cast<int>(button) == index);
}

void UIRadioGridManager::onRadioButtonClicked(IDataEvent& event) {
    const auto button = event.get<UITabButton>("targetView");
    const auto place = std::find(_buttons.begin(), _buttons.end(), button);
    if (place == _buttons.end())
        return;
    setSelectedButton(button->isSelected() ? static_cast<int>(place - _buttons.begin()) : none);
    signalSelected.dispatch(_selected);
}

} // namespace sorbel
