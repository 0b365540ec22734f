/*
 * Sorts a pack's assets by their names alone into a new list, and leaves the given one as it was.
 */
#include "sorbel/assets/LanguageFilter.h"

#include "sorbel/core/TextLocalizer.h"

namespace sorbel {
namespace {

// An empty language has to match nothing: the search would be for a bare dash, which every name
// with a language has.
bool isFor(const Asset& asset, const std::string& language) {
    return !language.empty() && asset.name().find("-" + language) != std::string::npos;
}

} // namespace

std::vector<std::shared_ptr<Asset>> selectForLanguage(const std::vector<std::shared_ptr<Asset>>& assets,
                                                      std::string_view packName) {
    // Without a localizer both languages are empty, so all names with a dash are dropped.
    const TextLocalizer* localizer = TextLocalizer::current();
    const std::string current = localizer ? localizer->currentLanguage() : "";
    const std::string fallback = localizer ? localizer->fallbackLanguage() : "";
    std::vector<std::shared_ptr<Asset>> selected;
    std::vector<std::shared_ptr<Asset>> inCurrent;
    std::vector<std::shared_ptr<Asset>> inFallback;
    for (const auto& asset : assets) {
        if (isFor(*asset, current))
            inCurrent.push_back(asset);
        else if (isFor(*asset, fallback))
            inFallback.push_back(asset);
        else if (asset->name().find('-') == std::string::npos)
            selected.push_back(asset);
    }
    // Names without a dash come first, then the current language, then the fallback. If both
    // languages are the same, all of theirs are in inCurrent.
    selected.insert(selected.end(), inCurrent.begin(), inCurrent.end());
    if (inCurrent.empty() || packName == "localization")
        selected.insert(selected.end(), inFallback.begin(), inFallback.end());
    return selected;
}

} // namespace sorbel
