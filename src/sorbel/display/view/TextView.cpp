/*
 * Wraps a text element, with two settings read from the layout on construction.
 */
#include "sorbel/display/view/TextView.h"

namespace sorbel {

// The base class is given the pointer before the member moves it away.
TextView::TextView(std::shared_ptr<ITextDisplayElement> textElement)
    : Described(textElement), _textElement(std::move(textElement)) {
    if (const auto params = layoutParams()) {
        _textElement->setVAlign(params->get("verticalAlignment").text());
        _textElement->setSingleLine(params->get("singleLine").boolean());
    }
}

void TextView::setText(std::string_view text) {
    if (_textElement->text() != text)
        _textElement->setText(text);
}

} // namespace sorbel
