#pragma once

#include "sorbel/assets/Asset.h"

#include <pugixml.hpp>

namespace sorbel {

class XMLAsset : public Described<XMLAsset, Asset> {
public:
    using Described::Described;

    /// The root element, there while the asset is ready. Throws when the text is no XML document.
    pugi::xml_node xml() const;

protected:
    std::function<void()> read(std::string bytes) override;
    void clear() override { _document.reset(); }

private:
    std::shared_ptr<const pugi::xml_document> _document;
};

} // namespace sorbel
