#include "brisnel/DrivenGame.h"
#include "brisnel/Program.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "platform/TemporaryStorage.h"
#include "platform/files/Xml.h"
#include "sorbel/assets/ZipFile.h"
#include "sorbel/game/MainVitrelSprite.h"

#include <gmock/gmock.h>

#include <fstream>

using namespace brisnel;
using platform::files::Path;
using testing::IsEmpty;

namespace {

template <class Visit>
void forEachFile(const Path& folder, std::string_view extension, Visit visit) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
        if (file.path().extension() == extension)
            visit(file.path());
}

/// What the buttons in the layouts of a pack send, by what the layouts themselves say.
std::set<std::string> clickEventsIn(const Path& pack) {
    std::set<std::string> events;
    std::ifstream archive(pack, std::ios::binary);
    for (const sorbel::ZipEntry& entry : sorbel::listZip(archive))
        if (entry.name.ends_with(".xml")) {
            const auto layout = platform::parseXml(sorbel::readZip(archive, entry));
            for (const auto& found : layout.select_nodes("//param[@name='btnClickEvent']"))
                events.insert(found.node().attribute("value").value());
        }
    events.erase("");
    return events;
}

/// The names of the set-up commands that a source declares.
std::vector<std::string> setupCommandsIn(const std::string& source) {
    constexpr std::string_view start = "Described<", base = ", sorbel::FeatureSetupCommand>";
    std::vector<std::string> names;
    for (std::size_t end = source.find(base); end != std::string::npos; end = source.find(base, end + 1)) {
        const std::size_t name = source.rfind(start, end) + start.size();
        names.push_back(source.substr(name, end - name));
    }
    return names;
}

} // namespace

TEST(SetupTest, HearsWhatButtonsOfLayoutsSend) {
    const TemporaryStorage storage;
    const Program program(drivenGame(0));
    const platform::Shared<sorbel::MainVitrelSprite> main;
    const auto isHeard = [&](const std::string& event) {
        return main->rootView()->hasBoundEvent(event) && program.bus()->hasEventListener(event);
    };
    EXPECT_TRUE(isHeard(ShowWebPage::TYPE));
    EXPECT_FALSE(isHeard("OptionsEvents_misspelt"));
    forEachFile(PACKED_CONTENT, ".pak", [&](const Path& pack) {
        for (const std::string& event : clickEventsIn(pack))
            EXPECT_TRUE(isHeard(event)) << "A button in " << pack << " sends " << event;
    });
}

TEST(SetupTest, RunsAllSetupCommands) {
    std::set<std::string> idle;
    std::string code;
    const Path sources = Path(SCRIPTS) / "../../../src/brisnel";
    forEachFile(sources, ".h", [&](const Path& header) {
        for (const std::string& name : setupCommandsIn(platform::files::read(header)))
            idle.insert(name);
    });
    EXPECT_GT(idle.size(), 20u);
    forEachFile(sources, ".cpp", [&](const Path& source) { code += platform::files::read(source); });
    std::erase_if(idle,
                  [&](const std::string& name) { return code.find("execute<" + name + ">") != std::string::npos; });
    EXPECT_THAT(idle, IsEmpty()) << "BrisnelMainContext lists those that run";
}
