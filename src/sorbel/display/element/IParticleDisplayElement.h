#pragma once

#include "sorbel/display/element/IDisplayElement.h"

namespace sorbel {

struct ParticleDescription;

/// An element that emits particles. They move only while somebody ticks the element, as a display state does.
class IParticleDisplayElement : public virtual IDisplayElement {
public:
    /// Emits for as long as its description says.
    virtual void start() = 0;
    /// Emits no more. The particles that there are live on.
    virtual void stop() = 0;

    /// What the particles are like, and those to come will be.
    virtual ParticleDescription particleDescription() const = 0;
    virtual void setParticleDescription(const ParticleDescription& description) = 0;
};

} // namespace sorbel
