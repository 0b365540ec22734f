/*
 * Compares what one more change costs an account with 10,000 pending and an account with none. The
 * save service is made from an injector whose storage lies in a temporary folder and whose
 * analytics do nothing. Each measurement switches the account, records the pending changes untimed
 * and then times a single further one. The result is the median ratio of the two times, so the
 * speed of the computer largely cancels out.
 */
#include "Measure.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/save/ChangelistSaveService.h"
#include "platform/context/Context.h"
#include "platform/runtime/Loop.h"
#include "proto/SaveChange.h"

using namespace brisnel;

namespace {

class NoAnalytics : public platform::Described<NoAnalytics, AnalyticsService> {
    void submitEvent(const std::string&, const std::vector<AnalyticsData>&) override {}
    void submitEventWithAutoParameters(const std::string&, const std::vector<std::string>&,
                                       const std::vector<AnalyticsData>&) override {}
    void flush() override {}
};

/// A save service whose changes go nowhere.
struct Saves {
    // The service is made last, so that the mappings it may ask for are there. Folder and account
    // are set by their member initialisers before this body runs.
    Saves() {
        platform::files::setStorageDirectory(folder);
        platform::Injector& shared = *context->injector();
        shared.mapValue(platform::create<BrisnelFilePaths>(nullptr));
        shared.mapSingleton<BrisnelConfigModel>();
        shared.mapSingleton<FirstTimeConfigModel>();
        shared.mapSingleton<PlayerStatsModel>();
        shared.mapValue(account);
        shared.mapSingleton<SaveServiceAwareBehavior>();
        shared.mapSingleton<AnalyticsService, NoAnalytics>();
        shared.mapSingleton<Server>();
        service = shared.make<ChangelistSaveService>();
    }
    ~Saves() { remove_all(folder); }

    void record(int count) {
        proto::Change change;
        change.type = proto::Change::SPIN;
        change.timestamp = 1'700'000'000'000;
        change.spinChange =
            proto::SpinChange{.machineId = "s1g1m1",
                              .suiteId = "s1",
                              .awards = {{.name = "coins", .value = "-500"}, {.name = "xp", .value = "10"}},
                              .betAmount = 500};
        for (; count > 0; --count)
            service->batchChange(change);
    }
    /// The seconds that a change takes for the account with so many pending.
    double timeOne(const std::string& name, int pending) {
        // Callers pass a name not used before, so that changes recorded for earlier accounts don't
        // count here.
        account->value = name;
        service->sendWhatWaits({.id = name}, [] {});
        record(pending);
        // Building the change is timed as well, in both cases alike.
        return bench::seconds([this] { record(1); });
    }

    platform::Loop loop;
    platform::files::Path folder = [] {
        // mkdtemp writes the unique name over the X's in place, so name is returned after the
        // call.
        std::string name = std::filesystem::temp_directory_path() / "saves-XXXXXX";
        return mkdtemp(name.data()), name;
    }();
    std::shared_ptr<platform::Context> context = platform::create<platform::Context>();
    std::shared_ptr<OrxId> account = platform::create<OrxId>();
    std::shared_ptr<ChangelistSaveService> service;
};

double compareSaves() {
    constexpr int many = 10'000;
    Saves saves;
    // With 3 µs for many and 2 µs for none, a run yields 1.5.
    return bench::median(15, [&, run = 0]() mutable {
        ++run;
        const double none = saves.timeOne("none" + std::to_string(run), 0);
        return saves.timeOne("many" + std::to_string(run), many) / none;
    });
}

const bool isSaveRegistered = bench::add({"save_change_pending", "x", 1.5, compareSaves});

} // namespace
