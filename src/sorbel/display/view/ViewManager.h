/*
 * Holds the root view of a layer and passes disposal on to it, so the manager counts as disposed
 * exactly when that root view does.
 */
#pragma once

#include "sorbel/display/view/ContainerView.h"

namespace sorbel {

/// Looks after the views on one layer.
class ViewManager : public Described<ViewManager, Object, IDisposable> {
public:
    explicit ViewManager(std::shared_ptr<LayerView> rootView) : _rootView(std::move(rootView)) {}

    const std::shared_ptr<LayerView>& rootView() const { return _rootView; }

    void dispose() override { _rootView->dispose(); }
    bool isDisposed() const override { return _rootView->isDisposed(); }

private:
    std::shared_ptr<LayerView> _rootView;
};

} // namespace sorbel
