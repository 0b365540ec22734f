#include "play/Targets.h"

#include "platform/context/Injector.h"
#include "platform/display/Container.h"
#include "platform/display/NativeStage.h"
#include "platform/display/TouchEvent.h"
#include "sorbel/display/element/VitrelDisplayElement.h"
#include "sorbel/display/widget/UIButton.h"
#include "sorbel/game/MainVitrelSprite.h"

#include <cmath>
#include <optional>

using namespace platform;
using namespace sorbel;

namespace {

/// The pixel in the middle of the node, if a touch there goes to it.
std::optional<Point> touchablePixel(NativeStage& stage, Node& node) {
    if (!node.stage())
        return {};
    const Rect box = node.stage()->toPixels() * node.bounds(*node.stage());
    const Point middle{std::floor(box.x + box.width / 2), std::floor(box.y + box.height / 2)};
    for (const Node* hit = stage.nodeAt(middle); hit; hit = hit->parent())
        if (hit == &node)
            return middle;
    return {};
}

/// Nothing while it can't be pressed.
Node* nodeOf(const UIButton& button) {
    const auto* const element = dynamic_cast<const VitrelDisplayElement*>(button.element().get());
    return button.isInitialized() && button.isEnabled() && element ? element->displayObject().get() : nullptr;
}

/// The buttons of the operating system's panels, such as a purchase's.
void addNativeButtons(NativeStage& stage, const Container& panel, std::vector<Target>& found) {
    for (const auto& child : panel.children()) {
        if (child->hasEventListener(TouchEvent::touch))
            if (const auto pixel = touchablePixel(stage, *child))
                found.push_back({child->name(), *pixel});
        if (const auto* const container = dynamic_cast<const Container*>(child.get()))
            addNativeButtons(stage, *container, found);
    }
}

} // namespace

std::vector<Target> findTargets(NativeStage& stage) {
    std::vector<Target> found;
    addNativeButtons(stage, stage, found);
    for (const auto& button : Shared<MainVitrelSprite>()->rootView()->getChildViewsByClass<UIButton>())
        if (Node* const node = nodeOf(*button))
            if (const auto pixel = touchablePixel(stage, *node))
                found.push_back({button->name(), *pixel});
    return found;
}
