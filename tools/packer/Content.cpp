/*
 * Finds the sources in the folders of the application and the downloads, and turns them into
 * products: a name, a function that makes the bytes, and a recipe to keep them by. A folder that
 * ends in .pak becomes a Pack, whose files are grouped by their endings and handed to the function
 * that the table of kinds has for each; any other file is loose and goes through looseProducts.
 * Pictures, layouts, texts, sounds and alphabets are read when first asked for and then kept,
 * because packs refer to each other and all have to be collected before. Nothing locks these
 * caches, so they are to be filled while the build is planned, before its threads make the
 * products.
 */
#include "packer/Content.h"

#include "packer/Atlas.h"
#include "packer/Canvas.h"
#include "packer/Notices.h"
#include "packer/Smear.h"
#include "packer/Synthesiser.h"
#include "packer/Values.h"
#include "packer/Xml.h"
#include "platform/sound/SoundWriter.h"
#include "proto/runtime/Message.h"

#include <fmt/format.h>
#include <ogg/ogg.h>

#include <algorithm>
#include <cmath>
#include <numeric>
#include <sstream>

namespace packer {

namespace {

/// A file whose bytes the function makes.
Product file(const std::string& name, std::function<std::string()> make, std::string recipe = {}) {
    // The function runs only when the product is made, on any thread, so it has to own what it
    // captures or point to what outlives the build. With an empty recipe the builder makes the
    // file in every run; with one, it keeps the result under a hash of name and recipe, so the
    // recipe must cover all that the bytes depend on.
    return {name, [name, make = std::move(make)] { return std::vector{ZipEntry{name, make()}}; }, std::move(recipe)};
}

// The data is there before the product is, so mistakes in its source come up during planning,
// before anything is written.
Product ready(const std::string& name, std::string data) {
    return file(name, [data = std::move(data)] { return data; });
}

std::vector<Product> ready(const Tables& tables) {
    std::vector<Product> products;
    for (const auto& [name, text] : tables)
        products.push_back(ready(name, text));
    return products;
}

// ---- What the sources of one kind become in a pack. They are given together, at a number of pixels a unit.

Product library(const Pack& pack) {
    return ready(pack.name() + ".xml", pack.layout().xml());
}

// The sources aren't needed here, since Pack::layout() reads all .layout files of the pack itself.
std::vector<Product> makeLayout(const Pack& pack, const Sources&, double) {
    return {library(pack)};
}

/// A picture that stretches is cut into its parts, and particles turn around the middle of theirs: these keep their
/// margins.
std::vector<Product> makeAtlases(const Pack& pack, const Sources&, double scale) {
    std::vector<Product> products;
    // With .layout sources, makeLayout adds the library. Adding it here as well would give two
    // files of one name, which checkNames refuses.
    if (pack.sources(".layout").empty())
        products.push_back(library(pack));
    const std::set<std::string> particles = pack.layout().particlePictures();
    std::vector<AtlasPicture> pictures;
    for (const Picture& picture : pack.madePictures())
        pictures.push_back({&picture, Margins::trimmed});
    for (const Picture& picture : pack.pictures()) {
        const bool isWhole = picture.middle || particles.contains(picture.name);
        pictures.push_back({&picture, isWhole ? Margins::kept : Margins::trimmed});
    }
    // The pictures are held by pointers into the vectors that the pack keeps, so the pack has to
    // live until the atlases are drawn. The function answers the whole list of entries, not the
    // bytes of a single file as in file().
    products.push_back({"atlas1.xatlas", [=] { return drawAtlases(pictures, scale); }, atlasRecipe(pictures, scale)});
    return products;
}

std::vector<Product> makeFonts(const Pack&, const Sources& sources, double scale) {
    std::vector<Product> products{ready("fontIndirections.xml", fontTable(sources))};
    for (const FontStyle& style : fontStyles(sources)) {
        // Fonts in a pack become bitmaps, which need a size to be drawn at. Loose ones go through
        // vectorFonts, which doesn't ask for it.
        if (style.size <= 0)
            throw SourceError(style.place, "a font needs a size=");
        // The scale is part of the recipe, as each tier has letters of its own.
        const std::string recipe = style.recipe(scale);
        products.push_back(
            file(style.name + ".fnt", [=] { return describeFont(style, scale); }, "description of " + recipe));
        products.push_back(
            file(style.name + "_bitmap.webp", [=] { return drawFont(style, scale); }, "letters of " + recipe));
    }
    return products;
}

/// What two packs define might be loaded at the same time.
void checkUnique(const Pack& pack, const Definitions& (Pack::*definitions)() const) {
    // Takes the getter as an argument to serve both texts and sounds. It compares with every other
    // pack, which reads their definitions, too, and throws at the first name found twice.
    for (const auto& [name, place] : (pack.*definitions)()) {
        for (const auto& [otherName, other] : pack.content().packs()) {
            if (otherName != pack.name() && (*other.*definitions)().contains(name))
                throw SourceError(place, fmt::format("\"{}\" is defined in the pack \"{}\", too", name, otherName));
        }
    }
}

std::vector<Product> makeTexts(const Pack& pack, const Sources& sources, double) {
    checkUnique(pack, &Pack::texts);
    // A text may be shown in any font for its language, so the letters are checked against the
    // alphabets of the whole content, not just of this pack.
    checkLetters(sources, pack.content().alphabets());
    // The game looks for this table whatever the language.
    const bool isCommon = pack.name() == commonTexts;
    return ready(textTables(pack.name(), sources, isCommon ? pack.content().languages() : std::set<std::string>()));
}

/// The common tables are for the packs of sounds that have none, and name these.
std::vector<Product> makeAudioTables(const Pack& pack, const Sources& sources, double) {
    checkUnique(pack, &Pack::sounds);
    if (pack.name() != commonSounds) {
        // A pack with a table of its own still gets the common definitions, if there is a common
        // pack, as its files may be played by those.
        const Pack* common = pack.content().pack(commonSounds);
        return ready(audioTables(sources, pack.soundFiles(), common ? common->sounds() : Definitions()));
    }
    std::set<std::string> files, groups;
    for (const auto& [name, other] : pack.content().packs()) {
        // The merge empties a temporary set, so soundFiles() is asked again for the condition. A
        // pack counts as a group once it has a sound file, even without an .audio source.
        if (files.merge(other->soundFiles()); !other->soundFiles().empty())
            groups.insert(name);
    }
    Tables tables = audioTables(sources, files, {});
    tables["audio_groups.xml"] = audioGroupTable(groups);
    return ready(tables);
}

/// Replaces the number that the encoder draws anew for each file. With it, the players would have to fetch every sound
/// again whenever the packer was built.
void fixSerialNumber(std::string& file) {
    constexpr size_t serialNumber = 14, segmentCount = 26, headerSize = 27;
    auto* const bytes = reinterpret_cast<unsigned char*>(file.data());
    // Goes from page to page by the lengths in their headers, so the file has to consist of whole
    // Ogg pages. All get the number 0, which holds together only while the file has a single
    // stream.
    for (size_t start = 0; start < file.size();) {
        unsigned char* const header = bytes + start;
        unsigned char* const segments = header + headerSize;
        // The table after the header has a byte for the length of each segment. With two of 255
        // and 10, the header takes 27 + 2 bytes and the body 265, so the next page starts 294
        // bytes on.
        const long segmentsSize = std::accumulate(segments, segments + header[segmentCount], 0L);
        std::fill_n(header + serialNumber, 4, 0);
        ogg_page page{header, long(headerSize) + header[segmentCount], segments + header[segmentCount], segmentsSize};
        // The checksum of a page covers its serial number, so it has to be computed after that is
        // replaced.
        ogg_page_checksum_set(&page);
        start += page.header_len + page.body_len;
    }
}

std::vector<Product> makeSounds(const Pack& pack, const Sources& sources, double) {
    const Pack* common = pack.content().pack(commonSounds);
    std::vector<Product> products;
    for (const auto& source : sources) {
        // The definition can be in this pack or in the common one. A sound with neither would be
        // packed, but no table would name it.
        if (!pack.sounds().contains(source.stem()) && !(common && common->sounds().contains(source.stem())))
            throw SourceError({source}, "no .audio source tells how this sound is played");
        // Captures the path by value, since the function runs long after this loop.
        const auto make = [source] {
            std::ostringstream stream;
            // The writer is a temporary and gone at the end of this statement, so whatever it
            // writes on its way out is in the stream before the string is taken.
            platform::SoundWriter(stream, platform::SoundFormat::ogg).write(synthesise(source));
            std::string file = std::move(stream).str();
            fixSerialNumber(file);
            return file;
        };
        const std::string name = source.stem().string() + ".sound";
        // Synthesising is put off and its result kept by the text of the source; recordings are
        // read at once and only renamed. As all end in .sound, horn.ogg beside horn.wav is a clash
        // that checkNames finds.
        products.push_back(source.extension() == ".synth" ? file(name, make, synthesiserText(source))
                                                          : ready(name, readFile(source)));
    }
    return products;
}

std::vector<Product> makeParticles(const Pack&, const Sources& sources, double) {
    std::vector<Product> products;
    for (const auto& source : sources)
        products.push_back(ready(source.stem().string() + ".pex", particleTable(source)));
    return products;
}

// Encodes at once rather than when the product is made, so a mistake in the message stops the
// build while it is planned.
Product message(const std::filesystem::path& source) {
    return ready(source.stem().string() + ".pb", proto::encodeSource(readFile(source), source.string()));
}

std::vector<Product> makeMessages(const Pack&, const Sources& sources, double) {
    std::vector<Product> products;
    std::ranges::transform(sources, std::back_inserter(products), message);
    return products;
}

std::vector<Product> copy(const Pack&, const Sources& sources, double) {
    std::vector<Product> products;
    for (const auto& source : sources)
        products.push_back(ready(source.filename(), readFile(source)));
    return products;
}

/// What the packer makes of the sources in a pack, by the end of their names. Any other file is copied.
struct Kind {
    // The ending with its dot, compared exactly as path::extension() gives it: a file ending in
    // .SVG is copied.
    std::string_view sources;
    std::vector<Product> (*make)(const Pack&, const Sources&, double scale);
    // Whether the result depends on the scale. One such kind in a pack is enough for the whole
    // pack to be made for each tier.
    bool isTiered;
};
// The function also tells what a kind is: Pack::soundFiles and Pack::products take for a sound
// whatever has makeSounds here. A new ending for sounds needs no more than a line with it.
constexpr Kind kinds[]{
    {".svg", makeAtlases, true},   {".fonts", makeFonts, true},        {".layout", makeLayout, false},
    {".texts", makeTexts, false},  {".message", makeMessages, false},  {".particles", makeParticles, false},
    {".synth", makeSounds, false}, {".ogg", makeSounds, false},        {".wav", makeSounds, false},
    {".mp3", makeSounds, false},   {".audio", makeAudioTables, false},
};
constexpr Kind anyOther{"", copy, false};

const Kind& kindOf(const std::string& sources) {
    const auto kind = std::ranges::find(kinds, sources, &Kind::sources);
    return kind == std::end(kinds) ? anyOther : *kind;
}

/// Whether an editor keeps the file beside one that is open, or was.
bool isOfEditor(const std::filesystem::path& file) {
    const std::string name = file.filename();
    return name.starts_with('.') || name.starts_with('#') || name.ends_with('~');
}

/// The game finds a file in a pack by its name without the ending, and takes what follows a dash for a language.
void checkNames(const Pack& pack, const std::vector<Product>& products) {
    const std::set<std::string> languages = pack.content().languages();
    std::set<std::string> names;
    for (const Product& product : products) {
        // Only the last ending is cut off, so title.fnt and title.xml are both "title" and clash.
        // Without a dot, rfind gives npos and the whole name stays.
        const std::string name = product.name.substr(0, product.name.rfind('.'));
        if (!names.insert(name).second)
            throw SourceError({pack.folder()}, fmt::format("two files of the pack are called \"{}\"", name));
        // Without a localizer.xml there are no languages, and then every name with a dash is
        // refused.
        const auto isFor = [&](const std::string& language) { return name.find("-" + language) != std::string::npos; };
        if (name.find('-') != std::string::npos && std::ranges::none_of(languages, isFor))
            throw SourceError({pack.folder()},
                              fmt::format("only a language can follow the dash in the name \"{}\"", name));
    }
}

} // namespace

// Only lists the files and keeps a reference to the content, which is still being collected at
// this time. Nothing here may ask it for other packs.
Pack::Pack(const Content& content, std::filesystem::path folder)
    : _content(content), _folder(std::move(folder)), _name(_folder.stem()) {
    // The builder puts the tier and the revision behind a dash in the name of the finished file.
    if (_name.find('-') != std::string::npos)
        throw SourceError({_folder}, "the name of a pack ends at its first dash: use none");
    for (const auto& entry : std::filesystem::recursive_directory_iterator(_folder)) {
        // Folders within the pack are only for order: files from all of them come together by
        // their endings, and their names must differ across the whole pack.
        if (entry.is_regular_file() && !isOfEditor(entry))
            _sources[entry.path().extension()].push_back(entry.path());
    }
    // Each output needs at least one file, as the builder takes the name of the first.
    if (_sources.empty())
        throw SourceError({_folder}, "is an empty pack");
    // The order of a directory is up to the file system. Sorted, the same sources give the same
    // pack on each machine.
    for (auto& [kind, sources] : _sources)
        std::sort(sources.begin(), sources.end());
}

const Sources& Pack::sources(const std::string& kind) const {
    // Static, so that the reference stays valid when the pack has no such source.
    static const Sources none;
    const auto found = _sources.find(kind);
    return found == _sources.end() ? none : found->second;
}

const std::vector<Picture>& Pack::pictures() const {
    // Set only once all sources are read. If one throws, the next call reads them again and
    // reports the same mistake, instead of answering a part of the pictures.
    if (!_pictures) {
        std::vector<Picture> pictures;
        for (const auto& source : sources(".svg"))
            std::ranges::move(readPictures(source), std::back_inserter(pictures));
        _pictures = std::move(pictures);
    }
    return *_pictures;
}

const std::vector<Picture>& Pack::madePictures() const {
    if (!_madePictures) {
        // Looks among the drawn pictures alone, so neither a smear nor a joined picture can be
        // made out of another made one. The name has to exist, as the result of the search is used
        // as it is.
        const auto picture = [&](const std::string& name) -> const Picture& {
            return *std::ranges::find(pictures(), name, &Picture::name);
        };
        std::vector<Picture> made;
        for (const auto& [name, symbol] : layout().smears())
            made.push_back(smear(picture(symbol), name));
        // The parts keep the order that the layout gives them in, and become one picture under the
        // new name.
        for (const auto& [name, parts] : layout().joined()) {
            std::vector<Picture> layers;
            std::ranges::transform(parts, std::back_inserter(layers), picture);
            made.push_back(join(layers, name));
        }
        _madePictures = std::move(made);
    }
    return *_madePictures;
}

Layout& Pack::layout() const {
    // The functions let the layout ask for what lies outside it, and only when it does: a library
    // makes the other pack read its layout, and a component may go through those of many packs.
    // They capture this pack by its address, which stays the same as the content holds it by a
    // pointer.
    if (!_layout) {
        const LayoutNames names{
            .library =
                [this](const std::string& name) {
                    const Pack* pack = _content.pack(name);
                    return pack ? &pack->layout() : nullptr;
                },
            .component = [this](const std::string& name) { return _content.component(name); },
            .hasText = [this](const std::string& id) { return texts().contains(id) || _content.hasCommonText(id); },
            .hasParticles =
                [this](const std::string& name) {
                    return std::ranges::any_of(sources(".particles"),
                                               [&](const auto& source) { return source.stem() == name; });
                },
            .hasEvent = [this](const std::string& name) { return _content.isDefinedByCode("event", name); },
        };
        _layout = std::make_unique<Layout>(_name, pictures(), sources(".layout"), names);
    }
    return *_layout;
}

const Definitions& Pack::texts() const {
    if (!_texts)
        _texts = textIds(sources(".texts"));
    return *_texts;
}

const Definitions& Pack::sounds() const {
    if (!_sounds)
        _sounds = audioNames(sources(".audio"));
    return *_sounds;
}

std::set<std::string> Pack::soundFiles() const {
    std::set<std::string> names;
    // Collects the names without endings, whatever the format, as the audio tables know sounds by
    // these.
    for (const auto& [kind, sources] : _sources)
        if (kindOf(kind).make == makeSounds)
            for (const auto& source : sources)
                names.insert(source.stem());
    return names;
}

bool Pack::isTiered() const {
    return std::any_of(_sources.begin(), _sources.end(),
                       [](const auto& sources) { return kindOf(sources.first).isTiered; });
}

// The builder calls this for each tier of a pack with images. Kinds that don't depend on the scale
// give the same products each time, and what the pack has read before is used again.
std::vector<Product> Pack::products(double scale) const {
    std::vector<Product> products;
    for (const auto& [kind, sources] : _sources) {
        const auto make = kindOf(kind).make;
        for (Product& product : make(*this, sources, scale)) {
            // Lets the builder take the sounds out of the tiers and into a file of their own.
            product.isSound = make == makeSounds;
            products.push_back(std::move(product));
        }
    }
    // Has to wait for all kinds, since files made from different ones can clash.
    checkNames(*this, products);
    return products;
}

Content::Content(const std::filesystem::path& folder) : _folder(folder) {
    // Of the folders in the content only these two are searched, and either may be missing.
    for (const char* part : {application, downloads}) {
        if (exists(folder / part))
            collect(folder / part);
    }
    std::sort(_looseSources.begin(), _looseSources.end());
    // Needs the loose sources complete and sorted, so it comes after the search.
    _looseTexts = textIds(looseSources(".texts"));
    const std::filesystem::path list = _folder / "code.names";
    // The list may be missing. Each line has a kind and then its names, so "event open close"
    // defines two events; further lines of the same kind add to them.
    for (const Line& line : exists(list) ? readLines(list) : std::vector<Line>()) {
        Words words(line);
        std::set<std::string>& names = _definedByCode[words.next("a kind")];
        while (const auto name = words.nextIfAny())
            names.insert(*name);
    }
}

bool Content::isDefinedByCode(const std::string& kind, const std::string& name) const {
    const auto names = _definedByCode.find(kind);
    return names != _definedByCode.end() && names->second.contains(name);
}

const Pack* Content::pack(const std::string& name) const {
    const auto pack = _packs.find(name);
    return pack == _packs.end() ? nullptr : pack->second.get();
}

const Component* Content::component(const std::string& name) const {
    // Reads the layouts of the packs one after the other until one has the component, and answers
    // null if none does.
    for (const auto& [packName, pack] : _packs) {
        if (const Component* component = pack->layout().component(name))
            return component;
    }
    return nullptr;
}

Sources Content::looseSources(const std::string& kind) const {
    Sources sources;
    std::ranges::copy_if(_looseSources, std::back_inserter(sources),
                         [&](const auto& source) { return source.extension() == kind; });
    return sources;
}

bool Content::hasCommonText(const std::string& id) const {
    const Pack* common = pack(commonTexts);
    // The common pack may be missing; then the loose texts decide alone.
    return (common && common->texts().contains(id)) || _looseTexts.contains(id);
}

std::set<std::string> Content::languages(const std::string& ofDevice) const {
    std::set<std::string> names;
    // The languages come from a loose source by its file name. Without it the answer is empty,
    // which callers have to expect.
    const auto table =
        std::ranges::find_if(_looseSources, [](const auto& source) { return source.filename() == "localizer.xml"; });
    if (table == _looseSources.end())
        return names;
    pugi::xml_document document;
    // The result isn't looked at here: looseProducts checks the same file with checkXml and
    // reports what is wrong in it.
    document.load_file(table->c_str());
    // With no device language given, all count. Several languages can share a code, and then all
    // their names are answered.
    for (const pugi::xpath_node language : document.select_nodes("//language"))
        if (ofDevice.empty() || language.node().attribute("languageCode").value() == ofDevice)
            names.insert(language.node().attribute("name").value());
    return names;
}

const Alphabets& Content::alphabets() const {
    if (!_alphabets) {
        Sources fonts;
        for (const auto& [name, pack] : _packs)
            std::ranges::copy(pack->sources(".fonts"), std::back_inserter(fonts));
        _alphabets = packer::alphabets(fonts);
        // On the devices of a language, a font outside the packs completes all others.
        for (const FontStyle& style : fontStyles(looseSources(".fonts"))) {
            // What follows the first dash in the name of the font is the language of the device:
            // "extra-ja" asks for "ja". Without a dash, find gives npos, one more is 0, and the
            // whole name is taken.
            const std::set<char32_t> letters = charactersOf(style);
            for (const std::string& language : languages(style.name.substr(style.name.find('-') + 1)))
                for (auto [alphabet, end] = _alphabets->equal_range(language); alphabet != end; ++alphabet)
                    alphabet->second.characters.insert(letters.begin(), letters.end());
        }
    }
    return *_alphabets;
}

void Content::collect(const std::filesystem::path& folder) {
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (isOfEditor(entry))
            continue;
        // Files come first, so only a folder can become a pack. The search doesn't go into it, as
        // Pack lists what is inside, and its files never count as loose.
        if (entry.is_regular_file()) {
            _looseSources.push_back(entry.path());
        } else if (entry.path().extension() != ".pak") {
            collect(entry.path());
        } else {
            auto pack = std::make_unique<Pack>(*this, entry.path());
            const std::string name = pack->name();
            // The game knows a pack by its name alone, so two in different folders still clash,
            // also between the application and the downloads.
            if (!_packs.try_emplace(name, std::move(pack)).second)
                throw SourceError({entry.path()}, "there is another pack of this name");
        }
    }
}

/// For a picture that is there before any pack is: as many pixels as the drawing has units.
Product loosePicture(const std::filesystem::path& source) {
    // Read now and drawn later, so a broken drawing is reported during planning. Of several
    // pictures in the source, the first is taken.
    const Picture picture = readPictures(source).at(0);
    const auto draw = [picture] {
        // A fraction of a unit is cut off: a box of 100.5 by 40 gives 100 by 40 pixels.
        const Canvas canvas(int(picture.box.width), int(picture.box.height));
        picture.draw(canvas.context(), 1);
        return canvas.png();
    };
    return file(source.stem().string() + ".png", draw, picture.svg);
}

std::vector<Product> vectorFonts(const std::vector<FontStyle>& styles) {
    std::vector<Product> products;
    // Outlines have no pixels, so a single recipe at a scale of 1 serves all screens.
    for (const FontStyle& style : styles)
        products.push_back(file(style.name + ".otf", [=] { return vectorFont(style); }, style.recipe(1)));
    return products;
}

void checkXml(const std::filesystem::path& source, const std::string& text) {
    pugi::xml_document document;
    if (const pugi::xml_parse_result result = document.load_string(text.c_str()); !result)
        throw SourceError({source, int(1 + std::count(text.begin(), text.begin() + result.offset, '\n'))},
                          result.description());
}

std::vector<Product> looseProducts(const Content& content, const std::filesystem::path& source) {
    // Each product becomes an output of its own beside the others, so one .fonts source can give
    // several files. A kind that only packs know, such as .particles, falls through to the end and
    // is copied.
    if (source.extension() == ".fonts")
        return vectorFonts(fontStyles({source}));
    if (source.extension() == ".texts") {
        checkLetters({source}, content.alphabets());
        return {ready(source.stem().string() + ".xml", textTable({source}))};
    }
    if (source.extension() == ".message")
        return {message(source)};
    if (source.extension() == ".svg")
        return {loosePicture(source)};
    if (source.extension() == ".packages")
        return {ready(source.stem().string() + ".html", noticesPage(source))};
    std::string text = readFile(source);
    // What jsonValues answers isn't used: as with checkXml, the call is there to stop the build at
    // a file that the game couldn't read.
    if (source.extension() == ".json")
        jsonValues(source, text);
    else if (source.extension() == ".xml")
        checkXml(source, text);
    return {ready(source.filename(), std::move(text))};
}

} // namespace packer
