#pragma once

#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/view/View.h"

namespace sorbel {

/// A view that shows a text.
class TextView : public Described<TextView, View> {
public:
    using MadeAround = ITextDisplayElement;

    /// The layout can set "verticalAlignment" ("top", "center" or "bottom") and "singleLine".
    explicit TextView(std::shared_ptr<ITextDisplayElement> textElement);

    /// How the text looks, and its localisation, are set on the element.
    ITextDisplayElement& textElement() const { return *_textElement; }

    std::string text() const { return _textElement->text(); }
    /// Costs little when the text is shown already.
    void setText(std::string_view text);

private:
    std::shared_ptr<ITextDisplayElement> _textElement;
};

} // namespace sorbel
