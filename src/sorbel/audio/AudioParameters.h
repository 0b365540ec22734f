#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace sorbel {

/// Bounds in any order, and a value between them that is drawn anew when it is asked for.
class ValueRange {
public:
    ValueRange(double min, double max) : _min(min), _max(max) { randomize(); }
    /// "0.9:1.1", or one number for both bounds. What is no number counts as 0.
    static ValueRange parse(std::string_view text);

    double min() const { return _min; }
    double max() const { return _max; }
    double value() const { return _value; }

    void randomize();
    ValueRange operator*(const ValueRange& other) const { return {_min * other._min, _max * other._max}; }

private:
    double _min;
    double _max;
    double _value;
};

/// How a sound plays, as sound designers write it: "volume=0.5,pitch=0.95:1.05,loops=-1". What a set doesn't name keeps
/// its default.
class AudioParameters {
public:
    /// An unknown key is logged and left out.
    static AudioParameters parse(std::string_view paramsLine);

    /// Takes over what the other set names.
    void overrideWith(const AudioParameters& other);
    /// The same, but for the volume: the two are multiplied.
    void overrideButMultiplyVolume(const AudioParameters& other);
    void randomizeValues();

    /// Milliseconds.
    std::uint32_t delay() const { return milliseconds(Kind::delay); }
    std::uint32_t every() const { return milliseconds(Kind::every); }
    std::uint32_t fadeIn() const { return milliseconds(Kind::fadeIn); }
    std::uint32_t fadeOut() const { return milliseconds(Kind::fadeOut); }

    double volume() const { return value(Kind::volume); }
    double pitch() const { return value(Kind::pitch); }
    double pan() const { return value(Kind::pan); }
    /// Whether the set names a pitch, be it the default.
    bool hasPitch() const { return at(Kind::pitch).has_value(); }

    /// How often the sound plays in a row; -1 for ever.
    int loops() const { return rounded(Kind::loops); }
    /// How many instances of the sound may play at once; any number when it is below 0.
    int maxInstances() const { return rounded(Kind::maxInstances); }
    /// Music steps back while a sound above 0 plays.
    int priority() const { return rounded(Kind::priority); }

    /// All values in one line, for the log.
    std::string toText() const;

private:
    enum class Kind { delay, volume, every, fadeIn, fadeOut, pitch, pan, loops, maxInstances, priority };
    struct KindInfo {
        std::string_view key;
        double initial;
    };
    static constexpr std::array<KindInfo, 10> kinds{{{"delay", 0},
                                                     {"volume", 1},
                                                     {"every", 0},
                                                     {"fadeIn", 0},
                                                     {"fadeOut", 0},
                                                     {"pitch", 1},
                                                     {"pan", 0},
                                                     {"loops", 0},
                                                     {"maxInstances", 1},
                                                     {"priority", 0}}};

    const std::optional<ValueRange>& at(Kind kind) const { return _ranges[static_cast<std::size_t>(kind)]; }
    double value(Kind kind) const;
    std::uint32_t milliseconds(Kind kind) const;
    int rounded(Kind kind) const;

    std::array<std::optional<ValueRange>, kinds.size()> _ranges;
};

} // namespace sorbel
