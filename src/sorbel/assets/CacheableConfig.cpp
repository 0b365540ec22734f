#include "sorbel/assets/CacheableConfig.h"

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
    platform::SharedObject saved(savedConfigs);
    saved.values[name] = text.str();
    saved.flush();
}

void answerWithSaved(const std::string& name, const Answer& answer) {
    pugi::xml_document document;
    const platform::SharedObject saved(savedConfigs);
    if (const auto text = saved.values.find(name); text != saved.values.end())
        document = platform::parseXml(text->second);
    answer(document.document_element());
}

} // namespace

void loadCacheableConfig(const std::string& name, const std::string& url, Answer answer) {
    const auto asset = platform::create<XMLAsset>(name);
    asset->setResourceLoader(platform::create<URLResourceLoader>(url, timeout));
    asset->assetReadySignal.addOnce([=] {
        pugi::xml_node root;
        try {
            root = asset->xml();
            save(name, root);
        } catch (const std::exception& error) {
            platform::logError("{}", error.what());
        }
        if (root)
            answer(root);
        else
            answerWithSaved(name, answer);
        asset->release();
    });
    asset->loadingFailureSignal.addOnce([=] {
        answerWithSaved(name, answer);
        asset->release();
    });
    asset->retain();
}

} // namespace sorbel
