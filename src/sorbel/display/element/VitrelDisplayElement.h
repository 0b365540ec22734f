#pragma once

#include "sorbel/display/element/NodeElement.h"

namespace sorbel {

/// The element over a node of the GPU display list.
class VitrelDisplayElement : public platform::Described<VitrelDisplayElement, NodeElement> {
public:
    using Described::Described;

    platform::BlendMode blendMode() const { return ask(&platform::Node::blendMode); }
    /// "normal", "add", "erase", "multiply", "none" or "screen"; any other name is taken as "auto".
    void setBlendMode(std::string_view name) {
        tell(&platform::Node::setBlendMode, platform::BlendMode::standard(name));
    }

    std::shared_ptr<IDisplayElement> getChildElementByName(std::string_view name,
                                                           Search search = Search::descendants) const override;
    std::shared_ptr<IDisplayElement> findChildElement(const platform::Class& contract,
                                                      Search search = Search::descendants) const override;

    /// Hands the node over to the DisplayObjectDisposer.
    void dispose() override;
    Adapter adapter() const override;

protected:
    std::vector<std::shared_ptr<IDisplayElement>> findChildrenElements(const platform::Class& contract,
                                                                       Search search) const override;
};

} // namespace sorbel
