/*
 * Sends data events through a dispatcher and checks which object the listeners receive. The data
 * is shared by pointer, while the event itself is replaced by its clone when it is dispatched a
 * second time.
 */
#include "sorbel/core/DataEvent.h"

#include <gtest/gtest.h>

using namespace platform;
using namespace sorbel;

namespace {

class CountEvent : public Described<CountEvent, TarnelDataEvent> {
public:
    using Described::Described;
};

class KeptEvent : public Described<KeptEvent, TarnelDataEvent> {
public:
    using Described::Described;
    // The clone keeps the class KeptEvent and hands on the same data pointer. CountEvent has no
    // such override, so its clone is a TarnelDataEvent.
    std::shared_ptr<IDataEvent> cloneAsDataEvent() const override { return create<KeptEvent>(type(), data()); }
};

} // namespace

TEST(DataEvent, SharesItsDataWithEveryListener) {
    EventDispatcher bus;
    std::int64_t seen = 0;
    // The first listener changes the shared record from 1 to 2, and the second, called after it,
    // must see the 2.
    bus.addEventListener("Count", [](IDataEvent& event) { event.data<Record>()->set("count", 2); });
    bus.addEventListener("Count", [&](IDataEvent& event) { seen = event.get("count").integer(); });
    bus.dispatchEvent(TarnelDataEvent("Count", record({{"count", 1}})));
    EXPECT_EQ(seen, 2);
}

TEST(DataEvent, ReadsObjectsOfTheirClassOnly) {
    const auto inner = record();
    const TarnelDataEvent event("Type", record({{"inner", inner}}));
    EXPECT_EQ(event.get<Record>("inner"), inner);
    // A value of another class is read as a null pointer and does not throw.
    EXPECT_EQ(event.get<List>("inner"), nullptr);
    EXPECT_TRUE(TarnelDataEvent("Type").get("missing").isNone());
}

TEST(DataEvent, ArrivesAsACopyWhenDispatchedAgain) {
    EventDispatcher bus;
    std::vector<std::string> classes;
    std::vector<std::shared_ptr<Object>> data;
    bus.addEventListener("Count", [&](IDataEvent& event) {
        classes.emplace_back(event.objectClass().name());
        data.push_back(event.data());
    });
    CountEvent plain("Count", record());
    KeptEvent kept("Count", plain.data());
    // Each event goes out twice: the first time it arrives as itself, the second time as its
    // clone.
    for (Event* event : std::initializer_list<Event*>{&plain, &plain, &kept, &kept})
        bus.dispatchEvent(*event);
    EXPECT_EQ(classes, (std::vector<std::string>{"CountEvent", "TarnelDataEvent", "KeptEvent", "KeptEvent"}));
    EXPECT_EQ(data, std::vector<std::shared_ptr<Object>>(4, plain.data()));
}
