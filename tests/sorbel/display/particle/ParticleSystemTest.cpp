/*
 * Runs the particle simulation in steps of chosen length and checks the number of particles and
 * the vertices they draw. Most tests start from one emitter file without any variance, so that
 * positions and colours can be worked out by hand, and change a single element or field of it. The
 * fixture keeps the textures and the painter; make() starts a system, advance() lets it emit and
 * move, and draw() gives four vertices for each particle.
 */
#include "sorbel/display/particle/ParticleSystem.h"

#include "Allocations.h"
#include "platform/display/Painter.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

using namespace sorbel;
using platform::create;
using platform::Texture;

namespace {

// A hundred particles that live 2 seconds make 50 births a second, one every 0.02 seconds. The
// negative duration lets it emit without end.
constexpr const char* coinFile = R"(<emitter>
    <sourcePositionVariance x="0" y="0"/><duration value="-1"/><gravity x="0" y="-100"/><emitterType value="0"/>
    <maxParticles value="100"/><particleLifeSpan value="2"/><particleLifespanVariance value="0"/>
    <startParticleSize value="32"/><startParticleSizeVariance value="0"/>
    <finishParticleSize value="32"/><FinishParticleSizeVariance value="0"/>
    <angle value="90"/><angleVariance value="0"/>
    <rotationStart value="0"/><rotationStartVariance value="0"/><rotationEnd value="0"/><rotationEndVariance value="0"/>
    <speed value="10"/><speedVariance value="0"/>
    <radialAcceleration value="0"/><radialAccelVariance value="0"/>
    <tangentialAcceleration value="0"/><tangentialAccelVariance value="0"/>
    <maxRadius value="0"/><maxRadiusVariance value="0"/><minRadius value="0"/>
    <rotatePerSecond value="0"/><rotatePerSecondVariance value="0"/>
    <startColor red="1" green="0.5" blue="0" alpha="1"/><startColorVariance red="0" green="0" blue="0" alpha="0"/>
    <finishColor red="1" green="0.5" blue="0" alpha="0"/><finishColorVariance red="0" green="0" blue="0" alpha="0"/>
    <blendFuncSource value="770"/><blendFuncDestination value="1"/>
</emitter>)";

ParticleDescription read(const std::string& file) {
    pugi::xml_document document;
    document.load_string(file.c_str());
    return ParticleDescription(document.document_element());
}

/// The coin file with one element of it written differently.
std::string withElement(const std::string& name, const std::string& attributes) {
    std::string file = coinFile;
    // The space after the name keeps startParticleSize from matching startParticleSizeVariance.
    // The element must be in the coin file: if it is not found, replace() throws
    // std::out_of_range.
    const auto begin = file.find("<" + name + " ");
    return file.replace(begin, file.find('>', begin) - begin + 1, "<" + name + " " + attributes + "/>");
}

class ParticleSystemTest : public testing::Test {
protected:
    ParticleSystemTest() {
        // All three textures are parts of one atlas, which lets them share a batch. In its width
        // of 128 they begin at 0, 32 and 64, which gives u 0, 0.25 and 0.5.
        const auto atlas = create<Texture>(create<platform::Bitmap>(128, 64, 0xFFFFFF));
        for (const double x : {0, 32, 64})
            textures.push_back(create<Texture>(atlas, platform::Rect{x, 0, 32, 16}));
    }
    // One test sets a random source that counts in a local variable of its own, and that source
    // must not be called once the test is over.
    ~ParticleSystemTest() override { platform::Random::seed(1); }

    std::shared_ptr<ParticleSystem> make(const ParticleDescription& description) {
        const auto system = create<ParticleSystem>(description, textures);
        system->start();
        return system;
    }
    // The reference leads into the fixture's painter, so read the vertices before drawing again.
    const std::vector<platform::Vertex>& draw(ParticleSystem& system) {
        painter.begin();
        system.draw(painter, {});
        return painter.drawing().vertices();
    }

    std::vector<std::shared_ptr<Texture>> textures;
    platform::Painter painter;
};

} // namespace

TEST_F(ParticleSystemTest, EmitsAtItsRateTheEarliestFurthest) {
    const auto system = make(read(coinFile));
    system->advance(0.05);
    ASSERT_EQ(system->numParticles(), 3u);
    // Upwards at 10 a second, pulled down by gravity at 100 a second squared.
    const auto& vertices = draw(*system);
    // Births at 0, 0.02 and 0.04 give these ages at 0.05. Each particle has moved in one step,
    // with gravity added to its speed before the move, so the fall is 100 times the age squared
    // and not half of that. The 8 is half the picture's height.
    for (const auto& [index, age] : {std::pair{0, 0.05}, {1, 0.03}, {2, 0.01}})
        EXPECT_NEAR(vertices[4 * index].y, -8 - 10 * age + 100 * age * age, 1e-5) << index;
    // The fourth birth is due at 0.06: at 0.055 there are still three particles, at 0.065 there
    // are four.
    system->advance(0.005);
    EXPECT_EQ(system->numParticles(), 3u);
    system->advance(0.01);
    EXPECT_EQ(system->numParticles(), 4u);
}

TEST_F(ParticleSystemTest, DrawsItsTexturesInTurnAndAllInOneGo) {
    const auto system = make(read(withElement("rotationStart", "value='-90'")));
    system->setPosition(100, 200);
    system->setAlpha(0.5);
    system->advance(0.09);
    const auto& vertices = draw(*system);
    // Births at 0, 0.02, 0.04, 0.06 and 0.08 make five particles of four vertices. The fourth
    // starts again with the first texture.
    ASSERT_EQ(vertices.size(), 20u);
    EXPECT_EQ(painter.drawing().batches().size(), 1u);
    for (const auto& [index, left] : {std::pair{0, 0.0f}, {1, 0.25f}, {2, 0.5f}, {3, 0.0f}, {4, 0.25f}})
        EXPECT_EQ(vertices[4 * index].u, left) << index;

    // The last of them was born now, a quarter turned: the top left corner is at the top right.
    EXPECT_NEAR(vertices[16].x, 108, 0.2);
    // The corner at (-16, -8) from the centre turns to (8, -16), and with the centre at (100, 200)
    // that is (108, 184). The tolerance covers the way flown since birth.
    EXPECT_NEAR(vertices[16].y, 184, 0.2);
    // Alpha falls from 1 to 0 in 2 seconds, so at age 0.01 it is 0.995, and half of that gives 7F.
    // Red and green are multiplied by it, to 7F and 3F.
    EXPECT_EQ(vertices[16].color, 0x7F003F7Fu);
}

/// Its margins were cut off, and count all the same.
TEST_F(ParticleSystemTest, MakesTheWholePictureThatLarge) {
    // The visible 32 units belong to a picture 64 wide. A particle size of 32 halves the whole, so
    // 16 units are seen.
    textures = {create<Texture>(textures[0], std::nullopt, platform::Rect{-16, 0, 64, 16})};
    const auto system = make(read(coinFile));
    system->advance(0.001);
    EXPECT_EQ(draw(*system)[1].x - draw(*system)[0].x, 16);
}

TEST_F(ParticleSystemTest, KeepsItsColoursUnlessTheFileHasThemMultipliedByAlpha) {
    for (const auto& [source, color] : {std::pair{"770", 0x80004080u}, {"1", 0x800080FFu}}) {
        ParticleDescription description = read(withElement("blendFuncSource", fmt::format("value='{}'", source)));
        // With the same alpha at both ends, the colour does not depend on the particle's age.
        description.startColor[3].value = description.endColor[3].value = 0.5;
        const auto system = make(description);
        system->advance(0.001);
        // Red 1 and green 0.5 at alpha 0.5 become 80 and 40 when multiplied, as for 770. For 1
        // they stay FF and 80.
        EXPECT_EQ(draw(*system)[0].color, color) << source;
    }
}

TEST_F(ParticleSystemTest, LetsTheLastOnesLiveOnAndTellsWhenTheyAreGone) {
    int completions = 0;
    const auto system = make(read(withElement("duration", "value='0.5'")));
    system->addEventListener(ParticleSystem::complete, platform::bound(system.get(), [&] { ++completions; }));
    for (int step = 0; step < 24; ++step)
        system->advance(0.1);
    // After 2.4 seconds emission has long ended, but particles born shortly before 0.5 live until
    // almost 2.5. Only when the last is gone may the event come, and then just once.
    EXPECT_FALSE(system->isEmitting());
    EXPECT_GT(system->numParticles(), 0u);
    EXPECT_EQ(completions, 0);
    for (int step = 0; step < 10; ++step)
        system->advance(0.1);
    EXPECT_EQ(system->numParticles(), 0u);
    EXPECT_EQ(completions, 1);
    EXPECT_TRUE(draw(*system).empty());
}

TEST_F(ParticleSystemTest, CirclesAndEndsAtTheInnerRadius) {
    ParticleDescription description = read(withElement("emitterType", "value='1'"));
    description.radius.value = 100;
    description.innerRadius = 40;
    description.angle = {};
    description.rotatePerSecond.value = 3.14159265;
    const auto system = make(description);
    system->advance(0.001);
    // Stops after the first birth, so that a single particle is left to follow.
    system->stop();
    system->advance(0.999);
    // The radius shrinks by 100 in a life of 2 seconds, so after one second it is 50, and half a
    // turn has brought the particle to x 50. Half the picture's width, 16, leads to its left edge.
    EXPECT_NEAR(draw(*system)[0].x, 50 - 16, 0.001);
    // At 1.25 seconds the radius would be 37.5, already below the inner 40. The particle still
    // counts for this step and goes in the next.
    system->advance(0.25);
    EXPECT_EQ(system->numParticles(), 1u) << "it is seen where it ends";
    system->advance(0.001);
    EXPECT_EQ(system->numParticles(), 0u);
}

TEST_F(ParticleSystemTest, DrawsChanceInItsOrder) {
    int draws = 0;
    // A constant 0.75 stands for half the variance upwards, as the range from 0 to 1 is spread
    // over -1 to 1: a variance of 8 moves x by 4.
    platform::Random::setSource([&] { return ++draws, 0.75; });
    ParticleDescription description = read(coinFile);
    description.x.variance = 8;
    description.startColor[3].variance = 0.5;
    const auto system = make(description);
    system->advance(0.001);
    // Only two variances are not zero, so chance is drawn for the others as well.
    EXPECT_EQ(draws, 15);
    EXPECT_NEAR(draw(*system)[0].x, 4 - 16, 0.001);

    // The lifespan becomes 2 - 5, below zero. Births at 0 and 0.02 then take one draw each, so the
    // lifespan must be drawn first and the rest skipped.
    description.lifespan.variance = -10;
    draws = 0;
    make(description)->advance(0.03);
    EXPECT_EQ(draws, 2) << "dead at birth, each in its own time";
}

TEST_F(ParticleSystemTest, SurvivesWhatFilesCanSay) {
    struct Case {
        std::string file;
        std::size_t particles;
    };
    // A missing value is not the same as a zero: without a lifespan nothing is born, while a
    // lifespan of 0 still fills all hundred places. Negative counts give none, and huge ones stop
    // at 8192.
    for (const auto& [file, particles] :
         {Case{withElement("maxParticles", "value='-5'"), 0}, Case{withElement("maxParticles", "other='1'"), 0},
          Case{withElement("maxParticles", "value='1000000000'"), 8192},
          Case{withElement("particleLifeSpan", "other='1'"), 0},
          Case{withElement("particleLifeSpan", "value='0'"), 100}, Case{withElement("startColor", "red='none'"), 100},
          Case{"<emitter/>", 0}}) {
        const auto system = make(read(file));
        system->advance(1);
        system->advance(1);
        EXPECT_EQ(system->numParticles(), particles) << file;
        EXPECT_EQ(draw(*system).size(), 4 * particles) << file;
    }
    EXPECT_THAT([] { read(withElement("blendFuncSource", "value='5'")); },
                testing::ThrowsMessage<std::exception>("unsupported blending function: 5"));
    EXPECT_THAT([] { create<ParticleSystem>(ParticleDescription(), std::vector<std::shared_ptr<Texture>>()); },
                testing::ThrowsMessage<std::exception>("texture must not be null/empty"));
}

TEST_F(ParticleSystemTest, AllocatesNothingInAStep) {
    const auto system = make(read(coinFile));
    const auto step = [&] {
        system->advance(0.016);
        draw(*system);
    };
    // These 300 steps cover 4.8 seconds, more than two lifespans, so the buffers have reached
    // their full size before counting starts.
    for (int count = 0; count < 300; ++count)
        step();
    const int before = allocations;
    for (int count = 0; count < 300; ++count)
        step();
    EXPECT_EQ(allocations, before);
}
