/*
 * Checks how the repository reads libraries from the assets and finds the symbols that containers
 * refer to. Tests put small XML libraries into a fake asset manager, register them or let a lookup
 * load them, and compare descriptions and log lines.
 */
#include "sorbel/display/layout/DisplayDescriptionRepository.h"

#include "sorbel/LogRecorder.h"
#include "sorbel/assets/FakeAssets.h"

#include <gmock/gmock.h>

using namespace sorbel;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class DisplayDescriptionRepositoryTest : public testing::Test {
protected:
    void addLibrary(const std::string& name, const std::string& symbols) {
        assets->add(name)->addXml(name, "<library name='" + name + "'>" + symbols + "</library>");
    }
    // Gives the first child of the symbol panel. The library must be loaded already and its panel
    // must be a container with a child.
    const DisplayElementChildDescription& childOf(const std::string& library) {
        return *std::dynamic_pointer_cast<const DisplayElementContainerDescription>(
                    repository->getLibrary(library)->element("panel"))
                    ->children.at(0);
    }

    std::shared_ptr<fake::AssetManager> assets = std::make_shared<fake::AssetManager>();
    std::shared_ptr<DisplayDescriptionRepository> repository = platform::create<DisplayDescriptionRepository>(assets);
};

} // namespace

TEST_F(DisplayDescriptionRepositoryTest, ReadsALibraryOnce) {
    addLibrary("demo", "<container name='panel'/>");
    EXPECT_EQ(repository->getLibrary("demo"), nullptr);
    repository->registerLibrary("demo");
    const auto panel = repository->getLibrary("demo")->element("panel");
    repository->registerLibrary("demo");
    // The same pointer means that the second registration kept the library and didn't read it
    // again.
    EXPECT_EQ(repository->getLibrary("demo")->element("panel"), panel);
    // Registering a library that the assets don't have throws, while a lookup through symbolOf
    // logs and gives null.
    EXPECT_THROW(repository->registerLibrary("other"), std::exception);
}

TEST_F(DisplayDescriptionRepositoryTest, FindsWhatAContainerPlaces) {
    addLibrary("demo",
               "<container name='panel'><children><child library='ui' reference='button'/></children></container>");
    repository->registerLibrary("demo");
    LogRecorder log;
    EXPECT_EQ(repository->symbolOf(childOf("demo")), nullptr);
    addLibrary("ui", "<container name='panel'><children><child reference='lost'/></children></container>"
                     "<container name='button'/>");
    // Nobody registered ui: the lookup loads it. The failure before wasn't remembered, so a
    // library that arrives later is found. This has to come before childOf("ui"), which needs the
    // library loaded.
    EXPECT_EQ(repository->symbolOf(childOf("demo"))->name, "button");
    // This child names no library, so the reference is looked up in ui, where the child itself
    // stands.
    EXPECT_EQ(repository->symbolOf(childOf("ui")), nullptr);
    EXPECT_THAT(log.lines, ElementsAre(HasSubstr("Could not find a library with name ui"),
                                       "Could not find a description for reference lost in library ui"));
}
