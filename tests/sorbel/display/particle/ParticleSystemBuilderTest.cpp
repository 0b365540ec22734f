/*
 * Checks how a particle system is put together from a descriptor file and textures that lie in
 * packs. Three packs are loaded before each test, and packName chooses the one that the
 * description claims to come from. The packs differ in the maxParticles of their rain file, or
 * lack that file, so the number in the result tells which file was read.
 */
#include "sorbel/display/particle/ParticleSystemBuilder.h"

#include "sorbel/assets/AssetError.h"
#include "sorbel/assets/AssetFixture.h"
#include "sorbel/display/layout/Library.h"

#include <gmock/gmock.h>

using namespace sorbel;
using testing::HasSubstr;
using testing::ThrowsMessage;

namespace {

constexpr const char* file = "<emitter><maxParticles value='7'/></emitter>";

class ParticleSystemBuilderTest : public AssetFixture {
protected:
    ParticleSystemBuilderTest() {
        writePack("application/demo-all.pak",
                  {{"rain.pex", file}, {"broken.pex", "<emitter>"}, {"drop.png", png(4, 4)}});
        writePack("application/storm-all.pak",
                  {{"rain.pex", "<emitter><maxParticles value='70'/></emitter>"}, {"drop.png", png(4, 4)}});
        writePack("application/other-all.pak", {{"drop.png", png(4, 4)}});
        start();
        for (const char* name : {"demo", "storm", "other"})
            load(name);
    }

    std::shared_ptr<ParticleSystem> build(const std::string& descriptor, const std::string& textures) {
        const auto library =
            readLibrary("<particle name='fx' descriptor='" + descriptor + "'>" + textures + "</particle>");
        // Works on a copy, because the symbol is const and its library has to be set to the chosen
        // pack. The symbol must exist, as the pointer is read unchecked.
        ParticleDisplayElementDescription emitter = *symbol<ParticleDisplayElementDescription>(library, "fx");
        emitter.library = packName;
        return builder->build(emitter);
    }

    std::string packName = "demo";
    std::shared_ptr<ParticleSystemBuilder> builder;
};

} // namespace

TEST_F(ParticleSystemBuilderTest, BuildsFromTheFilesOfThePack) {
    builder = platform::create<ParticleSystemBuilder>(manager);
    const std::string drop = "<texture name='drop'/>";
    // One texture that is not found does no harm as long as another is; with none at all, as in
    // the next check, the build fails.
    EXPECT_EQ(build("rain", "<texture name='missing'/>" + drop)->description().maxParticles, 7);

    EXPECT_THAT([&] { build("rain", ""); }, ThrowsMessage<std::exception>("No Texture found. Cannot create image: fx"));
    // The name drop exists in the pack, but as a picture and not as a descriptor, so it fails in
    // another way than snow, which is in no pack.
    EXPECT_THAT([&] { build("drop", drop); }, ThrowsMessage<std::exception>("You need to import the package : drop"));
    EXPECT_THAT([&] { build("broken", drop); }, ThrowsMessage<std::exception>(HasSubstr("Could not parse XML")));
    EXPECT_THAT([&] { build("snow", drop); }, ThrowsMessage<AssetError>(HasSubstr("Asset snow is not available")));

    packName = "storm";
    EXPECT_EQ(build("rain", drop)->description().maxParticles, 70) << "each pack has its own";
    packName = "other";
    // The pack other has no rain file, while demo and storm both do; the 7 shows that demo's is
    // taken.
    EXPECT_EQ(build("rain", drop)->description().maxParticles, 7) << "what another pack has serves too";
}
