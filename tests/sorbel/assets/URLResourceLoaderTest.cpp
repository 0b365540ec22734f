/*
 * Lets a picture asset fetch a PNG from a test server and checks what it reports: ready, failed or
 * timed out. load() lets go of the picture, listens anew, asks for it and advances the loop for
 * the time it is given.
 */
#include "sorbel/assets/URLResourceLoader.h"

#include "sorbel/assets/AssetFixture.h"
#include "sorbel/assets/BitmapAsset.h"

using namespace platform;
using namespace sorbel;

namespace {

/// A picture that is fetched by itself, and what is heard of it.
class URLResourceLoaderTest : public AssetFixture {
protected:
    URLResourceLoaderTest() {
        files::write(served / "portrait.png", png(8, 8));
        portrait->setResourceLoader(create<URLResourceLoader>(baseUrl() + "/portrait.png"));
    }

    /// Fetches the picture anew, and answers what was heard of it in that time.
    std::string load(double ms) {
        // The first load comes here with nothing held yet. The second expects a single "ready ",
        // so the listeners of the round before must be gone by then.
        portrait->release();
        heard.clear();
        portrait->assetReadySignal.add([this] { heard += "ready "; });
        portrait->loadingFailureSignal.add([this] { heard += "failed "; });
        portrait->loadingTimedOutSignal.add([this] { heard += "timed out "; });
        portrait->retain();
        loop.advance(ms);
        return heard;
    }

    std::shared_ptr<BitmapAsset> portrait = create<BitmapAsset>("portrait");
    std::string heard;
};

} // namespace

TEST_F(URLResourceLoaderTest, FetchesAPictureAsOftenAsItIsWanted) {
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(load(100), "ready ");
        EXPECT_EQ(portrait->texture()->width(), 4) << "In units of the default art";
    }
    // Asking for a picture that is already there answers without a turn of the loop. The one
    // release below then drops the texture in spite of two retains.
    portrait->retain();
    EXPECT_EQ(heard, "ready ready ");
    portrait->release();
    EXPECT_EQ(portrait->texture(), nullptr);
}

TEST_F(URLResourceLoaderTest, SaysThatThereIsNoPicture) {
    for (const char* fault : {"status=404", "body=cut"}) {
        server.faults().order(std::string("content ") + fault);
        EXPECT_EQ(load(100), "failed ") << fault;
    }
    // Nothing is heard up to 9.5 s; by 10.5 s the wait is over, and the timeout is reported before
    // the failure.
    server.faults().order("content body=stalled");
    EXPECT_EQ(load(9500), "");
    loop.advance(1000);
    EXPECT_EQ(heard, "timed out failed ");
}

TEST_F(URLResourceLoaderTest, TakesNoMoreThanItWasTold) {
    // The signature and header chunk of a PNG take 33 bytes by themselves, so a limit of 20 is
    // passed.
    portrait->setResourceLoader(
        create<URLResourceLoader>(baseUrl() + "/portrait.png", URLResourceLoader::defaultTimeout, 20));
    EXPECT_EQ(load(100), "failed ");
}

TEST_F(URLResourceLoaderTest, DropsWhatComesTooLate) {
    // Released before the loop turns, so the answer comes when nobody wants it.
    portrait->retain();
    portrait->release();
    loop.advance(100);
    EXPECT_EQ(portrait->state(), AssetState::notReady);
    EXPECT_EQ(portrait->texture(), nullptr);
}
