#include "brisnel/driver/Driver.h"
#include "brisnel/slots/MachineFixture.h"
#include "platform/display/DisplayList.h"

using namespace brisnel;
using namespace platform;
using namespace sorbel;

class SpinLoopTest : public MachineFixture {
protected:
    SpinLoopTest() : driver(program->stage(), program->bus()) {
        enter("s1g1m1");
        advance(600);
    }
    void play(const std::string& command) {
        const Driver::Answer answer = driver.execute(command);
        EXPECT_FALSE(answer.contains("error") || answer.contains("errors")) << command << ": " << answer;
    }

    Driver driver;
};

TEST_F(SpinLoopTest, Spins) {
    play("shot /tmp/spin0.png");
    const Shared<BasePlayerModel> wallet;
    const double before = wallet->coins();
    play("tap btn_spin");
    EXPECT_LT(wallet->coins(), before);
    play("advance 1000");
    play("shot /tmp/spin1.png");
    play("advance 3000");
    play("shot /tmp/spin2.png");
    play("tap btn_spin");
    play("advance 5000");
    play("shot /tmp/spin3.png");
    play("tap btnPaytables");
    play("advance 1000");
    play("shot /tmp/pay1.png");
    play("tap btnPage02");
    play("advance 500");
    play("shot /tmp/pay2.png");
    play("tap btnPage03");
    play("advance 500");
    play("shot /tmp/pay3.png");
    play("tap btnClose");
}
