/*
 * Throws errors inside the platform's loop and checks the three places where they can show: the
 * context's bus, the profiler and stderr. The fixture gathers the bus reports from its constructor
 * on, and printedFor returns what one throw put on stderr. The profiler instance and the build
 * flags are set through static calls and so reach beyond a single test object.
 */
#include "sorbel/game/UncaughtErrorService.h"

#include "platform/context/Context.h"
#include "platform/runtime/Error.h"
#include "sorbel/core/AutoProfiler.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/DataEvent.h"
#include "sorbel/game/GameEvents.h"

#include <gmock/gmock.h>

using namespace platform;
using namespace sorbel;
using testing::ElementsAre;

namespace {

class Reporter : public Described<Reporter, IAutoProfiler> {
public:
    void addException(std::string_view report) override { queued.emplace_back(report); }
    // The queue is never emptied here, so it counts as full at exactly two reports and no longer
    // at three.
    bool isMessageQueueFull() const override { return queued.size() == 2; }
    void sendAll() override { ++sendings; }

    std::vector<std::string> queued;
    int sendings = 0;
};

class UncaughtErrorServiceTest : public testing::Test {
protected:
    UncaughtErrorServiceTest() {
        context->bus()->on([this](const UncaughtErrorReported& error) { reports.push_back(error.message); });
    }

    /// What the platform prints of an error that it caught.
    template <class Thrown>
    std::string printedFor(const Thrown& thrown) {
        testing::internal::CaptureStderr();
        // Throws a copy of the static type Thrown, so std::out_of_range keeps the name that the
        // printed line shows.
        loop.guard([&] { throw thrown; });
        return testing::internal::GetCapturedStderr();
    }

    Loop loop;
    std::shared_ptr<Context> context = create<Context>();
    std::shared_ptr<UncaughtErrorService> service = context->injector()->make<UncaughtErrorService>();
    std::vector<std::string> reports;
};

} // namespace

TEST_F(UncaughtErrorServiceTest, ReportsWhatWasThrown) {
    // The ID is 2032 and not 1 for "#1: #2032", -1 for a text without a number, and 0 for a thrown
    // value that is no exception.
    printedFor(Error("No value", 1009, "TypeError"));
    printedFor(std::runtime_error("Error #1: #2032: Stream error"));
    printedFor(std::runtime_error("Broken"));
    printedFor(5);
    EXPECT_THAT(reports, ElementsAre("Uncaught: TypeError\nID: 1009\nMessage: No value",
                                     "Uncaught: \nID: 2032\nMessage: Error #1: #2032: Stream error",
                                     "Uncaught: \nID: -1\nMessage: Broken", "Uncaught: \nID: 0\nMessage: "));
}

TEST_F(UncaughtErrorServiceTest, KeepsThePlatformFromPrintingWhatAProfilerTakes) {
    EXPECT_EQ(printedFor(std::out_of_range("Broken")), "Uncaught std::out_of_range: Broken\n");
    const auto profiler = create<Reporter>();
    IAutoProfiler::setInstance(profiler.get());
    EXPECT_EQ(printedFor(Error("Broken")), "");
    BuildGlobalProperties::setup(false, true);
    EXPECT_EQ(printedFor(Error("No value", 1009, "TypeError")), "Uncaught TypeError: No value\n");
    BuildGlobalProperties::setup(false, false);
}

TEST_F(UncaughtErrorServiceTest, HandsItsReportsToTheProfiler) {
    {
        const auto profiler = create<Reporter>();
        IAutoProfiler::setInstance(profiler.get());
        printedFor(Error("First"));
        EXPECT_EQ(profiler->sendings, 0);
        printedFor(Error("Second"));
        EXPECT_EQ(profiler->sendings, 1);
        EXPECT_EQ(profiler->queued, reports);
    }
    // The profiler went with its block, and the third error must still reach the bus.
    EXPECT_EQ(IAutoProfiler::instance(), nullptr);
    printedFor(Error("Third"));
    EXPECT_EQ(reports.size(), 3u);
}
