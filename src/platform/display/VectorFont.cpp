#include "platform/display/VectorFont.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "platform/files/Files.h"
#include "platform/runtime/Device.h"
#include "platform/runtime/Error.h"

#include <ft2build.h>
#include FT_ADVANCES_H
#include FT_TRUETYPE_TABLES_H

namespace platform {
namespace {

/// None if there are none, or if they can't be used.
std::shared_ptr<VectorFont> readLetters(const std::string& language) {
    const std::string name = "config/letters-" + language.substr(0, language.find('-')) + ".otf";
    const files::Path file = files::applicationDirectory() / name;
    try {
        return exists(file) ? create<VectorFont>(files::read(file)) : nullptr;
    } catch (const files::Unreadable&) {
        throw;
    } catch (const std::exception& error) {
        logError("{} can't be used: {}", name, error.what());
        return nullptr;
    }
}

VectorFont* lettersOf(const std::string& language) {
    static std::map<std::string, std::shared_ptr<VectorFont>> known;
    if (const auto* letters = findIn(known, language))
        return letters->get();
    return (known[language] = readLetters(language)).get();
}

} // namespace

VectorFont::VectorFont(std::string file) : _file(std::move(file)) {
    FT_Init_FreeType(&_library);
    if (FT_New_Memory_Face(_library, reinterpret_cast<const FT_Byte*>(_file.data()), static_cast<FT_Long>(_file.size()),
                           0, &_face)) {
        FT_Done_FreeType(_library);
        throw Error("It is no font");
    }
}

VectorFont::~VectorFont() {
    FT_Done_FreeType(_library);
}

VectorFont* VectorFont::ofDevice() {
    const Device& device = Device::current();
    VectorFont* letters = lettersOf(device.language);
    for (std::size_t next = 0; !letters && next < device.preferredLanguages.size(); ++next)
        letters = lettersOf(device.preferredLanguages[next]);
    return letters;
}

double VectorFont::capitalHeight() const {
    const auto* const metrics = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(_face, FT_SFNT_OS2));
    const double height = metrics ? metrics->sCapHeight : 0;
    return height / _face->units_per_EM;
}

std::optional<double> VectorFont::advance(char32_t character) const {
    const FT_UInt index = FT_Get_Char_Index(_face, character);
    FT_Fixed width = 0;
    if (index == 0 || FT_Get_Advance(_face, index, FT_LOAD_NO_SCALE, &width))
        return {};
    return static_cast<double>(width) / _face->units_per_EM;
}

const VectorFont::Letter& VectorFont::letter(char32_t character, double pixels) {
    // Few sizes serve all. The GPU makes a letter smaller without a loss, but blurs one that keeps its size.
    constexpr double stepsToDouble = 2, largest = 256;
    const double step = std::floor(std::log2(std::max(pixels, 1.)) * stepsToDouble) + 2;
    const long size = std::lround(std::min(std::exp2(step / stepsToDouble), largest));
    const auto [known, isNew] = _letters.try_emplace({character, size});
    if (isNew)
        known->second = draw(character, size);
    return known->second;
}

VectorFont::Letter VectorFont::draw(char32_t character, long pixels) {
    FT_Set_Pixel_Sizes(_face, 0, pixels);
    if (FT_Load_Char(_face, character, FT_LOAD_NO_HINTING | FT_LOAD_RENDER))
        return {};
    const FT_Bitmap& cover = _face->glyph->bitmap;
    const int width = static_cast<int>(cover.width), height = static_cast<int>(cover.rows);
    if (width == 0 || height == 0)
        return {};

    Sheet& sheet = sheetFor(width, height);
    // White, multiplied by its alpha.
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column)
            std::fill_n(sheet.bitmap->pixel(sheet.x + column, sheet.y + row), 4,
                        cover.buffer[row * cover.pitch + column]);
    sheet.texture->change(sheet.y);

    const double across = 1. / sheet.texture->width(), down = 1. / sheet.texture->height(), size = 1. / pixels;
    const Letter letter{
        sheet.texture,
        {sheet.x * across, sheet.y * down, width * across, height * down},
        {_face->glyph->bitmap_left * size, -_face->glyph->bitmap_top * size, width * size, height * size}};
    // The GPU looks at the pixels beside a letter, too.
    constexpr int gap = 2;
    sheet.x += width + gap;
    sheet.bottom = std::max(sheet.bottom, sheet.y + height + gap);
    return letter;
}

VectorFont::Sheet& VectorFont::sheetFor(int width, int height) {
    if (!_sheets.empty()) {
        Sheet& sheet = _sheets.back();
        if (sheet.x + width > sheet.texture->width()) {
            sheet.x = 0;
            sheet.y = sheet.bottom;
        }
        if (sheet.y + height <= sheet.texture->height())
            return sheet;
    }
    constexpr int usualWidth = 1024, usualHeight = 512;
    const auto bitmap = create<Bitmap>(std::max(width, usualWidth), std::max(height, usualHeight));
    _sheets.push_back({bitmap, create<TextureRoot>(bitmap)});
    return _sheets.back();
}

} // namespace platform
