#include "Measure.h"
#include "platform/display/Image.h"
#include "platform/display/NativeStage.h"
#include "platform/display/Sprite.h"
#include "platform/runtime/Device.h"

#include <SDL_render.h>

using namespace platform;

namespace {

constexpr int groups = 100;
constexpr int imagesPerGroup = 100;
constexpr int images = groups * imagesPerGroup;
constexpr int regions = 16;
constexpr double side = 8;

/// Images of one atlas that move and turn in nested containers, drawn in a real GPU context.
class Crowd {
public:
    Crowd() {
        const auto atlas = create<Texture>(create<Bitmap>(regions * 16, 16, 0xFF8000));
        std::vector<std::shared_ptr<Texture>> textures;
        for (int region = 0; region < regions; ++region)
            textures.push_back(create<Texture>(atlas, Rect{region * 16.0, 0, side, side}));
        std::shared_ptr<Container> outer = top;
        for (int group = 0; group < groups; ++group) {
            const auto container = create<Sprite>();
            container->setPosition(group % 10, 1);
            outer->addChild(container);
            // Ten containers deep, ten times.
            outer = group % 10 == 9 ? top : container;
            for (int index = 0; index < imagesPerGroup; ++index) {
                all.push_back(create<Image>(textures[index % regions]));
                container->addChild(all.back());
            }
        }
    }

    void move() {
        ++time;
        for (int index = 0; index < images; ++index) {
            all[index]->setPosition((index + time) % 1000, index % 600);
            all[index]->setRotation(index + time * 0.01);
        }
    }

    /// Walks the tree and hands over the geometry, as a frame of the display list does.
    void draw() {
        painter.begin();
        top->draw(painter, {{}, 1, "normal"});
        stage->renderer().draw(painter.drawing());
        Node::endPicture();
    }

    /// The same vertices by a bare loop, into the same call.
    void drawBare() {
        ++time;
        for (int index = 0; index < images; ++index) {
            const double angle = index + time * 0.01;
            const double sine = std::sin(angle) * side;
            const double cosine = std::cos(angle) * side;
            const double x = (index + time) % 1000;
            const double y = index % 600;
            const float left = index % regions / float(regions);
            const float right = left + 0.5f / regions;
            Vertex* vertex = &vertices[4 * index];
            const auto put = [&](double dx, double dy, float u, float v) {
                vertex->x = static_cast<float>(x + dx);
                vertex->y = static_cast<float>(y + dy);
                vertex->color = 0xFFFFFFFF;
                vertex->u = u;
                vertex->v = v;
                ++vertex;
            };
            put(0, 0, left, 0);
            put(cosine, sine, right, 0);
            put(-sine, cosine, left, 0.5f);
            put(cosine - sine, sine + cosine, right, 0.5f);
        }
        SDL_Texture* texture = all[0]->texture()->root()->handle(stage->renderer());
        SDL_RenderGeometryRaw(stage->renderer().handle(), texture, &vertices[0].x, sizeof(Vertex),
                              reinterpret_cast<const SDL_Color*>(&vertices[0].color), sizeof(Vertex), &vertices[0].u,
                              sizeof(Vertex), 4 * images, indices.data(), 6 * images, sizeof(int));
    }

    /// Has the GPU draw what was handed over, which is not what is measured.
    void finish() { stage->renderer().present(); }

    SteppedClock clock;
    Clock::Replacement replacement{clock};
    Loop loop{&clock};
    std::shared_ptr<NativeStage> stage = create<NativeStage>(1136, 640, NativeStage::Visibility::headless);
    std::shared_ptr<Sprite> top = create<Sprite>();
    std::vector<std::shared_ptr<Image>> all;
    Painter painter;
    int time = 0;
    std::vector<Vertex> vertices = std::vector<Vertex>(4 * images);
    std::vector<int> indices = [] {
        std::vector<int> all;
        for (int quad = 0; quad < images; ++quad)
            for (const int corner : {0, 1, 2, 1, 3, 2})
                all.push_back(4 * quad + corner);
        return all;
    }();
};

/// The median ratio of the times that two steps take. The moves before each, and what the GPU does with it, don't
/// count.
template <class Subject, class Baseline>
double ratioOn(Crowd& crowd, Subject subject, Baseline baseline) {
    return bench::median(41, [&] {
        const double subjectTime = bench::seconds(subject);
        crowd.finish();
        crowd.move();
        const double baselineTime = bench::seconds(baseline);
        crowd.finish();
        crowd.move();
        return subjectTime / baselineTime;
    });
}

double movingImages() {
    Crowd crowd;
    return ratioOn(crowd, [&] { crowd.draw(); }, [&] { crowd.drawBare(); });
}

/// A whole frame of the window, in which nothing moves, to the drawing of one in which everything does.
double secondFrame() {
    Crowd crowd;
    crowd.stage->addChild(crowd.top);
    const auto drawFrame = [&] { crowd.loop.advance(1000.0 / 60); };
    std::vector<double> ratios;
    for (int run = 0; run < 11; ++run) {
        crowd.move();
        const double first = bench::seconds([&] { crowd.draw(); });
        crowd.finish();
        drawFrame();
        ratios.push_back(bench::seconds(drawFrame) / first);
    }
    return *std::max_element(ratios.begin(), ratios.end());
}

double drawCalls() {
    Crowd crowd;
    crowd.draw();
    return static_cast<double>(crowd.stage->renderer().drawCalls());
}

/// What the process has grown by, in MiB, after many nodes were made and disposed of many times.
double growth() {
    const auto makeNodes = [](int times) {
        for (int time = 0; time < times; ++time) {
            const auto top = create<Sprite>();
            for (int index = 0; index < images; ++index) {
                const auto node = create<Image>(nullptr);
                node->setName("a name that needs memory of its own");
                node->addEventListener("event", bound(node.get(), [] {}));
                top->addChild(node);
            }
            top->dispose();
        }
    };
    makeNodes(10);
    const std::uint64_t before = Device::current().memory().usedPrivately;
    makeNodes(bench::runs(1000));
    const std::uint64_t after = Device::current().memory().usedPrivately;
    return (static_cast<double>(after) - static_cast<double>(before)) / (1 << 20);
}

const bool isDisplayRegistered = bench::add({"display_10000_images", "x", 2, movingImages}) &&
                                 bench::add({"display_second_frame", "x", 0.2, secondFrame}) &&
                                 bench::add({"display_draw_calls", "calls", 1, drawCalls}) &&
                                 bench::add({"display_growth", "MiB", 1, growth});

} // namespace
