#pragma once

#include "platform/context/Context.h"
#include "platform/display/DisplayList.h"
#include "sorbel/display/view/View.h"

namespace sorbel {

/// The base of the game's context. It shares what the framework offers, and starts it up; a game adds its own to each
/// step.
///
/// Mediators follow the view tree: a view has its mediator from when it comes into the tree until it leaves.
class VitrelGameContext : public Described<VitrelGameContext, Context> {
public:
    explicit VitrelGameContext(std::shared_ptr<DisplayList> displayList) : _displayList(std::move(displayList)) {}

    View& rootView() const;

protected:
    void mapInjections() override;
    void startup() override;

    /// The steps of the start, in their order.
    virtual void injectSingletons();
    virtual void mapEvents();
    virtual void executeCommands();

private:
    void followViews();
    void initDisplayTree();
    void showStats();
    void onViewAdded(IDataEvent& event);
    void onViewRemoved(IDataEvent& event);

    std::shared_ptr<DisplayList> _displayList;
};

} // namespace sorbel
