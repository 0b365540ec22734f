/*
 * Checks how the client's requests deal with bad answers, from the bootstrap and the configuration
 * index to single configurations and plain downloads. The server is told which answers to spoil;
 * the test then steps the client's loop and looks at the alert, the deliveries and the files in
 * the storage. Tests of configurations call start() first, since getConfig() needs the index. The
 * storage outlasts restart(), so a new client can find what an earlier one has saved, while
 * anything held in memory is gone.
 */
#include "brisnel/access/AccessFixture.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/config/ProtobufConfigService.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "proto/MachineMode.h"

#include <nlohmann/json.hpp>

using namespace brisnel;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class RequestTest : public AccessFixture {
protected:
    // Ends with the index or with the first alert, whichever comes first, and is true only for the
    // index. After a false the listener is still there, so a test can go on waiting for isLoaded.
    bool start() {
        isLoaded = false;
        context->bus()->once<ConfigIndexLoaded>([this] { isLoaded = true; });
        context->start();
        return waitFor([&] { return isLoaded || !alert().empty(); }) && isLoaded;
    }
    // The press takes effect only when the loop runs, hence the 20 ms.
    void press() {
        platform::NativeAlert::visible()->press();
        loop.advance(20);
    }
    ConfigService& configs() { return get<ConfigService>(); }

    bool isLoaded = false;
};

using Mode = proto::MachineModeDescription;
constexpr const char* math = "s1g1m1_math";

} // namespace

TEST_F(RequestTest, StartsOnlyWithAGoodAnswer) {
    struct Case {
        const char* fault;
        const char* alert;
    };
    constexpr const char* network = "Unable to Connect";
    constexpr const char* server = "Cannot Communicate with the Game Server";
    // A 503 and an unexpected 201 are shown as trouble with the network; the other statuses here,
    // and a body that is cut, as trouble with the server.
    for (const Case& expected : {Case{"bootstrap_proto times=3 status=500", server},
                                 {"bootstrap_proto times=3 status=503", network},
                                 {"bootstrap_proto times=3 status=401", server},
                                 {"bootstrap_proto times=3 body=cut", server},
                                 {"config_index times=3 status=404", server},
                                 {"config_index times=3 status=201", network},
                                 {"config_index times=3 body=cut", server}}) {
        restart();
        // The local constant of the same name hides the member, hence the this.
        this->server.faults().order(expected.fault);
        EXPECT_FALSE(start()) << expected.fault;
        EXPECT_EQ(alert(), expected.alert) << expected.fault;
        // Nobody has to press anything.
        EXPECT_TRUE(waitFor([&] { return isLoaded; })) << expected.fault;
        EXPECT_EQ(alert(), "") << expected.fault;
        // No bad bootstrap may have been applied: a killSwitchConfig that lacks this field would
        // switch it off.
        EXPECT_TRUE(get<KillSwitchService>().orxAuthEnabled);
    }
}

TEST_F(RequestTest, OffersTheUpdateWhenThereIsNothingForThisVersion) {
    // Each round uses up one 404 and one 410. The first two rounds therefore end with the offer to
    // update, and the press after the second leads to an index.
    server.faults().order("config_index times=2 status=404");
    server.faults().order("version_check times=2 status=410");
    EXPECT_FALSE(start());
    EXPECT_EQ(alert(), "Time to Update");
    press();
    ASSERT_TRUE(waitForAlert());
    EXPECT_EQ(alert(), "Time to Update");
    press();
    EXPECT_TRUE(waitFor([&] { return isLoaded; }));
}

TEST_F(RequestTest, StartsWhateverAListenerThrows) {
    const auto fail = [] { throw std::runtime_error("a listener"); };
    context->bus()->addEventListener(ConfigServiceInitialized::TYPE, fail, 1);
    context->bus()->addEventListener(ConfigIndexLoaded::TYPE, fail, 1);
    int errors = 0;
    // What a listener throws arrives here and doesn't stop the start. The two listeners throw once
    // each, which makes two errors.
    loop.uncaughtError.add([&](platform::UncaughtError& error) {
        ++errors;
        error.isHandled = true;
    });
    EXPECT_TRUE(start());
    EXPECT_EQ(errors, 2);
}

TEST_F(RequestTest, ShowsOneAlertForAllThatFailsMeanwhile) {
    auto& errors = get<ErrorHandlingService>();
    std::string retried;
    // The first error decides the title and the button. The later ones only add their retries,
    // which one press runs in the order of the errors.
    errors.displayInstallationError("a", [&] { retried += "a"; });
    errors.displayNetworkError("b", [&] {
        retried += "b";
        // Comes up while the retries are running, so it gets an alert of its own instead of
        // joining the one just answered.
        errors.displayNetworkError("again", nullptr);
    });
    errors.displayNetworkError("c", [&] { retried += "c"; });
    EXPECT_EQ(alert(), "Game Files Missing");
    EXPECT_EQ(platform::NativeAlert::visible()->button(), "Retry");
    // Analytics hears of all three, though only one alert was shown.
    EXPECT_EQ(analytics().names.size(), 3);
    press();
    EXPECT_EQ(retried, "abc");
    EXPECT_EQ(alert(), "Unable to Connect");
    press();
    EXPECT_EQ(alert(), "");
    // The guard has to be gone with the last alert.
    EXPECT_FALSE(errors.isErrorDialogGuarded());

    errors.displayNotEnoughSpaceError(350 << 20, nullptr);
    // 350 MB are rounded up to the next full hundred.
    EXPECT_THAT(platform::NativeAlert::visible()->message(), HasSubstr("400\u00a0MB"));
}

TEST_F(RequestTest, WithdrawsAnAlertWhoseReasonIsGone) {
    auto& errors = get<ErrorHandlingService>();
    // Both are empty and so alike in content: what counts as the reason for an alert is the
    // address of the object.
    const platform::Record pack, other;
    int retries = 0;
    errors.displayNetworkError("a", nullptr, &pack);
    errors.displayNetworkError("b", nullptr, &other);
    errors.withdraw(pack);
    // The alert stays for as long as one of its reasons does.
    EXPECT_NE(alert(), "");
    errors.withdraw(other);
    EXPECT_EQ(alert(), "");

    // The player may answer at that very moment.
    errors.displayNetworkError("a", [&] { ++retries; }, &pack);
    // Pressed without running the loop, so the answer is still under way when its reason is
    // withdrawn and the next error comes. One retry runs, and an alert is still up for the player
    // to press.
    platform::NativeAlert::visible()->press();
    errors.withdraw(pack);
    errors.displayNetworkError("c", [&] { ++retries; });
    loop.advance(20);
    EXPECT_EQ(retries, 1);
    EXPECT_EQ(alert(), "Unable to Connect");
    press();
    EXPECT_EQ(alert(), "");
    EXPECT_FALSE(errors.isErrorDialogGuarded());
}

TEST_F(RequestTest, KeepsAConfigurationForLaterRuns) {
    ASSERT_TRUE(start());
    const auto load = [&] {
        std::shared_ptr<const Mode> loaded;
        // Returns null when nothing arrives in time, so the callers check the pointer or compare
        // what it holds.
        configs().getConfig<Mode>(math, [&](std::shared_ptr<const Mode> mode) { loaded = std::move(mode); });
        waitFor([&] { return loaded != nullptr; });
        return loaded;
    };
    const auto first = load();
    ASSERT_TRUE(first);
    // The very same object, so within one run a configuration is read only once.
    EXPECT_EQ(load(), first);

    restart();
    ASSERT_TRUE(start());
    // The server has nothing but errors for content now, so the configuration can only come from
    // the disk. It is a new object in a new client, and so is compared by its id.
    server.faults().order("content times=9 status=500");
    EXPECT_EQ(load()->id, first->id);

    // A copy that isn't what the server has, or can't be read at all, is fetched again.
    server.faults().order("content");
    const auto damage = [](const platform::files::Path& file) { platform::files::write(file, ""); };
    // A directory in the place of the file can neither be read as a file nor simply be written
    // over.
    const auto block = [](const platform::files::Path& file) { remove(file), create_directory(file); };
    for (const std::function<void(const platform::files::Path&)>& spoil :
         {std::function(damage), std::function(block)}) {
        // Gathered before any is spoiled, because it is unspecified whether a directory iterator
        // notices entries that change under it.
        std::vector<platform::files::Path> copies;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(storage / "config"))
            if (entry.is_regular_file())
                copies.push_back(entry);
        // Without this the test would pass with nothing spoiled.
        ASSERT_FALSE(copies.empty());
        std::ranges::for_each(copies, spoil);
        restart();
        ASSERT_TRUE(start());
        EXPECT_EQ(load()->id, first->id);
    }
}

/// Empty bytes are a message, too, and one that is cut where a field ends.
TEST_F(RequestTest, TakesNoConfigurationButTheOneThatTheIndexNames) {
    ASSERT_TRUE(start());
    for (const char* fault : {"content body=empty", "content body=spoiled"}) {
        std::shared_ptr<const Mode> loaded;
        server.faults().order(fault);
        configs().getConfig<Mode>(math, [&](auto mode) { loaded = std::move(mode); });
        ASSERT_TRUE(waitFor([&] { return loaded != nullptr; }));
        EXPECT_EQ(loaded->id, "s1g1m1") << fault;
        restart();
        ASSERT_TRUE(start());
    }
}

TEST_F(RequestTest, DeletesConfigurationsOfFormerRevisions) {
    const auto former = storage / "config/config/nav-r1.pb";
    // Has to be there before the start, as the deletion is done by the time start() hears of the
    // loaded index.
    platform::files::write(former, "former");
    ASSERT_TRUE(start());
    EXPECT_FALSE(exists(former));
}

TEST_F(RequestTest, TellsThePlayerOfAConfigurationThatCannotBeHad) {
    ASSERT_TRUE(start());
    int deliveries = 0;
    server.faults().order("content times=4 status=500");
    // Without a callback for failures, the client tells the player and keeps the request, which is
    // delivered after the press.
    configs().getConfig<Mode>(math, [&](auto) { ++deliveries; });
    ASSERT_TRUE(waitForAlert());
    press();
    EXPECT_TRUE(waitFor([&] { return deliveries == 1; }));
    EXPECT_EQ(alert(), "");

    // Whoever can do without says so.
    int failures = 0;
    // One failed answer settles the request when it has a callback for failures.
    server.faults().order("content status=500");
    configs().getConfig<Mode>("s1g1m1_freespins_math", [&](auto) { ++deliveries; }, [&] { ++failures; });
    loop.advance(1000);
    // This request and the next fail within the call, without the loop running: one name isn't in
    // the index, and the other configuration is asked for as a different type than the one it was
    // loaded as.
    configs().getConfig<Mode>("missing", [&](auto) { ++deliveries; }, [&] { ++failures; });
    configs().getConfig<proto::OutcomeMapping>(math, [&](auto) { ++deliveries; }, [&] { ++failures; });
    EXPECT_EQ(failures, 3);
    EXPECT_EQ(deliveries, 1);
}

/// Such as on the way into a machine that was given up before.
TEST_F(RequestTest, TakesTheAlertBackWhenAnotherRequestHasBroughtTheConfiguration) {
    ASSERT_TRUE(start());
    int deliveries = 0;
    server.faults().order("content times=6 status=500");
    // Two requests for the same configuration, a second apart, which have to be served both.
    for (int request = 0; request < 2; ++request) {
        configs().getConfig<Mode>(math, [&](auto) { ++deliveries; });
        loop.advance(1000);
    }
    ASSERT_TRUE(waitForAlert());
    EXPECT_TRUE(waitFor([&] { return deliveries == 2; }));
    EXPECT_EQ(alert(), "");
}

TEST_F(RequestTest, LoadsAConfigurationFromTheGameServer) {
    ASSERT_TRUE(start());
    int deliveries = 0;
    configs().getConfig<proto::OutcomeEventMappings>("outcome_events", [&](auto) { ++deliveries; });
    // This one comes from the game server, which needs a session, so the request is held until the
    // sign-in and isn't lost.
    loop.advance(1000);
    EXPECT_EQ(deliveries, 0);
    server.faults().order("get_configuration times=2 status=401");
    ASSERT_TRUE(signIn());
    // Runs for a fixed time instead of waiting for the first delivery, so that a second one would
    // be noticed.
    loop.advance(10'000);
    EXPECT_EQ(deliveries, 1);
    // A 202 is a success in HTTP but brings no configuration, so it has to be asked again just
    // like a 500, and without an alert.
    for (const char* fault : {"get_configuration times=2 status=500", "get_configuration status=202"}) {
        server.faults().order(fault);
        deliveries = 0;
        configs().getConfig<proto::OutcomeEventMappings>("outcome_events", [&](const auto& events) {
            ++deliveries;
            EXPECT_FALSE(events->mappings.empty()) << fault;
        });
        loop.advance(10'000);
        EXPECT_EQ(deliveries, 1) << fault;
        EXPECT_EQ(alert(), "") << fault;
    }
}

// Needs no client, as the function works on the parsed JSON alone. An entry may have a cdn-url, a
// server-url or neither, as nav does, but the last text below fails for the two entries that it
// lacks.
TEST(ConfigIndexTest, HasWhatTheGameCannotStartWithout) {
    const auto json = [](const char* text) { return nlohmann::json::parse(text); };
    EXPECT_EQ(readConfigIndex(json(R"({"configuration-index": {"brisnel_config": {"cdn-url": "a"},
                                       "firsttime_events": {"server-url": "b"}, "nav": {}}})"))
                  .size(),
              3u);
    for (const char* text : {"null", "{}", R"({"configuration-index": {"brisnel_config": {"cdn-url": "a"}}})"})
        EXPECT_THROW(readConfigIndex(json(text)), std::invalid_argument) << text;
}

TEST_F(RequestTest, WritesNoConfigurationOutsideItsFolder) {
    ASSERT_TRUE(start());
    const auto initialize = [&](const char* path) {
        // Replaces the index with a single entry of the given path. Setting it doesn't throw;
        // getConfig() does, before it writes anything.
        get<ProtobufConfigService>().initialize("http://127.0.0.1:1/", {{"x", {.cdnUrl = path, .serverUrl = {}}}},
                                                storage / "config");
    };
    // One path for each way out: up at once, up after going down (a, back, and one more), from the
    // root, by a backslash, and no name at all.
    for (const char* path : {"../x", "a/../../x", "/etc/x", "a\\x", ""}) {
        initialize(path);
        EXPECT_THROW(configs().getConfig<Mode>("x", [](auto) {}), std::invalid_argument) << path;
    }
    // A name that isn't in the index throws as well when no callback for failures is given.
    EXPECT_THROW(configs().getConfig<Mode>("y", [](auto) {}), std::invalid_argument);
}

TEST_F(RequestTest, ReplacesAFileOnlyByAWholeDownload) {
    const auto file = storage / "downloaded";
    auto& downloads = get<DownloadService>();
    std::string heard;
    downloads.downloadSignal.add([&](const DownloadReport& report) {
        // Progress is left out because its number of reports may vary. What remains shows the
        // order: the callback comes first, then the signal.
        if (report.type != DownloadReport::Type::PROGRESS)
            heard += report.type == DownloadReport::Type::SUCCESS ? "then success" : "then failure";
    });
    const auto download = [&](const platform::files::Path& target) {
        heard.clear();
        downloads.download(
            fmt::format("http://127.0.0.1:{}/content/release.json", port), target,
            [&](const auto&) { heard += "stored, "; }, [&](const std::string&, int) { heard += "failed, "; });
        loop.advance(1000);
        return heard;
    };
    platform::files::write(file, "old");
    // Each fault spoils one answer, and that is enough to fail: the download isn't tried again by
    // itself. The old content has to survive, even when part of the new one has arrived.
    for (const char* fault : {"content status=404", "content status=202", "content body=cut"}) {
        server.faults().order(fault);
        EXPECT_EQ(download(file), "failed, then failure") << fault;
        EXPECT_EQ(platform::files::read(file), "old");
    }
    EXPECT_EQ(download(file), "stored, then success");
    EXPECT_NE(platform::files::read(file), "old");
    // Here the server's answer is good and the storing fails, as no folder can be made below a
    // file. It is reported like any other failure.
    EXPECT_EQ(download(file / "below-a-file"), "failed, then failure");
}

TEST_F(RequestTest, SwitchesOffWhatTheServerSays) {
    KillSwitchService switches;
    // Without a killSwitchConfig the switches stay as they are.
    switches.apply({});
    EXPECT_TRUE(switches.orxAuthEnabled && switches.collectiblesEnabled);
    proto::BootStrapConfig bootstrap;
    // set() makes the configuration present with this one field. The fields that it lacks then
    // don't all count alike: orxAuthEnabled and collectiblesEnabled go off, while the two in the
    // last line stay on.
    bootstrap.killSwitchConfig.set().questsEnabled = false;
    switches.apply(bootstrap);
    EXPECT_FALSE(switches.orxAuthEnabled || switches.collectiblesEnabled || switches.questsEnabled);
    EXPECT_TRUE(switches.googleGamesBrowserLoginEnabled && switches.tournamentsEnabled);
}
