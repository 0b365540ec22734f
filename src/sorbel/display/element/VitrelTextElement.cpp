/*
 * Works out what a text field shows. _text remembers what was asked for, localized() turns it into
 * the shown text, and show() hands that to the field. Numbers are formatted and skip the lookup.
 */
#include "sorbel/display/element/VitrelTextElement.h"

#include "sorbel/core/Numbers.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/display/FontsManager.h"
#include "sorbel/display/layout/DisplayElementDescription.h"

#include <cmath>

namespace sorbel {

void VitrelTextElement::setTextWithParameters(std::string_view text, std::shared_ptr<Record> parameters) {
    // Given parameters, the same text is looked up again, since their values may differ.
    if (text == _text && !parameters)
        return;
    _text = text;
    show(localized(text, parameters.get()));
}

void VitrelTextElement::setTextParameters(std::shared_ptr<Record> parameters) {
    // Copied, because setTextWithParameters assigns to _text while it still reads the view it was
    // given.
    setTextWithParameters(_text ? std::string(*_text) : designedText(), std::move(parameters));
}

std::string VitrelTextElement::designedText() const {
    const auto field = std::dynamic_pointer_cast<const TextFieldDisplayElementDescription>(description());
    return field ? field->text : "";
}

std::string VitrelTextElement::localized(std::string_view text, const Record* parameters) const {
    // Text that parses as a number is no key: "42" is shown as it is, while "$title" is looked up
    // as "title".
    const bool isKey = _textLocalizationEnabled && !text.empty() && std::isnan(parseNumber(text));
    if (!isKey)
        return std::string(text);
    if (text.front() == '$')
        text.remove_prefix(1);
    const auto* localizer = TextLocalizer::current();
    if (!localizer)
        return std::string(text);
    std::string shown =
        parameters ? localizer->getTextWithNamedParameters(text, *parameters) : localizer->getText(text);
    // A text with parameters still unfilled is not shown at all.
    return TextLocalizer::hasNamedParameters(shown) ? "" : shown;
}

void VitrelTextElement::setTextWithInt(std::int64_t value) {
    const auto* localizer = TextLocalizer::current();
    showNumber(localizer ? localizer->getTextForInt(value) : std::to_string(value));
}

void VitrelTextElement::setTextWithNumber(double value) {
    const auto* localizer = TextLocalizer::current();
    showNumber(localizer ? localizer->getTextForNumber(value) : Value(value).toText());
}

void VitrelTextElement::setFontId(std::string_view id) {
    FontsManager::setFont(*this, id);
}

void VitrelTextElement::showNumber(std::string text) {
    // Compares the formatted text, so different values that look the same count as no change.
    if (text == _text)
        return;
    _text = text;
    show(std::move(text));
}

} // namespace sorbel
