/*
 * Reads described properties along dotted paths and writes objects as one line of text, with a
 * small class whose properties can be empty, nested or throwing.
 */
#include "sorbel/core/ObjectUtils.h"

#include "platform/runtime/Error.h"

#include <gtest/gtest.h>

using namespace platform;
using namespace sorbel;

namespace {

class Wheel : public Described<Wheel, Object> {
public:
    static void describe(Description<Wheel>& wheel) {
        wheel.property<&Wheel::name>("name")
            .property<&Wheel::size>("size")
            .property<&Wheel::inner>("inner")
            .property<&Wheel::broken>("broken");
    }
    // Stands for a getter that fails; both functions must treat it as a missing value and let no
    // exception out.
    int broken() const { throw Error("No value"); }

    std::string name;
    double size = 0;
    std::shared_ptr<Wheel> inner;
};

} // namespace

TEST(ObjectUtils, ReadsPropertiesAlongAPath) {
    const auto wheel = create<Wheel>();
    wheel->inner = create<Wheel>();
    wheel->inner->size = 1.5;
    const auto owner = record({{"wheel", wheel}, {"count", 2}});
    EXPECT_EQ(getPropertyValue(*owner, "wheel.inner.size"), Value(1.5));
    // In turn: a null object on the way, an unknown property, a property of a plain number, a
    // getter that throws and an empty path.
    for (const char* missing : {"wheel.inner.inner.size", "wheel.weight", "count.size", "wheel.broken", ""})
        EXPECT_TRUE(getPropertyValue(*owner, missing).isNone()) << missing;
}

TEST(ObjectUtils, WritesAnObjectForALogLine) {
    Wheel wheel;
    // The empty name, the size of 0, the null inner wheel and the throwing getter are all left
    // out.
    EXPECT_EQ(formatAsString(wheel), "[Wheel]");
    wheel.name = "left";
    wheel.size = 2.5;
    EXPECT_EQ(formatAsString(wheel), R"([Wheel name="left" size="2.5"])");
    // Given names replace the full list, and inner.size is dropped because inner is null.
    EXPECT_EQ(formatAsString(wheel, {"size", "inner.size"}), R"([Wheel size="2.5"])");
}
