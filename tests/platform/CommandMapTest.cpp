/*
 * Checks how a context links its bus, commands, mediators and shared objects. The commands,
 * mediators and listeners write short words into one journal, and a test compares the whole text,
 * so both the calls and their order count. Mediators are removed in two steps: unregisterView
 * marks them, and removeMarked later carries it out.
 */
#include "platform/context/Context.h"
#include "platform/runtime/Loop.h"

#include <gtest/gtest.h>

#include <array>
#include <stdexcept>

using namespace platform;

namespace {

// Shared by all tests of this file, so the fixture clears it before each one.
std::string journal;

class CountCommand : public Described<CountCommand, Command> {
public:
    void execute() override { journal += "count;"; }
};

// TYPE names the event, and the struct itself carries the data to listeners and commands.
struct SpinEnded {
    static constexpr const char* TYPE = "spinEnded";
    int coins = 0;
};

/// Takes what the spin has won.
class TakeCoinsCommand : public CommandOn<TakeCoinsCommand, SpinEnded> {
public:
    void execute(const SpinEnded& spin) override { journal += "coins " + std::to_string(spin.coins) + ";"; }
};

class Machine : public Described<Machine, Object> {
public:
    void onSpinEnded(const SpinEnded& spin) { journal += "spin " + std::to_string(spin.coins) + ";"; }
    void update() { journal += "update;"; }
};

class Panel : public Described<Panel, Object> {};
class WidePanel : public Described<WidePanel, Panel> {};

// Has its own mediator, which fails, while the plain panels beside it have one that works.
class FaultyPanel : public Described<FaultyPanel, Panel> {};

class PanelMediator : public Described<PanelMediator, Mediator> {
public:
    void onRegister() override { journal += "in;"; }
    void onRemove() override { journal += "out;"; }

private:
    Shared<Panel> _panel;
};

class FaultyMediator : public Described<FaultyMediator, Mediator> {
public:
    void onRegister() override { throw std::runtime_error("in"); }
    void onRemove() override { throw std::runtime_error("out"); }
};

class ContextTest : public testing::Test {
protected:
    ContextTest() {
        journal.clear();
        // Errors thrown in mediators arrive here. Each is noted in the journal and marked as
        // handled.
        loop.uncaughtError.add([](UncaughtError& error) {
            journal += "error;";
            error.isHandled = true;
        });
    }

    // Declared before the context, so the loop is there while the context is built and still there
    // when it is destroyed.
    Loop loop;
    std::shared_ptr<Context> context = create<Context>();
};

using CommandMapTest = ContextTest;
using MediatorMapTest = ContextTest;

} // namespace

TEST_F(CommandMapTest, TellsAStructToWhoeverTakesIt) {
    Bus& bus = *context->bus();
    auto machine = create<Machine>();
    // The same method of the same object is added twice on purpose, and "spin 7" comes once. The
    // command below is mapped twice with the same result.
    bus.on(bound<&Machine::onSpinEnded>(machine.get()));
    bus.on(bound<&Machine::onSpinEnded>(machine.get()));
    // The method takes no argument, so the event type cannot be read from it and is named here.
    bus.on<SpinEnded>(bound<&Machine::update>(machine.get()));
    bus.once([](const SpinEnded& spin) { journal += "once " + std::to_string(spin.coins) + ";"; });
    for (int time = 0; time < 2; ++time)
        context->commandMap()->map<TakeCoinsCommand>();
    context->commandMap()->map<CountCommand, SpinEnded>(CommandMap::Lasting::once);

    // Listeners come first, in the order in which they were added, and commands after them.
    bus.tell(SpinEnded{.coins = 7});
    EXPECT_EQ(journal, "spin 7;update;once 7;coins 7;count;");

    journal.clear();
    // Nobody removes the listeners of the machine; they fall silent because the object is gone.
    // The lambda and the counting command were good for one time, so the coins command alone is
    // left.
    machine = nullptr;
    bus.tell(SpinEnded{.coins = 8});
    EXPECT_EQ(journal, "coins 8;");
}

TEST_F(MediatorMapTest, KeepsTheMediatorOfAViewThatComesBackAtOnce) {
    auto& mediators = *context->mediatorMap();
    mediators.map<Panel, PanelMediator>();
    const auto panel = create<Panel>();
    // The panel writes the one "in;". The WidePanel adds none, as the mapping for Panel does not
    // reach classes derived from it. Registering the panel again takes back the mark, so
    // removeMarked finds nothing to do.
    mediators.registerView(*panel);
    mediators.registerView(*create<WidePanel>());
    mediators.unregisterView(*panel);
    mediators.registerView(*panel);
    mediators.removeMarked();
    EXPECT_EQ(journal, "in;");

    mediators.unregisterView(*panel);
    EXPECT_EQ(journal, "in;");
    mediators.removeMarked();
    // The second call shows that a mediator is removed once.
    mediators.removeMarked();
    EXPECT_EQ(journal, "in;out;");
}

TEST_F(MediatorMapTest, AMediatorThatFailsLeavesTheOthersAlone) {
    auto& mediators = *context->mediatorMap();
    mediators.map<FaultyPanel, FaultyMediator>();
    mediators.map<Panel, PanelMediator>();
    // A view class takes one mediator, so a second mapping is refused. The extra parentheses keep
    // the comma between the template arguments from splitting the macro's argument.
    EXPECT_THROW((mediators.map<Panel, FaultyMediator>()), std::logic_error);
    const std::array<std::shared_ptr<Panel>, 4> panels{create<Panel>(), create<FaultyPanel>(), create<Panel>(),
                                                       create<FaultyPanel>()};
    for (const auto& panel : panels)
        mediators.registerView(*panel);
    // Sound and faulty panels alternate, so each failure is followed by a check that the next
    // mediator still gets its turn. The same holds for the removal below.
    EXPECT_EQ(journal, "in;error;in;error;");

    journal.clear();
    for (const auto& panel : panels)
        mediators.unregisterView(*panel);
    mediators.removeMarked();
    EXPECT_EQ(journal, "error;out;error;out;");
}

namespace {

/// Tells at its end what others may care about, as a machine does that is left in the middle of a spin.
class MachinePanel : public Described<MachinePanel, Object> {};
class MachineMediator : public Described<MachineMediator, Mediator> {
public:
    // Sent during removal, when other mediators may be waiting for their own.
    void onRemove() override { bus().dispatchEvent(Event("spinEnded")); }
};

/// Lies within the other, and shows what it hears.
class ScorePanel : public Described<ScorePanel, Object> {};
class ScoreMediator : public Described<ScoreMediator, Mediator> {
public:
    void onRegister() override {
        bus().addEventListener("spinEnded", bound(this, [] { journal += "score;"; }));
    }
};

} // namespace

TEST_F(MediatorMapTest, WhoseViewIsGoneHearsNoMore) {
    auto& mediators = *context->mediatorMap();
    mediators.map<MachinePanel, MachineMediator>();
    mediators.map<ScorePanel, ScoreMediator>();
    const auto machine = create<MachinePanel>();
    const auto score = create<ScorePanel>();
    mediators.registerView(*machine);
    mediators.registerView(*score);
    // Both views are marked before either mediator is removed. The machine's mediator sends
    // spinEnded as it goes, and the empty journal shows that the score's mediator, though not yet
    // asked to leave, no longer hears it.
    mediators.unregisterView(*machine);
    mediators.unregisterView(*score);
    mediators.removeMarked();
    EXPECT_EQ(journal, "");
}

namespace {

class Wallet : public Described<Wallet, Object> {
public:
    int coins = 5;
};

class PayCommand : public Described<PayCommand, Command> {
public:
    void execute() override { --_wallet->coins; }

private:
    // Not set by the command itself: whoever makes the command decides which wallet it gets.
    Shared<Wallet> _wallet;
};

} // namespace

TEST_F(CommandMapTest, SharesObjectsAsMembersWithWhoeverIsMadeWhileThereIsAnApplication) {
    // The wallet starts with 5 coins and the command takes one, so a Shared made outside any
    // command sees 4 in the same object.
    context->injector()->mapSingleton<Wallet>();
    context->commandMap()->execute<PayCommand>();
    EXPECT_EQ(Shared<Wallet>()->coins, 4);

    // An injector for one view knows more than the application's.
    const auto forView = create<Injector>(context->injector());
    forView->mapValue(create<Wallet>());
    // This command pays from the view's own wallet, which goes from 5 to 4. The application's
    // wallet stays at 4; had it been used, it would hold 3.
    const auto command = forView->make<PayCommand>();
    command->execute();
    EXPECT_EQ(forView->get<Wallet>()->coins, 4);
    EXPECT_EQ(Shared<Wallet>()->coins, 4);

    // Shared objects are found through the living context, so without one a Shared cannot be made.
    context = nullptr;
    EXPECT_THROW(Shared<Wallet>(), std::exception);
}
