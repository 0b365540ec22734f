/*
 * Shows pages in a headless web view, touches it with simulated input, and checks what text it
 * holds and where that stands. The fixture serves a few fixed pages on this machine. A test loads
 * one of them, advances the stepped loop so that the answer can arrive, and then reads the text
 * fields below the child named "webViewText". Error messages are read in the same way as pages.
 */
#include "platform/web/NativeWebView.h"

#include "platform/display/SimulatedInput.h"
#include "platform/display/TextField.h"
#include "platform/http/RunningServer.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

using namespace platform;

namespace {

class NativeWebViewTest : public testing::Test {
protected:
    NativeWebViewTest() {
        const auto serve = [this](const char* path, const std::string& body, const char* type = "text/html") {
            // The handler copies the body, since the strings made in this constructor are gone
            // when a request comes.
            server.Get(path,
                       [=](const httplib::Request&, httplib::Response& response) { response.set_content(body, type); });
        };
        std::string lines;
        for (int line = 0; line < 100; ++line)
            lines += fmt::format("<p>{}</p>", line);
        serve("/long", lines);
        serve("/pages/credits", "<p>We</p><p>and <a href='../long'>others</a></p>");
        serve("/huge", std::string(600'000, 'a'));
        serve("/empty", "<script>a</script>");
        serve("/picture", "PNG", "image/png");
        // The port is known only from here on, and at() puts it into every address.
        server.begin();
        view->addEventListener(NativeWebView::focusIn, [this] { heard += "in "; });
        view->addEventListener(NativeWebView::focusOut, [this] { heard += "out "; });
    }

    std::string at(const std::string& path) const { return fmt::format("http://127.0.0.1:{}{}", server.port(), path); }

    const Container& text() {
        const auto& page = static_cast<const Container&>(*view->childAt(0));
        return static_cast<const Container&>(*page.childNamed("webViewText"));
    }
    std::string textAt(std::size_t index) { return static_cast<const TextField&>(*text().childAt(index)).text(); }

    // Moves in two halves: from y 300 by -100, the finger is at 250, then at 200, and is lifted
    // there. The two seconds afterwards let any movement or load come to rest. With 0 it is a tap.
    void drag(Point from, double down) {
        simulated::mouse(TouchPhase::began, from);
        loop.advance(20);
        for (const double share : {0.5, 1.0}) {
            simulated::mouse(TouchPhase::moved, {from.x, from.y + down * share});
            loop.advance(20);
        }
        simulated::mouse(TouchPhase::ended, {from.x, from.y + down});
        loop.advance(2000);
    }

    // The order matters: the loop and the replacement use the clock, and the view needs the stage.
    // Destruction runs backwards, so the server goes last.
    Running<> server;
    SteppedClock clock;
    Clock::Replacement replacement{clock};
    Loop loop{&clock};
    std::shared_ptr<NativeStage> stage = create<NativeStage>(1136, 640, NativeStage::Visibility::headless);
    std::shared_ptr<NativeWebView> view = create<NativeWebView>(*stage, Rect{100, 100, 500, 400});
    std::string heard;
};

} // namespace

TEST_F(NativeWebViewTest, SaysWhyThereIsNoPage) {
    const std::pair<std::string, const char*> cases[] = {
        {"file:///etc/passwd", "This address can’t be opened here."},
        {"app:/config/texts.xml", "This address can’t be opened here."},
        {"", "This address can’t be opened here."},
        {"http://example.com/", "This page can’t be opened right now. Please try again later."},
        {at("/missing"), "This page can’t be opened right now. Please try again later."},
        {at("/picture"), "This page can’t be shown here."},
        {at("/huge"), "This page is too long to be shown here."},
        {at("/empty"), "There is nothing to read on this page."},
    };
    // One view goes through all cases, so each message also has to replace the one before.
    for (const auto& [url, message] : cases) {
        view->loadURL(url);
        loop.advance(100);
        EXPECT_EQ(textAt(0), message) << url;
    }
}

TEST_F(NativeWebViewTest, ScrollsAsFarAsThereIsText) {
    view->loadURL(at("/long"));
    loop.advance(100);
    EXPECT_EQ(text().numChildren(), 100);
    EXPECT_EQ(textAt(99), "99");
    EXPECT_FALSE(text().childAt(99)->isVisible());
    drag({300, 300}, -100);
    EXPECT_LT(text().y(), -50);
    EXPECT_GT(text().y(), -500);
    // Together that is 9000 pixels, far more than the text needs, so it has to stop at its end.
    for (int count = 0; count < 30; ++count)
        drag({300, 450}, -300);
    EXPECT_FALSE(text().childAt(0)->isVisible());
    const Rect last = text().childAt(99)->bounds(*stage);
    // The view reaches from 100 to 500, so the last line has to end within its lowest 40 pixels.
    EXPECT_GT(last.bottom(), 460);
    EXPECT_LT(last.bottom(), 500);
    view->setViewport({0, 0, 300, 200});
    EXPECT_EQ(view->bounds(*stage), (Rect{0, 0, 300, 200}));
    drag({100, 150}, 100'000);
    EXPECT_EQ(text().y(), 0);
}

TEST_F(NativeWebViewTest, FollowsTheLinkThatIsTapped) {
    view->loadURL(at("/pages/credits"));
    loop.advance(100);
    const Rect place = text().childAt(1)->bounds(*stage);
    // This point is over "and", before the words of the link itself: the whole paragraph answers
    // to a tap.
    const Point link{place.x + 5, place.y + 5};
    // A drag that begins on the link must not follow it, so the two paragraphs stay.
    drag(link, -100);
    EXPECT_EQ(text().numChildren(), 2);
    drag(link, 0);
    EXPECT_EQ(textAt(99), "99");
}

TEST_F(NativeWebViewTest, LosesTheFocusToWhatIsTouchedBesideIt) {
    view->assignFocus();
    // The first touch is inside a view that has the focus already, and the third is outside one
    // that has lost it. Neither is heard.
    for (const Point pixel : {Point{300, 300}, {20, 20}, {1000, 600}, {300, 300}})
        drag(pixel, 0);
    EXPECT_EQ(heard, "in out in ");
}

TEST_F(NativeWebViewTest, IsGoneInTheMiddleOfALoad) {
    view->loadURL(at("/long"));
    // The loop hasn't advanced since the load began, so whatever arrives later finds no view.
    view->dispose();
    view.reset();
    loop.advance(100);
    EXPECT_EQ(stage->numChildren(), 0);
}
