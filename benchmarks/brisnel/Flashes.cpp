#include "GameFrames.h"
#include "brisnel/slots/machine/MachineModeView.h"
#include "platform/display/Bitmap.h"
#include "platform/files/Files.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <deque>
#include <set>

using namespace brisnel;
using platform::Shared;

namespace {

constexpr int picturesPerSecond = 60;

/// How light each twentieth of the width by a twentieth of the height is, from 0, black, to 1, white.
using Light = std::array<std::array<double, 20>, 20>;

double lightOf(std::uint8_t channel) {
    const double value = channel / 255.0;
    return value <= 0.04045 ? value / 12.92 : std::pow((value + 0.055) / 1.055, 2.4);
}

Light lightOf(const platform::Bitmap& picture) {
    static const auto table = [] {
        std::array<double, 256> light{};
        for (std::size_t channel = 0; channel < light.size(); ++channel)
            light[channel] = lightOf(static_cast<std::uint8_t>(channel));
        return light;
    }();
    Light light{};
    const int width = picture.width() / 20, height = picture.height() / 20;
    for (int y = 0; y < 20 * height; ++y)
        for (int x = 0; x < 20 * width; ++x) {
            const std::uint8_t* const pixel = picture.pixel(x, y);
            light[y / height][x / width] +=
                (0.2126 * table[pixel[0]] + 0.7152 * table[pixel[1]] + 0.0722 * table[pixel[2]]) / (width * height);
        }
    return light;
}

/// Counts how often a part of the picture flashes: it gets darker and lighter again, or the other way round, by a tenth
/// of white at the least. Where even the darker is nearly white, nobody sees it.
class FlashCounter {
public:
    void see(double light) {
        constexpr double least = 0.1, nearlyWhite = 0.8;
        ++_pictures;
        _darkest = std::min(_darkest, light);
        _lightest = std::max(_lightest, light);
        const bool getsDarker = _direction >= 0 && _lightest - light >= least && light < nearlyWhite;
        const bool getsLighter = _direction <= 0 && light - _darkest >= least && _darkest < nearlyWhite;
        if (!getsDarker && !getsLighter)
            return;
        _direction = getsDarker ? -1 : 1;
        _darkest = _lightest = light;
        _changes.push_back(_pictures);
        while (_changes.front() <= _pictures - picturesPerSecond)
            _changes.pop_front();
        _mostChanges = std::max(_mostChanges, _changes.size());
    }
    /// The most within a second.
    double most() const { return static_cast<double>(_mostChanges) / 2; }

private:
    int _pictures = 0;
    /// Since the last change, which went that way.
    double _darkest = 1, _lightest = 0;
    int _direction = 0;
    /// In which pictures of the last second it changed.
    std::deque<int> _changes;
    std::size_t _mostChanges = 0;
};

/// What is large enough to harm somebody: 15 % of the width by 20 % of the height, wherever that lies.
class Flashes {
public:
    void see(const Light& light) {
        for (std::size_t top = 0; top < _blocks.size(); ++top)
            for (std::size_t left = 0; left < _blocks[top].size(); ++left) {
                double sum = 0;
                for (std::size_t y = top; y < top + 4; ++y)
                    for (std::size_t x = left; x < left + 3; ++x)
                        sum += light[y][x];
                _blocks[top][left].see(sum / 12);
            }
    }
    double most() const {
        double most = 0;
        for (const auto& row : _blocks)
            for (const FlashCounter& block : row)
                most = std::max(most, block.most());
        return most;
    }

private:
    std::array<std::array<FlashCounter, 18>, 17> _blocks;
};

Options smallScreen() {
    Options options;
    options.width = 568;
    options.height = 320;
    return options;
}

/// Films the game for as long as that holds.
double flashesWhile(GameFrames& game, const std::function<bool()>& goesOn) {
    Flashes flashes;
    while (goesOn()) {
        game.advance(1000.0 / picturesPerSecond);
        flashes.see(lightOf(*game.stage().picture()));
    }
    return flashes.most();
}

/// Films some spins of a machine, each by itself.
double flashesOn(const std::string& machine) {
    GameFrames game(smallScreen());
    game.enter(machine);
    const auto view = game.screen().getChildViewsByClass<MachineModeView>().at(0);
    bool isDone = false;
    view->bindEvent(MachineModeView::SPIN_DONE, [&] { isDone = true; });
    double most = 0;
    for (int spin = 0; spin < bench::runs(3); ++spin) {
        isDone = false;
        const Shared<MachineModeModel> model;
        model->evaluator().compute(proto::Gaffe());
        view->startSpin(model->evaluator().lastResult());
        most = std::max(most, flashesWhile(game, [&] { return !isDone; }));
    }
    return most;
}

/// A great moment of the game, and how a player comes to it.
struct Moment {
    const char* name;
    const char* machine;
    std::vector<const char*> way;
    int seconds;
};
const Moment moments[] = {
    {"huge_win", "s1g1m1", {"next 25 22 29 1 36", "tap btn_spin", "tap btn_stop"}, 8},
    {"free_spins", "s1g1m1", {"next free_spins", "tap btn_spin", "tap btn_stop"}, 6},
    {"new_level", "s1g1m1", {"send ProgressionEvent_XPEarned {\"points\":300}"}, 2},
    {"new_machine", "s1g1m1", {"send ProgressionEvent_XPEarned {\"points\":300}", "tap btnClose"}, 2},
    {"raining_money",
     "s1g2m1",
     {"next raining_money", "tap btn_spin", "expect txtTutorial", "tap CloudEffects_2/button"},
     5}};

double flashesIn(const Moment& moment) {
    GameFrames game(smallScreen());
    game.enter(moment.machine);
    for (const char* step : moment.way)
        game.carryOut(step);
    int pictures = 0;
    return flashesWhile(game, [&] { return pictures++ < moment.seconds * picturesPerSecond; });
}

/// Each machine has a configuration of its reels, "s1g1m1_reels". Those of former releases lie there, too.
std::set<std::string> machines() {
    std::set<std::string> machines;
    for (const auto& file : platform::files::list(PACKED_CONTENT "/downloads/config")) {
        const std::string name = file.filename();
        const std::string machine = name.substr(0, name.find('_'));
        if (name.starts_with(machine + "_reels"))
            machines.insert(machine);
    }
    return machines;
}

/// More can harm people with photosensitive epilepsy.
constexpr double mostFlashes = 3;

const bool registered = std::ranges::all_of(machines(),
                                            [](const std::string& machine) {
                                                return bench::add({"flashes_on_" + machine, "/s", mostFlashes,
                                                                   [machine] { return flashesOn(machine); }});
                                            }) &&
                        std::ranges::all_of(moments, [](const Moment& moment) {
                            return bench::add({std::string("flashes_in_") + moment.name, "/s", mostFlashes,
                                               [&moment] { return flashesIn(moment); }});
                        });

} // namespace
