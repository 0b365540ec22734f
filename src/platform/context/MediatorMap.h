#pragma once

#include "platform/context/Command.h"

#include <unordered_map>

namespace platform {

/// Speaks between one view and the application, for as long as the view is in the view tree. It can ask for the view
/// as for a shared object.
class Mediator : public Described<Mediator, Actor> {
public:
    /// The view has entered the tree.
    virtual void onRegister() {}
    /// The view has left the tree.
    virtual void onRemove() {}
};

/// Which mediator speaks for which class of view.
class MediatorMap : public Described<MediatorMap, Object> {
public:
    explicit MediatorMap(std::shared_ptr<Injector> injector) : _injector(std::move(injector)) {}

    /// A class of views has one mediator. Throws when it has another already.
    template <class V, class M>
    void map() {
        map(classOf<V>(), {&classOf<M>(), [](Injector& injector, Object& view) {
                               injector.mapValue(sharedFrom(static_cast<V*>(&view)));
                           }});
    }

    /// Gives a view the mediator mapped to exactly its class. One that was marked keeps the mediator that it has. What
    /// a mediator throws is reported, here and at its removal, so that it can't keep others from theirs.
    void registerView(Object& view);
    /// Marks the view's mediator for removal, since a view that moves leaves the tree and comes back at once.
    void unregisterView(Object& view);
    /// Removes the mediators that are still marked, the latest first. Runs with the next frame.
    void removeMarked();
    /// Removes the mediator of a view that is gone for good, before it hears of anything else.
    void removeMediatorOf(const Object& view);

private:
    struct Mapping {
        const Class* mediator;
        /// Lets the mediator ask for the view by its class.
        void (*mapView)(Injector&, Object&);
    };
    struct Mediated {
        std::shared_ptr<Object> view;
        std::shared_ptr<Mediator> mediator;
        std::uint64_t order;
        bool isMarked;
    };

    void map(const Class& view, Mapping mapping);
    void mediate(Object& view, const Mapping& mapping);

    std::shared_ptr<Injector> _injector;
    std::unordered_map<const Class*, Mapping> _mediatorClasses;
    std::unordered_map<const Object*, Mediated> _mediated;
    std::uint64_t _registrations = 0;
    bool _hasMarked = false;
};

} // namespace platform
