/*
 * Parses the text of an asset into a document. A parse error doesn't fail the load: it is logged,
 * and xml() throws later.
 */
#include "sorbel/assets/XMLAsset.h"

#include "platform/core/Log.h"
#include "platform/files/Xml.h"
#include "platform/runtime/Error.h"

namespace sorbel {

std::function<void()> XMLAsset::read(std::string bytes) {
    try {
        // Shared because std::function has to be copyable and an xml_document isn't.
        return [this, document = std::make_shared<const pugi::xml_document>(parseXml(bytes))] { _document = document; };
    } catch (const Error& error) {
        // Only those who need the document fail without it.
        return [this, fault = std::string(error.what())] { logWarn("{}: {}", name(), fault); };
    }
}

pugi::xml_node XMLAsset::xml() const {
    if (!_document)
        throw Error("Could not parse XML for " + name());
    return _document->document_element();
}

} // namespace sorbel
