#pragma once

#include "brisnel/slots/action/WinCyclerActionBase.h"
#include "brisnel/slots/machine/MachineModeView.h"
#include "sorbel/core/ClassMap.h"

namespace brisnel {

/// What the player gets to see and hear of a result. The machine's configuration names the actions for each moment of a
/// spin, in categories of results; the view's queue plays them.
class SpinPresentation {
public:
    explicit SpinPresentation(MachineModeView& view) : _view(view) {}
    virtual ~SpinPresentation() = default;

    /// Queues what the last result calls for at a moment: "resolve_1" when the first reel has landed, "resolve" when
    /// all have, "stop" when the player stops them.
    void start(std::string_view trigger);
    /// Shows one win after the other, and then asks to be called again, until the next spin clears the queue.
    void cycleWins();

protected:
    using Category = proto::CategorizedResultActions;

    /// Whether the last result is one of the category.
    virtual bool requirementsMet(const Category& category) const;
    virtual void addActionToQueue(const std::shared_ptr<WinCyclerActionBase>& action);

private:
    const Category* chooseCategory(const std::vector<Category>& categories) const;
    void startActions(const Category& category);
    void enqueueWinAction(const proto::ResultAction& action, int winIndex);

    MachineModeView& _view;
    Shared<MachineModeModel> _model;
    Shared<ClassMap> _classMap;
    /// The model may hold those of the next machine while this screen still fades.
    const std::shared_ptr<const proto::ResultActions> _actions = _model->resultActions;
};

} // namespace brisnel
