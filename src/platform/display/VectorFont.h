#pragma once

#include "platform/display/Texture.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

struct FT_FaceRec_;
struct FT_LibraryRec_;

namespace platform {

/// The letters of a TrueType or OpenType file. Each is drawn when it is first needed, so there can be any number.
class VectorFont : public Described<VectorFont, Object> {
public:
    /// Throws when the file is no font.
    explicit VectorFont(std::string file);
    ~VectorFont() override;

    /// The letters that the application has for the first possible of the device's languages, such as
    /// "config/letters-ja.otf". None for most devices.
    static VectorFont* ofDevice();

    // All lengths are shares of the font's size.

    double capitalHeight() const;
    /// How far a letter moves the pen. None if the font lacks it.
    std::optional<double> advance(char32_t character) const;

    struct Letter {
        /// None for a space.
        std::shared_ptr<TextureRoot> texture;
        Rect part;
        /// Around the pen on the baseline.
        Rect box;
    };
    /// A white letter that is sharp in a size of so many pixels.
    const Letter& letter(char32_t character, double pixels);

private:
    /// A texture that gets letters row by row.
    struct Sheet {
        std::shared_ptr<Bitmap> bitmap;
        std::shared_ptr<TextureRoot> texture;
        int x = 0;
        int y = 0;
        int bottom = 0;
    };

    Letter draw(char32_t character, long pixels);
    /// One that has room at its place.
    Sheet& sheetFor(int width, int height);

    const std::string _file;
    FT_LibraryRec_* _library = nullptr;
    FT_FaceRec_* _face = nullptr;
    /// By character and size.
    std::map<std::pair<char32_t, long>, Letter> _letters;
    std::vector<Sheet> _sheets;
};

} // namespace platform
