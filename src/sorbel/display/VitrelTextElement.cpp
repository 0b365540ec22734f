/*
 * Puts texts and numbers into a text field. The setters remember what they were given in _text, so
 * that a repeated value is not shown again. Numbers take the shorter way through showNumber(),
 * which skips the handling of keys. A description's text only fills a field that is still empty.
 */
#include "sorbel/display/VitrelTextElement.h"

#include "sorbel/core/Numbers.h"

#include <cmath>

namespace sorbel {

VitrelTextElement::VitrelTextElement(std::shared_ptr<platform::TextField> textField,
                                     const TextFieldDisplayElementDescription* description)
    : Described(std::move(textField)) {
    if (description && text().empty())
        setText(description->text);
}

// A description of another kind fails the cast and leaves the text untouched.
void VitrelTextElement::setDescription(std::shared_ptr<const DisplayElementDescription> description) {
    Described::setDescription(description);
    const auto field = std::dynamic_pointer_cast<const TextFieldDisplayElementDescription>(description);
    if (field && text().empty())
        setText(field->text);
}

void VitrelTextElement::setTextWithParameters(std::string_view text, std::shared_ptr<platform::Record> parameters) {
    // Parameters force the text to be shown again, even when it is the same.
    if (text == _text && !parameters)
        return;
    _text = text;
    // A text that reads as a number is no key. With localization enabled "$title" is shown as
    // "title", while _text keeps the "$" for the comparison above.
    const bool isKey = _textLocalizationEnabled && !text.empty() && std::isnan(parseNumber(text));
    if (isKey && text.front() == '$')
        text.remove_prefix(1);
    show(std::string(text));
}

void VitrelTextElement::setTextParameters(std::shared_ptr<platform::Record> parameters) {
    setTextWithParameters(std::string(_text.value_or("")), std::move(parameters));
}

void VitrelTextElement::setTextWithInt(std::int64_t value) {
    showNumber(std::to_string(value));
}

void VitrelTextElement::setTextWithNumber(double value) {
    showNumber(platform::Value(value).toText());
}

void VitrelTextElement::setFontId(std::string_view) {}

void VitrelTextElement::showNumber(std::string text) {
    if (text == _text)
        return;
    _text = text;
    show(std::move(text));
}

} // namespace sorbel
