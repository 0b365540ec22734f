#include "play/Targets.h"

#include "platform/context/Injector.h"
#include "platform/display/Container.h"
#include "platform/display/DisplayList.h"
#include "platform/display/NativeStage.h"
#include "platform/display/Sprite.h"
#include "platform/display/TouchEvent.h"
#include "sorbel/display/element/VitrelDisplayElement.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/display/widget/UIButton.h"
#include "sorbel/game/MainVitrelSprite.h"

#include <cmath>
#include <optional>

using namespace platform;
using namespace sorbel;

namespace {

/// The pixel in the middle of a node on a stage.
Point middleOf(const Node& node) {
    const Rect box = node.stage()->toPixels() * node.bounds(*node.stage());
    return {std::floor(box.x + box.width / 2), std::floor(box.y + box.height / 2)};
}

bool isIn(const Node* part, const Node& whole) {
    while (part && part != &whole)
        part = part->parent();
    return part;
}

/// The pixel in the middle of the node, if a touch there goes to it.
std::optional<Point> touchablePixel(NativeStage& stage, Node& node) {
    if (!node.stage())
        return {};
    const Point middle = middleOf(node);
    return isIn(stage.nodeAt(middle), node) ? std::optional(middle) : std::nullopt;
}

/// Whether the node is seen at that pixel when nothing lies over it.
bool isOpenAt(const Node& node, Point pixel) {
    const Point place = node.stage()->toPixels().inverse() * pixel;
    for (const Node* part = &node; part; part = part->parent()) {
        const auto* const sprite = dynamic_cast<const Sprite*>(part);
        const bool isClipped = sprite && sprite->clipRect() &&
                               !sprite->clipRect()->contains(sprite->matrixTo(sprite->root()).inverse() * place);
        if (isClipped || !part->isVisible() || part->alpha() <= 0)
            return false;
    }
    return true;
}

/// Whether one node is drawn after another that isn't a part of it. The native stage comes last.
bool isOver(const Node& one, const Node& other) {
    for (const Node* above = &one; above->parent(); above = above->parent())
        for (const Node* below = &other; below->parent(); below = below->parent())
            if (above->parent() == below->parent())
                return above->parent()->childIndex(*above) > below->parent()->childIndex(*below);
    return &one.root() != &other.root();
}

/// Unlike a panel of the device, an advertisement over the game takes no dialog's button from the player's hand. What
/// lies below it in the lobby can be dragged away.
bool isInBanner(const Node* node) {
    while (node && node->name() != "adBanner")
        node = node->parent();
    return node;
}

bool isDeaf(NativeStage& stage, const Node& button) {
    if (!button.stage() || button.bounds(*button.stage()).isEmpty())
        return false;
    const Point middle = middleOf(button);
    if (!Rect{0, 0, stage.stageWidth(), stage.stageHeight()}.contains(middle) || !isOpenAt(button, middle))
        return false;
    const Node* const touched = stage.nodeAt(middle);
    if (isInBanner(touched))
        return Shared<MainViewManager>()->hasDialog() &&
               isIn(stage.touchInput().nodeAt(middle, {DisplayList::current()->stage().get()}), button);
    const bool isCovered = touched && isOver(*touched, button) && isOpenAt(*touched, middle);
    return !isIn(touched, button) && !isCovered;
}

/// Buttons can be pressed, and what else takes clicks, such as a pack of cards.
bool takesClicks(const View& view) {
    if (const auto* const button = dynamic_cast<const UIButton*>(&view))
        return button->isEnabled();
    return view.inputManager() && view.inputManager()->isInputHandlerEnabled<IClickHandler>();
}

/// Nothing while it can't be pressed.
Node* nodeOf(const View& view) {
    const auto* const element = dynamic_cast<const VitrelDisplayElement*>(view.element().get());
    return view.isInitialized() && takesClicks(view) && element ? element->displayObject().get() : nullptr;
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
    for (const auto& view : Shared<MainVitrelSprite>()->rootView()->getChildViewsByClass<View>())
        if (Node* const node = nodeOf(*view))
            if (const auto pixel = touchablePixel(stage, *node))
                found.push_back({view->name(), *pixel});
    return found;
}

const Target& choose(const std::vector<Target>& targets, Chance& chance) {
    const auto wanted = std::ranges::find_if(
        targets, [](const Target& target) { return target.name == "btn_spin" || target.name == "btnClose"; });
    return wanted != targets.end() && chance.upTo(2) == 0 ? *wanted : chance.anyOf(targets);
}

std::vector<std::shared_ptr<UIButton>> findDeafButtons(NativeStage& stage) {
    std::vector<std::shared_ptr<UIButton>> found;
    // Else everything stands still, and takes no touch.
    if (!stage.renderer().isReady())
        return found;
    for (const auto& button : Shared<MainVitrelSprite>()->rootView()->getChildViewsByClass<UIButton>())
        if (const Node* const node = nodeOf(*button); node && isDeaf(stage, *node))
            found.push_back(button);
    return found;
}
