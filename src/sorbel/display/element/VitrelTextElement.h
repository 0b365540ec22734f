/*
 * Wraps a text field and keeps two texts apart: the one asked for, in _text, and the one shown, in
 * the field. The setters that take whole texts or numbers update both, whereas appendText and
 * text() deal with the shown one. Font, color and alignment go straight to the field.
 */
#pragma once

#include "platform/display/TextField.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/element/VitrelDisplayElementContainer.h"

namespace sorbel {

/// The element over a text field.
class VitrelTextElement : public Described<VitrelTextElement, VitrelDisplayElementContainer>,
                          public virtual ITextDisplayElement {
public:
    explicit VitrelTextElement(std::shared_ptr<TextField> textField) : Described(std::move(textField)) {}

    static void describe(Description<VitrelTextElement>& element) {
        // Reading gives the shown text and writing takes a key, so the value read may differ from
        // the one written.
        element.property<&VitrelTextElement::text, &VitrelTextElement::setText>("text");
    }

    std::string text() const override { return ask(&TextField::text); }
    void setText(std::string_view text) override { setTextWithParameters(text, nullptr); }
    // Leaves _text as it was, so a later setTextParameters builds on the text without what was
    // appended.
    void appendText(std::string_view text) override { show(this->text().append(text)); }
    void setTextWithParameters(std::string_view text, std::shared_ptr<Record> parameters) override;
    void setTextParameters(std::shared_ptr<Record> parameters) override;
    void setTextWithInt(std::int64_t value) override;
    void setTextWithNumber(double value) override;
    // Sets just the flag. What is on show stays until a text is looked up again.
    void setTextLocalizationEnabled(bool isEnabled) override { _textLocalizationEnabled = isEnabled; }

    void setFontSize(double size) override { tell(&TextField::setFontSize, size); }
    void setFontName(std::string_view name) override { tell(&TextField::setFontName, std::string(name)); }
    void setFontId(std::string_view id) override;
    void setColor(std::uint32_t color) override { tell(&TextField::setColor, color); }
    void setAutoScale(bool isScaled) override { tell(&TextField::setAutoScale, isScaled); }
    void setSingleLine(bool isSingleLine) override { tell(&TextField::setSingleLine, isSingleLine); }
    void setVAlign(std::string_view alignment) override { tell(&TextField::setVAlign, alignment); }

private:
    std::string localized(std::string_view text, const Record* parameters) const;
    // Writes to the field alone; callers that want the text remembered set _text first.
    void show(std::string text) { tell(&TextField::setText, std::move(text)); }
    void showNumber(std::string text);

    /// What the layout has the field show.
    std::string designedText() const;

    /// What was last asked for, before it was looked up. None when that was not through this element.
    std::optional<std::string> _text;
    bool _textLocalizationEnabled = true;
};

} // namespace sorbel
