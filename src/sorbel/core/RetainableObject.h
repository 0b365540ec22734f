#pragma once

#include "platform/core/Class.h"

#include <cstdint>

namespace sorbel {

/// Something that is loaded for as long as anyone holds it.
class IRetainable {
public:
    virtual ~IRetainable() = default;
    virtual void retain() = 0;
    virtual void release() = 0;
    virtual std::uint32_t retainCount() const = 0;
};

/// Counts its holders. Derived classes override retain() and release() to act on the count.
class RetainableObject : public Described<RetainableObject, Object, IRetainable> {
public:
    void retain() override { ++_retainCount; }
    /// Does nothing when there is no holder.
    void release() override {
        if (_retainCount > 0)
            --_retainCount;
    }
    std::uint32_t retainCount() const override { return _retainCount; }

private:
    std::uint32_t _retainCount = 0;
};

} // namespace sorbel
