/*
 * Measures what the particle systems cost beyond their arithmetic and one draw call. Rain keeps
 * two full systems on a headless stage, and each step advances them, paints them and hands the
 * drawing to the renderer. BareRain does similar sums for as many particles in one loop over plain
 * structs and gives SDL the vertices directly, with Rain's renderer and texture. The two are timed
 * in turn, one step each, and the median of the quotients is the result.
 */
#include "Measure.h"
#include "platform/display/NativeStage.h"
#include "platform/display/Painter.h"
#include "sorbel/display/particle/ParticleSystem.h"

#include <SDL_render.h>

using namespace platform;
using namespace sorbel;

namespace {

// Together 10,000 particles, which makes 40,000 vertices and 60,000 indices in the bare version.
constexpr int numSystems = 2;
constexpr int particlesEach = 5000;
constexpr int count = numSystems * particlesEach;
constexpr double frame = 1 / 60.0;

// Gravity, both accelerations, size, rotation and colour are all in use, so that the systems can't
// get by with less arithmetic than the bare loop does.
ParticleDescription rain() {
    ParticleDescription rain;
    rain.maxParticles = particlesEach;
    rain.lifespan = {2, 0};
    rain.x = {0, 400};
    rain.angle = {1.5, 0.5};
    rain.speed = {100, 50};
    rain.gravityY = 200;
    rain.radialAcceleration = {10, 5};
    rain.tangentialAcceleration = {10, 5};
    rain.startSize = {16, 4};
    rain.endSize = {4, 0};
    rain.endRotation = {3, 1};
    rain.startColor = {Varied{1}, {0.8}, {0.5}, {1}};
    rain.endColor = {Varied{1}, {0.2}, {0}, {0}};
    rain.blendMode = "add";
    return rain;
}

/// Particle systems with as many particles as they can have, of which some end and others begin in every frame.
class Rain {
public:
    // 300 steps of a sixtieth are 5 seconds, well over the lifespan of 2, so the first particles
    // have been replaced before anything is timed.
    Rain() {
        for (const auto& system : all) {
            system->start();
            for (int step = 0; step < 300; ++step)
                system->advance(frame);
        }
    }

    // Both systems go into one drawing, between begin() and the hand-over to the renderer.
    // Presenting is left to finish(), so that it can stay out of the timing.
    void step() {
        painter.begin();
        for (const auto& system : all) {
            system->advance(frame);
            system->draw(painter, {{}, 1, "normal"});
        }
        stage->renderer().draw(painter.drawing());
    }

    /// Has the GPU draw what was handed over, which is not what is measured.
    void finish() { stage->renderer().present(); }

    // The order of the members counts: the clock is replaced before the loop and the systems are
    // made, and the systems go before the stage and the texture do.
    SteppedClock clock;
    Clock::Replacement replacement{clock};
    Loop loop{&clock};
    std::shared_ptr<NativeStage> stage = create<NativeStage>(1136, 640, NativeStage::Visibility::headless);
    // Its side of 16 pixels is where the 8 in BareRain::step() comes from, so change both
    // together.
    std::shared_ptr<Texture> texture = create<Texture>(create<Bitmap>(16, 16, 0xFFFFFF));
    std::vector<std::shared_ptr<ParticleSystem>> all{create<ParticleSystem>(rain(), std::vector{texture}),
                                                     create<ParticleSystem>(rain(), std::vector{texture})};
    Painter painter;
};

/// The same arithmetic, without anything around it.
class BareRain {
public:
    // With 1e9 seconds left no particle ends, so none has to be replaced. Particle 450 starts at
    // 51, 151; the added 1 keeps all of them off the origin. They set out at a speed of 10, each
    // turned by 0.1 radians from the one before. The Rain is only referred to and must outlive
    // this.
    explicit BareRain(Rain& rain) : _rain(rain) {
        for (int index = 0; index < count; ++index) {
            const double turn = index * 0.1;
            _particles[index] = {1e9,
                                 index % 400 + 1.0,
                                 index % 300 + 1.0,
                                 10 * std::cos(turn),
                                 10 * std::sin(turn),
                                 10,
                                 10,
                                 1,
                                 -0.1,
                                 turn,
                                 1,
                                 {1, 1, 1, 1},
                                 {-0.1, -0.1, -0.1, -0.1}};
        }
    }

    void step() {
        Vertex* vertex = _vertices.data();
        for (Particle& particle : _particles) {
            // A particle is moved only for the time it has left. Here that is always the whole
            // frame, but the comparison is part of the work.
            const double passed = std::min(frame, particle.timeLeft);
            particle.timeLeft -= passed;
            // The lower bound keeps the division below from failing at the origin.
            const double distance = std::max(std::sqrt(particle.x * particle.x + particle.y * particle.y), 0.01);
            const double awayX = particle.x / distance;
            const double awayY = particle.y / distance;
            // Away is the direction from the origin, and (-awayY, awayX) is the same turned by a
            // quarter. At 3, 4 it is 0.6, 0.8, so with 10 for both accelerations the change per
            // second is 6 - 8 = -2 across and 200 + 8 + 6 = 214 down. The 200 is the gravity of
            // rain().
            particle.velocityX += passed * (awayX * particle.radial - awayY * particle.tangential);
            particle.velocityY += passed * (200 + awayY * particle.radial + awayX * particle.tangential);
            particle.x += particle.velocityX * passed;
            particle.y += particle.velocityY * passed;
            particle.scale += particle.growth * passed;
            particle.rotation += particle.turn * passed;
            for (int channel = 0; channel < 4; ++channel)
                particle.color[channel] += particle.fade[channel] * passed;

            // Half the texture's side, turned and scaled. Without rotation and at scale 1 the sine
            // is 0 and the cosine 8, so the corners lie at -8, -8, then 8, -8, then -8, 8, then 8,
            // 8.
            const double sine = std::sin(particle.rotation) * particle.scale * 8;
            const double cosine = std::cos(particle.rotation) * particle.scale * 8;
            std::uint32_t color = 0;
            // Colours fade below 0 after 10 seconds, and a negative number must not be cast to an
            // unsigned one, hence the clamp. Adding 0.5 rounds: 0.5 becomes 128. The first channel
            // goes into the lowest byte, which comes first in memory on a little-endian machine,
            // as SDL_Color has red.
            for (int channel = 0; channel < 4; ++channel)
                color |= static_cast<std::uint32_t>(std::clamp(particle.color[channel], 0.0, 1.0) * 255 + 0.5)
                         << 8 * channel;
            const auto put = [&](double x, double y, float u, float v) {
                vertex->x = static_cast<float>(particle.x + x);
                vertex->y = static_cast<float>(particle.y + y);
                vertex->color = color;
                vertex->u = u;
                vertex->v = v;
                ++vertex;
            };
            put(sine - cosine, -sine - cosine, 0, 0);
            put(cosine + sine, sine - cosine, 1, 0);
            put(-cosine - sine, cosine - sine, 0, 1);
            put(cosine - sine, sine + cosine, 1, 1);
        }
        SDL_Renderer* renderer = _rain.stage->renderer().handle();
        // SDL reads positions, colours and texture coordinates straight from the vertices,
        // stepping by the size of one. This needs y right behind x and v right behind u.
        SDL_RenderGeometryRaw(renderer, _rain.texture->root()->handle(_rain.stage->renderer()), &_vertices[0].x,
                              sizeof(Vertex), reinterpret_cast<const SDL_Color*>(&_vertices[0].color), sizeof(Vertex),
                              &_vertices[0].u, sizeof(Vertex), 4 * count, _indices.data(), 6 * count, sizeof(int));
    }

private:
    struct Particle {
        double timeLeft, x, y, velocityX, velocityY, radial, tangential, scale, growth, rotation, turn;
        double color[4], fade[4];
    };

    Rain& _rain;
    std::vector<Particle> _particles = std::vector<Particle>(count);
    std::vector<Vertex> _vertices = std::vector<Vertex>(4 * count);
    // Two triangles for each four vertices, in the order in which step() puts the corners. The
    // second quad gets 4, 5, 6 and 5, 7, 6. They never change, so they are made once.
    std::vector<int> _indices = [] {
        std::vector<int> all;
        for (int quad = 0; quad < count; ++quad)
            for (const int corner : {0, 1, 2, 1, 3, 2})
                all.push_back(4 * quad + corner);
        return all;
    }();
};

double liveParticles() {
    Rain rain;
    BareRain bare(rain);
    // Each pair is measured close together, so that a slow moment of the machine tends to hit both
    // sides, and the median drops the outliers. Both drawings are presented outside the timed
    // parts, so that neither leaves its work to the other.
    return bench::median(41, [&] {
        const double subject = bench::seconds([&] { rain.step(); });
        rain.finish();
        const double baseline = bench::seconds([&] { bare.step(); });
        rain.finish();
        return subject / baseline;
    });
}

const bool areParticlesRegistered = bench::add({"particles_10000", "x", 1.5, liveParticles});

} // namespace
