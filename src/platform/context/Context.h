#pragma once

#include "platform/context/CommandMap.h"
#include "platform/context/MediatorMap.h"

namespace platform {

/// The application's injector, bus, command map and mediator map, and what starts it. Made with create<T>(…), which
/// runs mapInjections() and then startup().
class Context : public Described<Context, Object> {
public:
    ~Context() override;

    const std::shared_ptr<Injector>& injector() const { return _injector; }
    const std::shared_ptr<Bus>& bus() const { return _bus; }
    const std::shared_ptr<CommandMap>& commandMap() const { return _commandMap; }
    const std::shared_ptr<MediatorMap>& mediatorMap() const { return _mediatorMap; }

protected:
    void onCreated() override;
    /// Maps what everything else asks for. Overrides call their base's first.
    virtual void mapInjections();
    virtual void startup() {}

private:
    std::shared_ptr<Injector> _injector = create<Injector>();
    std::shared_ptr<Bus> _bus = create<Bus>();
    std::shared_ptr<CommandMap> _commandMap = create<CommandMap>(_injector, _bus);
    std::shared_ptr<MediatorMap> _mediatorMap = create<MediatorMap>(_injector);
};

} // namespace platform
