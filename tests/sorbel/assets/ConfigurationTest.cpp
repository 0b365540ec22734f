/*
 * Checks how configuration is read: the row of the device table that suits a screen, the JSON
 * index of packs, and an XML file that is answered from a saved copy when it is missing or broken.
 * The tests share no objects, but two of them change state of the whole process, the current
 * device and the application directory, and put it back on their last line. The last one steps its
 * own clock and advances the loop by hand.
 */
#include "platform/TemporaryStorage.h"
#include "platform/files/SharedObject.h"
#include "platform/files/Xml.h"
#include "platform/runtime/Device.h"
#include "platform/runtime/Error.h"
#include "platform/runtime/Loop.h"
#include "sorbel/assets/CacheableConfig.h"
#include "sorbel/assets/DeviceCategory.h"
#include "sorbel/assets/DlcIndex.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <fstream>

using namespace platform;
using namespace sorbel;

TEST(DeviceCategoryTest, IsTheLastRowOfTheTableThatFits) {
    const auto table = parseXml(files::read(PACKED_CONTENT "/application/config/devices-categories.xml"));
    const Device former = Device::current();
    Device& device = Device::current();
    device.operatingSystem = "Linux 6.1";
    // An empty name stands for no category. The numbers sit on both sides of the limits: 899 is
    // still mdpi, 900 is nothing, and 1949 is the last hdpi.
    const std::pair<int, const char*> cases[] = {{899, "mdpi"}, {900, ""},      {1024, "hdpi"}, {1949, "hdpi"},
                                                 {1950, ""},    {2048, "xdpi"}, {4000, "xdpi"}, {4001, ""}};
    for (const auto& [width, name] : cases) {
        device.screenWidth = 600;
        device.screenHeight = width;
        const auto category = DeviceCategory::detect(table.document_element());
        EXPECT_EQ(category ? category->name : "", name) << width;
    }
    // The screen is still 600 by 4001, which matched nothing above, so this row is found by the
    // operating system.
    device.operatingSystem = "iPhone OS 9 iPad2,1";
    EXPECT_EQ(DeviceCategory::detect(table.document_element())->scaleFactor, 4);
    Device::current() = former;
}

TEST(DlcIndexTest, ReadsTheServersIndex) {
    const auto parse = [](const char* text) { return DlcIndex::fromJSON(nlohmann::json::parse(text)); };
    // The length is above 2,147,483,647, so it would not survive a signed 32-bit field.
    const DlcIndex index = parse(R"({"DlcIndex": [{"Package": {"name": "slots", "assetPacks": [
        {"assetPack": {"crc": 7, "length": 4000000000, "src": "packs/hd/slots-hd-r4.pak", "tier": "hd", "lang": ""}},
        {"assetPack": {"src": "packs/slots-all.pak", "tier": "all"}}]}}]})");
    const AssetPackGroupIndex& group = index.assetPackGroups.at(0);
    EXPECT_EQ(group.variantFor("xhd")->filename(), "slots-hd-r4.pak");
    EXPECT_EQ(group.variantFor("xhd")->length, 4'000'000'000);
    EXPECT_EQ(group.variantFor("sd")->filename(), "slots-all.pak");
    EXPECT_TRUE(parse(R"({"DlcIndex": []})").assetPackGroups.empty());

    // Each text is valid JSON, so the complaints come from fromJSON and not from the parser. An
    // empty list, as above, is no error.
    for (const auto& [text, complaint] :
         {std::pair{"null", "Null JSON object"},
          {"{}", "Not a valid DlcIndex JSON object"},
          {R"({"DlcIndex": null})", "Not a valid DlcIndex JSON object"},
          {R"({"DlcIndex": [{"Package": {"name": 1}}]})", "Not a valid DlcIndex JSON object"},
          {R"({"DlcIndex": [{}]})", "Not a valid DlcIndex JSON object"}}) {
        try {
            parse(text);
            ADD_FAILURE() << text;
        } catch (const Error& error) {
            EXPECT_STREQ(error.what(), complaint) << text;
        }
    }
}

TEST(CacheableConfigTest, AnswersWithTheLastGoodVersion) {
    SteppedClock clock;
    const Clock::Replacement replacement(clock);
    Loop loop(&clock);
    const TemporaryStorage storage;
    const files::Path formerDirectory = files::applicationDirectory();
    files::setApplicationDirectory(storage / "application");
    // Written around the rule that the application's files are only read.
    const auto write = [&](const std::string& text) {
        create_directories(storage / "application");
        std::ofstream(storage / "application/table.xml") << text;
    };
    const auto load = [&] {
        // Stays "none" if the callback never runs, which keeps that apart from a callback with an
        // empty node, whose name is "".
        std::string answer = "none";
        const auto config =
            loadCacheableConfig("table", "app:/table.xml", [&](pugi::xml_node root) { answer = root.name(); });
        loop.advance(100);
        return answer;
    };
    EXPECT_EQ(load(), "");
    write("<first/>");
    EXPECT_EQ(load(), "first");
    // The element is never closed, so the file doesn't parse and the saved copy of the first
    // version has to answer.
    write("<second>");
    EXPECT_EQ(load(), "first");
    std::filesystem::remove(storage / "application/table.xml");
    EXPECT_EQ(load(), "first");
    SharedObject saved("CachedXmlConfig");
    // With the file gone and the saved copy cut short, nothing is left to answer with, so the
    // callback gets an empty node.
    saved.values["table"] = "<fir";
    saved.flush();
    EXPECT_EQ(load(), "");
    files::setApplicationDirectory(formerDirectory);
}
