#pragma once

#include "platform/sound/Sound.h"

#include <pugixml.hpp>

#include <memory>
#include <string>

namespace sorbel {

/// One loadable thing, mostly a file of an asset pack.
class IAsset {
public:
    virtual ~IAsset() = default;
    /// The file's name without its extension.
    virtual const std::string& name() const = 0;
};

class ISoundAsset : public virtual IAsset {
public:
    /// None before the asset has loaded and after its release.
    virtual std::shared_ptr<const platform::Sound> sound() const = 0;
};

class IXMLAsset : public virtual IAsset {
public:
    /// The root element. Throws when the text is no XML document.
    virtual pugi::xml_node xml() = 0;
};

} // namespace sorbel
