/*
 * Sends a player home from a machine after the account has changed, with and without a finished
 * session. Requests made while authorization is under way wait, and together lead to one change of
 * screen.
 */
#include "brisnel/init/GoHomeAfterAuthorizationIsCompleteCommand.h"
#include "brisnel/slots/MachineFixture.h"
#include "platform/context/CommandMap.h"

using namespace brisnel;

namespace {

/// A player in a machine, whose account changes.
class GoHomeTest : public MachineFixture {
protected:
    GoHomeTest() {
        enter("s1g1m1");
        // Connected after the machine was entered, so only later screens are noted.
        screens->signalScreenEntered.add([this](const std::string& screen, double) { entered += screen + " "; });
    }

    void goHome() { platform::Shared<platform::CommandMap>()->execute<GoHomeAfterAuthorizationIsCompleteCommand>(); }

    std::string entered;
};

} // namespace

TEST_F(GoHomeTest, GoesHomeAtOnceWithASession) {
    goHome();
    advance(2000);
    EXPECT_EQ(entered, "s1 ");
}

TEST_F(GoHomeTest, WaitsForTheSessionAndGoesOnce) {
    const platform::Shared<AuthService> session;
    for (int change = 0; change < 2; ++change) {
        session->beginAuth();
        goHome();
    }
    EXPECT_EQ(entered, "");
    advance(5000);
    EXPECT_EQ(entered, "s1 ");
}
