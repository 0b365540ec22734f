#pragma once

#include "brisnel/common/events/PlayerEvents.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"

namespace brisnel {

/// A member that belongs to the player who is there. It is as at first again for the next one, and also when the same
/// player is loaded anew:
///
///     PlayersOwn<int> _chosenAge;
///
///     _chosenAge = 30;
///     show(*_chosenAge);
template <class T>
class PlayersOwn {
public:
    PlayersOwn() {
        _bus->on<PlayerReplaced>(bound(_life.get(), [this] { std::exchange(_value, T()); }));
    }
    PlayersOwn(const PlayersOwn&) = delete;
    PlayersOwn& operator=(const PlayersOwn&) = delete;
    PlayersOwn& operator=(T value) {
        _value = std::move(value);
        return *this;
    }

    T& operator*() { return _value; }
    const T& operator*() const { return _value; }
    T* operator->() { return &_value; }
    const T* operator->() const { return &_value; }

private:
    class Life : public Described<Life, Object> {};

    T _value{};
    std::shared_ptr<Life> _life = create<Life>();
    Shared<Bus> _bus;
};

} // namespace brisnel
