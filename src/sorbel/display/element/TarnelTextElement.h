#pragma once

#include "platform/display/TextField.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/element/TarnelDisplayElement.h"

namespace sorbel {

/// The element over a text field of the classic display list. It shows texts as they stand, and throws when it is asked
/// to look one up or to write a number.
class TarnelTextElement : public Described<TarnelTextElement, TarnelDisplayElement>,
                          public virtual ITextDisplayElement {
public:
    explicit TarnelTextElement(std::shared_ptr<TextField> textField) : Described(std::move(textField)) {}

    static void describe(Description<TarnelTextElement>& element) {
        element.property<&TarnelTextElement::text, &TarnelTextElement::setText>("text");
    }

    std::string text() const override { return ask(&TextField::text); }
    void setText(std::string_view text) override;
    void appendText(std::string_view text) override { setText(this->text().append(text)); }
    void setTextWithParameters(std::string_view text, std::shared_ptr<Record> parameters) override;
    void setTextParameters(std::shared_ptr<Record> parameters) override;
    void setTextWithInt(std::int64_t value) override;
    void setTextWithNumber(double value) override;
    void setTextLocalizationEnabled(bool) override {}

    /// Size and font are those of the next text.
    void setFontSize(double size) override { _fontSize = size; }
    void setFontName(std::string_view name) override { _fontName = name; }
    void setFontId(std::string_view id) override;
    void setColor(std::uint32_t color) override { tell(&TextField::setColor, color); }
    /// Keeps the text about the middle of its box, whatever is asked for.
    void setAutoScale(bool) override { tell(&TextField::setHAlign, "center"); }
    void setSingleLine(bool isSingleLine) override { tell(&TextField::setSingleLine, isSingleLine); }
    void setVAlign(std::string_view) override {}

private:
    std::optional<double> _fontSize;
    std::optional<std::string> _fontName;
};

} // namespace sorbel
