#pragma once

#include "platform/display/Node.h"
#include "platform/display/Texture.h"
#include "sorbel/display/particle/ParticleDescription.h"

#include <optional>
#include <vector>

namespace sorbel {

/// A node that emits small pictures, which fly about and fade. All of them are drawn in one go. It moves only when it
/// is told how much time has passed, and takes up no room in a layout.
///
/// It raises `complete` when its last particle is gone and no more will come.
class ParticleSystem : public Described<ParticleSystem, Node> {
public:
    static constexpr const char* complete = "complete";

    /// Particles show the textures in turn. All of them must be regions of one. Throws when there are none.
    ParticleSystem(ParticleDescription description, std::vector<std::shared_ptr<Texture>> textures);

    const ParticleDescription& description() const { return _description; }
    /// Goes for the particles to come; those that there are keep what they were born with.
    void setDescription(const ParticleDescription& description);

    /// Emits for as long as the description says, from now on.
    void start();
    /// Lets the particles that there are live on.
    void stop() { _emissionTime = 0; }
    bool isEmitting() const;
    std::size_t numParticles() const { return _particles.size(); }

    void advance(double seconds);

    void dispose() override;

protected:
    void render(Painter& painter, const DrawState& state) override;

private:
    /// Red, green, blue and alpha.
    using Color = std::array<double, 4>;

    /// A value, and how much it changes in a second.
    struct Particle {
        double timeLeft;
        double x, y;
        double velocityX, velocityY;
        double radialAcceleration, tangentialAcceleration;
        double angle, spin;
        double radius, approach;
        double scale, growth;
        double rotation, turn;
        Color color, fade;
        const Texture* texture;
    };

    /// The seconds from one particle to the next. No usable number when none are to come.
    double interval() const { return _description.lifespan.value / _description.maxParticles; }
    /// None when its life would be over at once.
    std::optional<Particle> makeParticle();
    void advance(Particle& particle, double seconds) const;
    void emit(double seconds);

    ParticleDescription _description;
    std::vector<std::shared_ptr<Texture>> _textures;
    std::size_t _nextTexture = 0;
    /// Those alive, in no order.
    std::vector<Particle> _particles;
    double _emissionTime = 0;
    /// The time that has passed since the next particle was due; below 0 until it is.
    double _overdue = 0;
};

} // namespace sorbel
