/*
 * Delivers a configuration from the network, with a copy in a shared object to fall back on.
 * loadCacheableConfig() retains the asset once, and whichever signal comes gives the answer and
 * then releases it. A good file replaces the saved copy under its name.
 */
#include "sorbel/assets/CacheableConfig.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "platform/files/SharedObject.h"
#include "platform/files/Xml.h"
#include "sorbel/assets/URLResourceLoader.h"
#include "sorbel/assets/XMLAsset.h"

#include <sstream>

namespace sorbel {
namespace {

using Answer = platform::Callback<void(pugi::xml_node)>;

constexpr const char* savedConfigs = "CachedXmlConfig";
constexpr double timeout = 1000;

void save(const std::string& name, pugi::xml_node root) {
    std::ostringstream text;
    root.print(text);
    SharedObject saved(savedConfigs);
    saved.values[name] = text.str();
    saved.flush();
}

/// Empty when there is no good copy.
pugi::xml_document saved(const std::string& name) {
    try {
        const SharedObject configs(savedConfigs);
        const std::string* text = findIn(configs.values, name);
        return text ? parseXml(*text) : pugi::xml_document();
    } catch (const std::exception& error) {
        logWarn("The saved copy of {} is no good: {}", name, error.what());
        return {};
    }
}

} // namespace

std::shared_ptr<XMLAsset> loadCacheableConfig(const std::string& name, const std::string& url, Answer answer) {
    auto asset = create<XMLAsset>(name);
    asset->setResourceLoader(create<URLResourceLoader>(url, timeout));
    // It doesn't keep itself.
    asset->assetReadySignal.addOnce([=, asset = asset.get()] {
        // Stays empty when xml() throws, and then the saved copy is used.
        pugi::xml_node root;
        try {
            root = asset->xml();
            // root is set by now, so when saving fails the fresh file is still delivered.
            save(name, root);
        } catch (const std::exception& error) {
            logError("{}", error.what());
        }
        if (root)
            answer(root);
        else
            answer(saved(name).document_element());
        // After the answer, since root belongs to the asset's document.
        asset->release();
    });
    asset->loadingFailureSignal.addOnce([=, asset = asset.get()] {
        answer(saved(name).document_element());
        asset->release();
    });
    // Both listeners are in place before this, so that no outcome is missed.
    asset->retain();
    return asset;
}

} // namespace sorbel
