/*
 * Moves, emits and draws the particles of one emitter. Nothing is emitted until start sets the
 * emission time; after that each call of advance moves the living particles, drops those whose
 * time was used up, lets emit add new ones and raises the event at the end. Particles carry their
 * changes per second, worked out at birth, so a step only adds. Drawing reads the same list and
 * writes four corners for each particle.
 */
#include "sorbel/display/particle/ParticleSystem.h"

#include "platform/display/Painter.h"
#include "platform/runtime/Error.h"

#include <cmath>
#include <limits>

namespace sorbel {
namespace {

constexpr int mostParticles = 8192;
constexpr double smallestSize = 0.1;

/// From 0 to 1, whatever the number.
double share(double value) {
    // Not-a-number fails the comparison and counts as 0, so the cast to an integer in render gets
    // a usable number.
    return value > 0 ? std::min(value, 1.0) : 0;
}

} // namespace

ParticleSystem::ParticleSystem(ParticleDescription description, std::vector<std::shared_ptr<Texture>> textures)
    : _description(description), _textures(std::move(textures)) {
    // The parameter has been moved from by now, so the member is checked. Both makeParticle and
    // render count on a first texture.
    if (_textures.empty())
        throw Error("texture must not be null/empty", 0, "ArgumentError");
    _particles.reserve(std::clamp(description.maxParticles, 0, mostParticles));
}

void ParticleSystem::setDescription(const ParticleDescription& description) {
    // Gravity, inner radius, kind of movement and blending are read from here at every step, so a
    // change of these reaches living particles as well.
    _description = description;
    _description.maxParticles = std::min(description.maxParticles, mostParticles);
    _description.lifespan.value = std::max(description.lifespan.value, ParticleDescription::shortestLife);
}

void ParticleSystem::start() {
    // Taking seconds from infinity leaves infinity, so such an emitter runs until stop sets the
    // time to 0.
    _emissionTime = _description.duration > 0 ? _description.duration : std::numeric_limits<double>::infinity();
}

bool ParticleSystem::isEmitting() const {
    // With no particles allowed the interval is infinite, with a negative number of them it is
    // below 0, and a missing life span makes it not-a-number. All three end here, before emit
    // divides by it.
    return _emissionTime > 0 && interval() > 0 && std::isfinite(interval());
}

void ParticleSystem::advance(double seconds) {
    const bool hadParticles = !_particles.empty();
    for (std::size_t index = 0; index < _particles.size();) {
        if (_particles[index].timeLeft > 0) {
            advance(_particles[index++], seconds);
        } else {
            // The last particle fills the gap, and the index stays so that this one gets its turn
            // as well.
            _particles[index] = _particles.back();
            _particles.pop_back();
        }
    }
    // Asked before emit uses up emission time. As it needs particles at the start of the step, the
    // event comes once, not at each later call.
    const bool isComplete = hadParticles && _particles.empty() && !isEmitting();
    if (isEmitting())
        emit(seconds);
    if (hadParticles || !_particles.empty())
        changed();
    if (isComplete)
        dispatchEvent(Event(complete));
}

// Pays off the passed time in intervals. With a life span of 2 and 100 particles the interval is
// 0.02: a step of 0.05 from 0 bears three, aged 0.05, 0.03 and 0.01, and leaves -0.01 until the
// next.
void ParticleSystem::emit(double seconds) {
    _overdue += seconds;
    _emissionTime -= seconds;
    const auto room = static_cast<std::size_t>(std::min(_description.maxParticles, mostParticles));
    // The count of births bounds the loop even when makeParticle returns none and the list doesn't
    // grow.
    for (int born = 0; born < mostParticles && _overdue > 0 && _particles.size() < room; ++born) {
        if (auto particle = makeParticle()) {
            advance(*particle, _overdue);
            _particles.push_back(*particle);
        }
        _overdue -= interval();
    }
    // What there is no room for is not made up for later.
    if (_overdue > 0)
        _overdue -= std::ceil(_overdue / interval()) * interval();
}

std::optional<ParticleSystem::Particle> ParticleSystem::makeParticle() {
    const ParticleDescription& like = _description;
    Particle particle{};
    const double life = particle.timeLeft = like.lifespan.draw();
    // A life span of 1 with a variance of 2 can draw -0.5. The divisions below need a life above
    // 0.
    if (!(life > 0))
        return {};
    particle.x = like.x.draw();
    particle.y = like.y.draw();
    const double direction = like.angle.draw();
    const double speed = like.speed.draw();
    particle.velocityX = speed * std::cos(direction);
    particle.velocityY = speed * std::sin(direction);
    particle.radius = like.radius.draw();
    // Taken from the middle radius, not the drawn one. With 100 and a life of 2 it is 50 a second,
    // so a particle that began at 120 is still 20 away when its life ends.
    particle.approach = like.radius.value / life;
    particle.angle = like.angle.draw();
    particle.spin = like.rotatePerSecond.draw();
    particle.radialAcceleration = like.radialAcceleration.draw();
    particle.tangentialAcceleration = like.tangentialAcceleration.draw();

    const Texture& texture = *_textures[_nextTexture++ % _textures.size()];
    // The size goes by the longer side of the frame, if there is one. A start size of 32 on a side
    // of 64 gives a scale of 0.5.
    const Rect whole = texture.frame().value_or(Rect{0, 0, texture.width(), texture.height()});
    const double side = std::max(whole.width, whole.height);
    const double startSize = std::max(like.startSize.draw(), smallestSize);
    const double endSize = std::max(like.endSize.draw(), smallestSize);
    particle.texture = &texture;
    particle.scale = startSize / side;
    particle.growth = (endSize - startSize) / life / side;

    // A channel that doesn't vary takes no chance.
    const auto draw = [](const Varied& channel) { return channel.variance == 0 ? channel.value : channel.draw(); };
    std::transform(like.startColor.begin(), like.startColor.end(), particle.color.begin(), draw);
    std::transform(like.endColor.begin(), like.endColor.end(), particle.fade.begin(), draw);
    // Until here fade held the end colour; now it becomes the change per second.
    for (std::size_t channel = 0; channel < particle.color.size(); ++channel)
        particle.fade[channel] = (particle.fade[channel] - particle.color[channel]) / life;
    particle.rotation = like.startRotation.draw();
    particle.turn = (like.endRotation.draw() - particle.rotation) / life;
    return particle;
}

void ParticleSystem::advance(Particle& particle, double seconds) const {
    // The last step is cut to the time left, which then is exactly 0; the next call for the whole
    // system removes the particle.
    const double passed = std::min(seconds, particle.timeLeft);
    particle.timeLeft -= passed;
    if (_description.isRadial) {
        particle.angle += particle.spin * passed;
        particle.radius -= particle.approach * passed;
        particle.x = -std::cos(particle.angle) * particle.radius;
        particle.y = -std::sin(particle.angle) * particle.radius;
        if (particle.radius < _description.innerRadius)
            particle.timeLeft = 0;
    } else {
        // Keeps a particle right on the emitter from dividing by 0; it then has no direction away
        // and gets no radial or tangential push.
        constexpr double shortestDistance = 0.01;
        const double distance =
            std::max(std::sqrt(particle.x * particle.x + particle.y * particle.y), shortestDistance);
        const double awayX = particle.x / distance;
        const double awayY = particle.y / distance;
        particle.velocityX += passed * (_description.gravityX + awayX * particle.radialAcceleration -
                                        awayY * particle.tangentialAcceleration);
        particle.velocityY += passed * (_description.gravityY + awayY * particle.radialAcceleration +
                                        awayX * particle.tangentialAcceleration);
        particle.x += particle.velocityX * passed;
        particle.y += particle.velocityY * passed;
    }
    particle.scale += particle.growth * passed;
    particle.rotation += particle.turn * passed;
    for (std::size_t channel = 0; channel < particle.color.size(); ++channel)
        particle.color[channel] += particle.fade[channel] * passed;
}

void ParticleSystem::dispose() {
    _particles.clear();
    stop();
    Described::dispose();
}

void ParticleSystem::render(Painter& painter, const DrawState& state) {
    if (_particles.empty())
        return;
    // One batch has one texture, hence the common root. The loop must fill exactly four vertices
    // for each quad asked for here.
    Vertex* vertex = painter.addQuads(_textures[0]->root(), _description.blendMode, _particles.size());
    const Matrix& matrix = state.matrix;
    for (const Particle& particle : _particles) {
        const Texture& texture = *particle.texture;
        const Rect& part = texture.part();
        // From the middle to the right side and to the lower one, in pixels.
        const double sine = std::sin(particle.rotation) * particle.scale / 2;
        const double cosine = std::cos(particle.rotation) * particle.scale / 2;
        // Half the width, turned and then put through the matrix: 64 pixels at scale 0.5,
        // unturned, give 16 to either side of the middle.
        const double acrossX = (matrix.a * cosine + matrix.c * sine) * texture.width();
        const double acrossY = (matrix.b * cosine + matrix.d * sine) * texture.width();
        const double downX = (matrix.c * cosine - matrix.a * sine) * texture.height();
        const double downY = (matrix.d * cosine - matrix.b * sine) * texture.height();
        const Point middle = matrix * Point{particle.x, particle.y};

        const auto& [red, green, blue, opacity] = particle.color;
        const double seen = state.alpha * 255;
        const double alpha = share(opacity) * seen;
        const auto byte = [](double channel, double full) {
            return static_cast<std::uint32_t>(share(channel) * full + 0.5);
        };
        // At half opacity and full node alpha, a full red is written as 128 when colours fade and
        // as 255 when they don't.
        const double light = _description.isColorFading ? alpha : seen;
        const std::uint32_t color =
            byte(red, light) | byte(green, light) << 8 | byte(blue, light) << 16 | byte(1, alpha) << 24;
        const auto put = [&](double x, double y, double u, double v) {
            vertex->x = static_cast<float>(middle.x + x);
            vertex->y = static_cast<float>(middle.y + y);
            vertex->color = color;
            vertex->u = static_cast<float>(u);
            vertex->v = static_cast<float>(v);
            ++vertex;
        };
        // Upper left, upper right, lower left, lower right; the texture corners must keep the same
        // order.
        put(-acrossX - downX, -acrossY - downY, part.x, part.y);
        put(acrossX - downX, acrossY - downY, part.right(), part.y);
        put(downX - acrossX, downY - acrossY, part.x, part.bottom());
        put(acrossX + downX, acrossY + downY, part.right(), part.bottom());
    }
}

} // namespace sorbel
