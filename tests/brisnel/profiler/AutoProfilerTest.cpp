/*
 * Measures made-up frames with AutoProfiler and checks what it sends. The constructor listens to
 * the server, and each request goes into sent as endpoint and text. A measure is known by name and
 * kind, begins with startProfile, ends with stopProfile and leaves with sendAll, in that order.
 * Errors are handed over with addException and leave with the same sendAll.
 */
#include "brisnel/profiler/AutoProfiler.h"

#include "brisnel/common/SilentServer.h"
#include "platform/display/DisplayList.h"
#include "proto/Bootstrap.h"
#include "sorbel/GameFixture.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

using namespace brisnel;
using sorbel::AutoProfilerEnum;

namespace {

class AutoProfilerTest : public GameFixture {
protected:
    AutoProfilerTest() {
        injector().mapSingleton<BrisnelConfigModel>();
        injector().get<BrisnelConfigModel>()->bootstrapConfig =
            std::make_shared<proto::BootStrapConfig>(proto::BootStrapConfig{
                .assetConfig = proto::AssetConfig{.clientAssetBaseUrl = std::string("https://a.example.com/packs/")}});
        profiler = injector().make<AutoProfiler>();
        injector().mapSingleton<Server, SilentServer>();
        // SilentServer has to be mapped before this, so that the listener sits on the server that
        // gets the requests. The text lies in a field with the endpoint's own name.
        brisnel::server().asked.add([this](const std::string& endpoint, const platform::Record& values) {
            sent.emplace_back(endpoint, values.get(endpoint).text());
        });
    }

    /// What is sent of a measure that frames of these lengths pass in.
    std::string valueAfter(AutoProfilerEnum kind, const std::vector<double>& frames) {
        profiler->startProfile("measure", kind);
        for (const double seconds : frames)
            injector().get<platform::DisplayList>()->stage()->dispatchEvent(platform::FrameEvent(seconds));
        profiler->stopProfile("measure", kind);
        // Drops what earlier measures sent, so that the first entry is of this one.
        sent.clear();
        profiler->sendAll();
        const std::string& text = sent.at(0).second;
        EXPECT_TRUE(nlohmann::json::accept(text)) << text;
        const std::size_t value = text.find("\"value\": ");
        // The key with its colon and blank is nine characters long. The value is cut out as text
        // up to the next comma, because a parsed number would no longer tell 0.50 from 0.5.
        // Without a value the result is empty.
        return value == std::string::npos ? "" : text.substr(value + 9, text.find(',', value) - value - 9);
    }

    std::shared_ptr<AutoProfiler> profiler;
    std::vector<std::pair<std::string, std::string>> sent;
};

} // namespace

TEST_F(AutoProfilerTest, TellsTwoDigits) {
    constexpr auto loading = AutoProfilerEnum::LOADING_TIME;
    EXPECT_EQ(valueAfter(loading, {0.25, 0.25}), "0.50");
    EXPECT_EQ(valueAfter(loading, {5.96}), "6.0");
    EXPECT_EQ(valueAfter(loading, {99.6}), "1.0e+2");
    EXPECT_EQ(valueAfter(loading, {}), "0.0");
    // Two frames in 0.033 seconds make 60.6 a second, told as 61. Without frames there is no rate,
    // and the record comes without a value.
    EXPECT_EQ(valueAfter(AutoProfilerEnum::FPS, {0.016, 0.017}), "61");
    EXPECT_EQ(valueAfter(AutoProfilerEnum::FPS, {}), "");
}

TEST_F(AutoProfilerTest, EndsOnlyTheSameMeasure) {
    profiler->startProfile("Lobby", AutoProfilerEnum::LOADING_TIME);
    profiler->startProfile("Lobby", AutoProfilerEnum::FPS);
    profiler->stopProfile("Lobby", AutoProfilerEnum::FPS);
    profiler->sendAll();
    // The FPS measure of the same name has ended, but nothing goes out while the loading time
    // still runs.
    EXPECT_TRUE(sent.empty());
    profiler->stopProfile("Lobby", AutoProfilerEnum::LOADING_TIME);
    profiler->sendAll();
    ASSERT_EQ(sent.size(), 1);
    const auto record = nlohmann::json::parse(sent[0].second)[0];
    EXPECT_EQ(record["statId"], "LOADING_TIME");
    EXPECT_EQ(record["metadata"]["statName"], "Lobby");
    // This is the host of the base address in the constructor, with dashes for its dots.
    EXPECT_EQ(record["metadata"]["dlcBucket"], "a-example-com");
}

TEST_F(AutoProfilerTest, SendsEachErrorOnce) {
    for (int error = 0; error < 20; ++error)
        profiler->addException(fmt::format("{:030}{:3000}", error, 1));
    // It begins with the same 30 digits as error 0, so it counts as known and takes no place in
    // the queue.
    profiler->addException(fmt::format("{:030} in other words", 0));
    EXPECT_FALSE(profiler->isMessageQueueFull());
    profiler->addException("the last drop");
    EXPECT_TRUE(profiler->isMessageQueueFull());

    profiler->sendAll();
    ASSERT_EQ(sent.size(), 2);
    const auto logs = nlohmann::json::parse(sent[0].second)["logs"];
    ASSERT_EQ(logs.size(), 21);
    EXPECT_EQ(logs[0]["value"].get<std::string>().size(), 2000);
    EXPECT_EQ(nlohmann::json::parse(sent[1].second)[0]["value"], 21);
    // An error stays known after it was sent.
    profiler->addException("the last drop");
    profiler->sendAll();
    EXPECT_EQ(sent.size(), 2);
}
