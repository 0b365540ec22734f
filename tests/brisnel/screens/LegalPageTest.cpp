#include "brisnel/FeatureFixture.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/screens/options/WebPageCommands.h"

#include <gmock/gmock.h>

using namespace brisnel;
using testing::ElementsAre;

namespace {

/// Where the pages are is told when the test says so.
class LateConfigurations : public platform::Described<LateConfigurations, platform::Object, ConfigService> {
public:
    void deliver() {
        proto::AnyMessage message(proto::typeOf<proto::AgeCheckConfig>());
        message.read(proto::write(proto::AgeCheckConfig{.ombrixTermsOfServiceUrl = {"terms.html"}}));
        onSuccess(message);
    }

    Delivery onSuccess;
    platform::Callback<void()> onFailure;

protected:
    // Answers nothing by itself. A new request replaces the callbacks of the one before, so
    // deliver() and onFailure act on the latest tap.
    void request(const std::string&, const proto::Type&, Delivery whenThere,
                 platform::Callback<void()> whenFailed) override {
        onSuccess = std::move(whenThere);
        onFailure = std::move(whenFailed);
    }
};

} // namespace

using LegalPageTest = FeatureFixture;

/// Later, the player may be in the middle of a spin.
TEST_F(LegalPageTest, ATapIsAnsweredSoonOrNever) {
    const auto configurations = platform::create<LateConfigurations>();
    injector().mapValue<ConfigService>(configurations);
    game->context()->commandMap()->map<ShowLegalPageCommand>();
    note(&ShowWebPage::url);
    bus().on([this](const ShowInGameAlert& alert) { told.push_back(alert.title); });
    const auto tap = [this] {
        told.clear();
        bus().tell(ShowLegalPage{.page = "terms"});
    };

    tap();
    configurations->deliver();
    // Waiting on after the answer shows that no alert follows the page.
    advance(5000);
    EXPECT_THAT(told, ElementsAre("openWebViewDialog terms.html"));
    tap();
    configurations->onFailure();
    advance(5000);
    EXPECT_THAT(told, ElementsAre("page_failed_title"));
    tap();
    // With no answer in this time the alert comes by itself; the delivery after it must add no
    // page, so the list keeps its single entry.
    advance(5000);
    configurations->deliver();
    EXPECT_THAT(told, ElementsAre("page_failed_title"));
}
