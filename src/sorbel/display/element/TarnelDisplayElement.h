#pragma once

#include "sorbel/display/element/NodeElement.h"

namespace sorbel {

/// The element over a node of the classic display list, which is the window's own stage. Its searches begin with the
/// element itself, and go into each child before they look at the next.
class TarnelDisplayElement : public Described<TarnelDisplayElement, NodeElement> {
public:
    using Described::Described;

    std::shared_ptr<IDisplayElement> getChildElementByName(std::string_view name,
                                                           Search search = Search::descendants) const override;
    std::shared_ptr<IDisplayElement> findChildElement(const Class& contract,
                                                      Search search = Search::descendants) const override;
    Adapter adapter() const override;

protected:
    /// Looks below those that it has found, too, however deep they are.
    std::vector<std::shared_ptr<IDisplayElement>> findChildrenElements(const Class& contract, Search) const override;
};

} // namespace sorbel
