#pragma once

#include "platform/core/Signal.h"
#include "sorbel/display/widget/UIButton.h"

namespace sorbel {

/// Keeps one of several tabs selected.
class UIRadioGridManager : public Described<UIRadioGridManager, Object> {
public:
    static constexpr int none = -1;

    /// The player has chosen the tab of that index.
    Signal<int> signalSelected;

    void addRadioButton(std::shared_ptr<UITabButton> button);
    const std::vector<std::shared_ptr<UITabButton>>& radioButtons() const { return _buttons; }

    int selectedButton() const { return _selected; }
    /// Sends no signal. An index that no tab has leaves all of them unselected.
    void setSelectedButton(int index);

private:
    void onRadioButtonClicked(int index);

    std::vector<std::shared_ptr<UITabButton>> _buttons;
    int _selected = none;
};

} // namespace sorbel
