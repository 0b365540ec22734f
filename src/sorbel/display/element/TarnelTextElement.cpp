/*
 * Passes a text and its look on to a text field, with size and font held back until a text is set;
 * texts with parameters and numbers are refused by throwing.
 */
#include "sorbel/display/element/TarnelTextElement.h"

#include "platform/runtime/Error.h"
#include "sorbel/display/FontsManager.h"

namespace sorbel {

void TarnelTextElement::setText(std::string_view text) {
    // Both values stay stored, so each later text, an appended one included, applies them again.
    // One that was never set leaves the field's own as it is.
    if (_fontSize)
        tell(&TextField::setFontSize, *_fontSize);
    if (_fontName)
        tell(&TextField::setFontName, *_fontName);
    tell(&TextField::setText, std::string(text));
}

void TarnelTextElement::setTextWithParameters(std::string_view, std::shared_ptr<Record>) {
    throw Error("setTextWithParameters is not implemented for TarnelTextElement!");
}

void TarnelTextElement::setTextParameters(std::shared_ptr<Record>) {
    throw Error("updateTextWithParameters is not implemented for TarnelTextElement!");
}

void TarnelTextElement::setTextWithInt(std::int64_t) {
    throw Error("Not implemented for TarnelTextElement!");
}

void TarnelTextElement::setTextWithNumber(double) {
    throw Error("Not implemented for TarnelTextElement!");
}

void TarnelTextElement::setFontId(std::string_view id) {
    FontsManager::setFont(*this, id);
}

} // namespace sorbel
