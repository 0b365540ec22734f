#pragma once

#include "platform/core/Class.h"
#include "platform/core/Current.h"
#include "platform/runtime/NumberFormatter.h"

#include <pugixml.hpp>

namespace sorbel {

/// The texts of every loaded language by their ids. It answers in the current language, behind it in the fallback
/// language, and fills in parameters: numbered ones ("%1") and named ones ("%size%").
class TextLocalizer : public Described<TextLocalizer, Object>, public Current<TextLocalizer> {
public:
    static constexpr std::string_view NON_EXISTENT_PREFIX = "???";

    /// Whether a text can have several forms, chosen by a count.
    enum class PluralForms { off, on };

    explicit TextLocalizer(PluralForms pluralForms = PluralForms::off) : _pluralForms(pluralForms) {}

    const std::string& currentLanguage() const { return _currentLanguage; }
    void setCurrentLanguage(std::string language) { _currentLanguage = std::move(language); }
    const std::string& fallbackLanguage() const { return _fallbackLanguage; }
    void setFallbackLanguage(std::string language) { _fallbackLanguage = std::move(language); }
    bool isLanguageLoaded(std::string_view language) const { return _languages.contains(language); }

    /// The text with its numbered parameters. An id without a text is answered by itself.
    template <class... Parameters>
    std::string getText(std::string_view id, const Parameters&... parameters) const {
        return getTextByArray(id, {Value(parameters)...});
    }
    std::string getTextByArray(std::string_view id, const std::vector<Value>& parameters) const;
    /// getTextWithNamedParameters("space", {{"size", 20}})
    std::string getTextWithNamedParameters(std::string_view id, const Record& parameters) const;
    /// Whether a text still has some that aren't filled.
    static bool hasNamedParameters(std::string_view text);
    /// The text in the form for the count, which is also its first parameter.
    template <class... Parameters>
    std::string getTextWithPlural(std::string_view id, int count, const Parameters&... parameters) const {
        return fill(getTextRaw(id, count), {count, Value(parameters)...});
    }
    /// The text as it was registered.
    std::string getTextRaw(std::string_view id, int count = 0) const;
    /// Whether the current language itself has the text.
    bool isIDValid(std::string_view id) const { return find(_currentLanguage, id); }
    /// The ids root1, root2 and so on, up to the first that the fallback language has no text for.
    std::vector<std::string> getTextIds(std::string_view root) const;

    /// Numbers as the device's locale writes them.
    std::string getTextForInt(std::int64_t value) const;
    std::string getTextForNumber(double value) const;
    void setNumberFormatter(std::unique_ptr<NumberFormatter> formatter) { _formatter = std::move(formatter); }

    /// Registers the texts of a document: <content lang="ENG_US"><text id="title">…</text></content>, at any depth.
    void registerTextLanguageData(pugi::xml_node root);
    /// Forgets all that the document has texts for.
    void forgetTextLanguageData(pugi::xml_node root);
    /// A later text replaces an earlier one.
    void registerTextLanguageString(std::string_view language, std::string_view id, std::string_view text,
                                    int pluralForm = 0);
    /// Has the first %token% of every text replaced.
    void addLiteralReplacer(std::string token, std::string replacement);

    /// Shows the ids instead of the texts.
    void setTextIDDebugMode(bool isOn) { _showsIds = isOn; }
    /// In debug builds, logs the ids that the current language lacks or has beyond another. False when there are any.
    bool debugValidate(std::string_view referenceLanguage) const;

private:
    using Forms = std::map<int, std::string>;
    using Texts = std::map<std::string, Forms, std::less<>>;

    /// None when the language has no such text.
    const std::string* find(std::string_view language, std::string_view id, int count = 0) const;
    std::vector<std::string_view> idsMissingIn(std::string_view language, std::string_view reference) const;
    /// Applies the replacers, then the numbered parameters.
    std::string fill(std::string text, const std::vector<Value>& parameters) const;

    PluralForms _pluralForms;
    std::map<std::string, Texts, std::less<>> _languages;
    std::string _currentLanguage;
    std::string _fallbackLanguage;
    std::vector<std::pair<std::string, std::string>> _literals;
    std::unique_ptr<NumberFormatter> _formatter;
    bool _showsIds = false;
};

} // namespace sorbel
