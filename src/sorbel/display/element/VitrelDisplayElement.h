#pragma once

#include "sorbel/display/element/NodeElement.h"

namespace sorbel {

/// The element over a node of the GPU display list.
class VitrelDisplayElement : public Described<VitrelDisplayElement, NodeElement> {
public:
    using Described::Described;

    BlendMode blendMode() const { return ask(&Node::blendMode); }
    /// "normal", "add", "erase", "multiply", "none" or "screen"; any other name is taken as "auto".
    void setBlendMode(std::string_view name) { tell(&Node::setBlendMode, BlendMode::standard(name)); }

    std::shared_ptr<IDisplayElement> getChildElementByName(std::string_view name,
                                                           Search search = Search::descendants) const override;
    std::shared_ptr<IDisplayElement> findChildElement(const Class& contract,
                                                      Search search = Search::descendants) const override;

    /// Hands the node over to the DisplayObjectDisposer.
    void dispose() override;
    Adapter adapter() const override;

protected:
    std::vector<std::shared_ptr<IDisplayElement>> findChildrenElements(const Class& contract,
                                                                       Search search) const override;
};

} // namespace sorbel
