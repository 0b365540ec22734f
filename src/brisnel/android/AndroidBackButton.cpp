#include "brisnel/android/AndroidBackButton.h"

#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/display/widget/UIButton.h"
#include "sorbel/game/GameEvents.h"

namespace brisnel {
namespace {

/// What only leaves is no longer in anybody's way.
bool isThere(const View& view) {
    const auto* const dialog = dynamic_cast<const UIDialogView*>(&view);
    return view.element()->isVisible() && (!dialog || dialog->isInFront());
}

/// The one in front, if there are several.
IViewBlocksAndroidBackButton* findBlocker(const View& view) {
    for (auto child = view.childViews().rbegin(); child != view.childViews().rend(); ++child) {
        if (!isThere(**child))
            continue;
        if (auto* const below = findBlocker(**child))
            return below;
        auto* const blocker = dynamic_cast<IViewBlocksAndroidBackButton*>(child->get());
        if (blocker && blocker->isBlockingBackKey())
            return blocker;
    }
    return nullptr;
}

} // namespace

void AndroidBackButton::onPressed(const BackKeyPressed& key) {
    // These can lie over the loading screen.
    auto* blocker = findBlocker(*_views->errorDialogManager().rootView());
    if (!blocker)
        blocker = findBlocker(*_views->rootView());
    if (blocker) {
        blocker->onBackKey();
    } else if (!closeDialog() && !isVeiled()) {
        if (isInLobby())
            return;
        openOptions();
    }
    key.isAnswered = true;
}

bool AndroidBackButton::closeDialog() {
    for (UIDialogViewManager* dialogs :
         {&_views->errorDialogManager(), &_views->dialogManager(), _views->currentScreenDialogManager()})
        if (dialogs && dialogs->hasDialog()) {
            dialogs->closeDialogInFront();
            return true;
        }
    return false;
}

/// Who presses the key while a dialog comes or goes means that, and not what lies behind it.
bool AndroidBackButton::isVeiled() const {
    const auto veil = _views->dialogManager().rootView()->getChildViewByName("DialogCoverLayer");
    return veil && veil->element()->isVisible();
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
