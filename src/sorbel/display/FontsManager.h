#pragma once

#include "platform/core/Current.h"
#include "platform/core/Signal.h"
#include "sorbel/assets/PackHold.h"

namespace sorbel {

class ITextDisplayElement;

/// The letters of the game. Layouts and texts name a font by an id, such as "title", and each language has its own font
/// for that.
class FontsManager : public Described<FontsManager, Object>, public Current<FontsManager> {
public:
    struct Indirection {
        /// As text fields know the font.
        std::string fontName;
        /// 0 leaves the size as it is.
        std::uint32_t fontSize;
        /// How much lower the letters are to stand.
        double yOffset;
    };

    explicit FontsManager(const std::shared_ptr<IAssetManager>& assetManager);

    /// Makes the fonts of the pack "fonts" known to all text fields.
    void loadFontDirectory() { _fonts->load(bound<&FontsManager::onPackLoaded>(this)); }
    /// Comes once, also when the fonts could not be loaded: texts then show in the built-in one.
    Signal<> signalFontsLoaded;

    /// What the id means in the player's language. An unknown id means the same as "default"; none when there is
    /// neither.
    const Indirection* indirection(std::string_view id) const;
    /// Whether that font has every letter of a text, such as a name that somebody has chosen.
    bool canWrite(std::string_view text, std::string_view id) const;
    /// Gives a text the font and the size that the id means, as far as that is known.
    static void setFont(ITextDisplayElement& text, std::string_view id);

private:
    using Indirections = std::map<std::string, Indirection, std::less<>>;

    void onPackLoaded(IAssetPack* pack);
    void readIndirections(IAssetPack& pack);

    std::shared_ptr<PackHold> _fonts;
    std::map<std::string, Indirections, std::less<>> _languages;
};

} // namespace sorbel
