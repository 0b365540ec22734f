#pragma once

#include "platform/display/Geometry.h"
#include "platform/display/TextField.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/element/VitrelTextElement.h"
#include "sorbel/display/view/View.h"

#include <algorithm>

namespace sorbel {

/// Buttons side by side. Those that show now close ranks. Labels that were drawn in one size stay so: they are as small
/// as the one that shrinks most.
class RowView : public Described<RowView, View> {
public:
    using MadeAround = IDisplayElementContainer;

    /// The layout sets the room between two of them as "rowGap", and with "rowAlignment" the share of the row that is
    /// before its origin: 0.5 centres it. Where "rowKeepsFree" says how much of the screen's width belongs to others,
    /// the row gets smaller on a screen that is too narrow for both.
    explicit RowView(std::shared_ptr<IDisplayElementContainer> element)
        : Described(element), _gap(layoutParams()->get("rowGap").number()),
          _alignment(layoutParams()->get("rowAlignment").number()),
          _keptFree(layoutParams()->get("rowKeepsFree").number()) {
        for (const auto& button : element->getChildrenElementsByClass<IDisplayElement>())
            if (const auto face = button->getChildElementByClass<IAnimatedDisplayElement>())
                _buttons.push_back({button, face->getBounds(*button).width * button->scaleX()});
        for (const auto& text : element->getChildrenElementsByClass<ITextDisplayElement>(Search::descendants))
            if (const auto over = std::dynamic_pointer_cast<VitrelTextElement>(text)) {
                const auto field = std::static_pointer_cast<TextField>(over->displayObject());
                _labels.push_back({field, field->fontSize()});
            }
    }

    void onTick(std::uint32_t deltaMs) override {
        Described::onTick(deltaMs);
        double width = -_gap;
        for (const Button& button : _buttons)
            width += button.isShown() ? button.width + _gap : 0;
        if (_keptFree > 0 && width > 0)
            element()->setScale(std::clamp((viewport().width - _keptFree) / width, 0.0, 1.0));
        double x = -_alignment * width;
        for (const Button& button : _buttons)
            if (button.isShown()) {
                button.element->setX(x + button.width / 2);
                x += button.width + _gap;
            }
        std::size_t texts = 0;
        for (const Label& label : _labels)
            texts = texts * 31 + std::hash<std::string>()(label.field->text());
        if (std::exchange(_texts, texts) != texts)
            shareSize();
    }

private:
    struct Button {
        std::shared_ptr<IDisplayElement> element;
        /// Of its face alone.
        double width;

        bool isShown() const { return !element->isDisposed() && element->isVisible(); }
    };
    struct Label {
        std::shared_ptr<TextField> field;
        /// That it was drawn with.
        double size;

        /// Whatever its scale is now.
        double fittingSize() const {
            const Rect box = field->bounds(*field);
            return BitmapFont::named(field->fontName())
                ->sizeIn(box.width, box.height, field->text(), {.size = size, .isAutoScaled = true});
        }
    };

    void shareSize() {
        for (const Label& label : _labels) {
            double smallest = label.size;
            for (const Label& other : _labels)
                if (other.size == label.size)
                    smallest = std::min(smallest, other.fittingSize());
            label.field->setFontSize(smallest);
        }
    }

    std::vector<Button> _buttons;
    std::vector<Label> _labels;
    double _gap;
    double _alignment;
    double _keptFree;
    /// What the labels showed when they last got their size.
    std::size_t _texts = 0;
};

} // namespace sorbel
