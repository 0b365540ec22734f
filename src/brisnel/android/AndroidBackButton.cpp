#include "brisnel/android/AndroidBackButton.h"

#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/display/widget/UIButton.h"
#include "sorbel/game/GameEvents.h"

#include <algorithm>

namespace brisnel {
namespace {

bool isBlockedBelow(const View& view) {
    return std::ranges::any_of(view.childViews(), [](const std::shared_ptr<View>& child) {
        const auto* const blocking = dynamic_cast<const IViewBlocksAndroidBackButton*>(child.get());
        return child->element()->isVisible() && ((blocking && blocking->isBlockingBackKey()) || isBlockedBelow(*child));
    });
}

} // namespace

void AndroidBackButton::onPressed(const BackKeyPressed& key) {
    if (!isBlockedBelow(*_views->rootView()) && !closeDialog()) {
        if (isInLobby())
            return;
        openOptions();
    }
    key.isAnswered = true;
}

bool AndroidBackButton::closeDialog() {
    for (UIDialogViewManager* dialogs :
         {&_views->errorDialogManager(), &_views->dialogManager(), _views->currentScreenDialogManager()})
        if (dialogs && dialogs->numDialogs() > 0) {
            dialogs->closeDialogInFront();
            return true;
        }
    return false;
}

bool AndroidBackButton::isInLobby() const {
    return _views->currentScreenView() && _catalogue->getSuiteConfigById(_navigation->getCurrentScreenKey());
}

/// As the button in the bar over all screens does, while that can be touched.
void AndroidBackButton::openOptions() {
    const auto hud = _views->getUIViewByName("TopHUDView");
    const auto button = hud ? std::dynamic_pointer_cast<UIButton>(hud->getChildViewByName("btn_close")) : nullptr;
    if (button && button->isEnabled())
        bus().tell(ToggleOptions{});
}

} // namespace brisnel
