#include "sorbel/display/view/TextView.h"

namespace sorbel {

void TextView::setText(std::string_view text) {
    if (_textElement->text() != text)
        _textElement->setText(text);
}

} // namespace sorbel
