#pragma once

#include "sorbel/display/element/IDisplayElement.h"

#include <cstdint>

namespace platform {
class Record;
}

namespace sorbel {

/// An element that shows a text. What it is given is the key of a localised text, unless it reads as a number. A text
/// with parameters isn't seen until they are set.
class ITextDisplayElement : public virtual IDisplayElement {
public:
    /// The text as it is shown.
    virtual std::string text() const = 0;
    virtual void setText(std::string_view text) = 0;
    /// Adds to what is shown, as it stands.
    virtual void appendText(std::string_view text) = 0;
    /// Shows a localised text with its named parameters filled.
    virtual void setTextWithParameters(std::string_view text, std::shared_ptr<Record> parameters) = 0;
    /// Fills the parameters of the text that was last set.
    virtual void setTextParameters(std::shared_ptr<Record> parameters) = 0;
    /// Shows a number as the player's language writes it.
    virtual void setTextWithInt(std::int64_t value) = 0;
    virtual void setTextWithNumber(double value) = 0;
    /// Whether texts are keys; they are at first.
    virtual void setTextLocalizationEnabled(bool isEnabled) = 0;

    virtual void setFontSize(double size) = 0;
    virtual void setFontName(std::string_view name) = 0;
    /// Takes font and size from the font table of the player's language.
    virtual void setFontId(std::string_view id) = 0;
    /// 0xRRGGBB
    virtual void setColor(std::uint32_t color) = 0;
    /// Shrinks the text until it fits its box.
    virtual void setAutoScale(bool isScaled) = 0;
    virtual void setSingleLine(bool isSingleLine) = 0;
    /// "top", "center" or "bottom"
    virtual void setVAlign(std::string_view alignment) = 0;
};

} // namespace sorbel
