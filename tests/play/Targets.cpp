#include "play/Targets.h"

#include "platform/context/Injector.h"
#include "platform/display/Container.h"
#include "platform/display/NativeStage.h"
#include "sorbel/display/element/VitrelDisplayElement.h"
#include "sorbel/display/widget/UIButton.h"
#include "sorbel/game/MainVitrelSprite.h"

#include <cmath>
#include <optional>

using namespace platform;
using namespace sorbel;

namespace {

/// A pixel where the button gets the touch, if there is one.
std::optional<Point> touchablePixel(NativeStage& stage, const UIButton& button) {
    const auto* const element = dynamic_cast<const VitrelDisplayElement*>(button.element().get());
    if (!button.isInitialized() || !button.isEnabled() || !element || !element->displayObject())
        return {};
    Node& node = *element->displayObject();
    if (!node.stage())
        return {};
    const Rect box = node.stage()->toPixels() * node.bounds(*node.stage());
    const Point middle{std::floor(box.x + box.width / 2), std::floor(box.y + box.height / 2)};
    for (const Node* hit = stage.nodeAt(middle); hit; hit = hit->parent())
        if (hit == &node)
            return middle;
    return {};
}

} // namespace

std::vector<Target> findTargets(NativeStage& stage) {
    std::vector<Target> found;
    for (const auto& button : Shared<MainVitrelSprite>()->rootView()->getChildViewsByClass<UIButton>())
        if (const auto pixel = touchablePixel(stage, *button))
            found.push_back({button->name(), *pixel});
    return found;
}
