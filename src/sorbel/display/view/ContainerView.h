#pragma once

#include "sorbel/display/view/View.h"

namespace sorbel {

/// A view that makes its own element, an empty container, unless it has been given one before it is initialised.
class ContainerView : public Described<ContainerView, View> {
public:
    explicit ContainerView(std::string name = {}) : Described(nullptr, std::move(name)) { makeContainer(); }
};

/// A container whose children hear of every resize.
class LayerView : public Described<LayerView, ContainerView> {
public:
    explicit LayerView(std::string name = {}) : Described(std::move(name)) { passEveryResize(); }
};

/// The layer on which the application's other layers lie.
class MainRootView : public Described<MainRootView, LayerView> {
public:
    using Described::Described;
};

} // namespace sorbel
