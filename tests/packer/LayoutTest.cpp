/*
 * Checks how layout sources become the XML of a library. A test writes a short source, layoutOf()
 * makes a Layout of the pack "demo" from it, and find() reads one attribute of the resulting XML
 * by an XPath. Expected numbers follow from the boxes of the few pictures declared in the fixture.
 * Other packs, components, texts and particles are known to the layout just through callbacks, so
 * the fixture decides what exists, and the last test goes through the complaints about what
 * doesn't.
 */
#include "packer/Layout.h"

#include "packer/SourceFolder.h"

using namespace packer;

namespace {

// The pack "demo" has pictures but no components, while "ui" lends it a button and two components.
// The sources are written to the folder of the base class, which is ready before the members here
// are initialized.
class LayoutTest : public SourceFolder {
protected:
    Layout layoutOf(const std::string& source) {
        // A null from library means that there is no such pack. Just the text "card_title" and the
        // particles "sparks" exist, so that other names bring a complaint.
        return Layout("demo", pictures, {write("demo.layout", source)},
                      {.library = [&](const std::string& name) { return name == "ui" ? &ui : nullptr; },
                       .component = [&](const std::string& name) { return ui.component(name); },
                       .hasText = [](const std::string& id) { return id == "card_title"; },
                       .hasParticles = [](const std::string& name) { return name == "sparks"; }});
    }

    /// The attribute at the XPath in the library that the source gives.
    std::string find(const std::string& source, const std::string& path) {
        Layout layout = layoutOf(source);
        pugi::xml_document document;
        document.load_string(layout.xml().c_str());
        // Takes the first match in the document. A path that fits nothing gives an empty string,
        // so a wrong path fails against the expected value instead of crashing.
        return document.select_node(path.c_str()).attribute().value();
    }

    // The boxes are left, top, width and height. The gem has its origin in its middle and the
    // panel at its corner, which the sums in the tests depend on. The second box of the panel has
    // the borders that don't stretch. The two coins are the frames of one picture "coin".
    const std::vector<Picture> pictures{{{}, "gem", {-10, -10, 20, 20}, {}, ""},
                                        {{}, "panel", {0, 0, 30, 30}, Box{10, 10, 10, 10}, ""},
                                        {{}, "coin.1", {0, 0, 8, 8}, {}, ""},
                                        {{}, "coin.2", {0, 0, 8, 8}, {}, ""}};
    // The word after a setting tells its type, which decides how a value is checked and which type
    // the XML gives it.
    Layout ui{"ui",
              {{{}, "button", {-50, -20, 100, 40}, {}, ""}},
              {write("ui.layout", "component ButtonComponent\n    txtLabel  text\n    btnClickEvent\n"
                                  "    btnClickData  json\n    anchorWidth  number\n    isLoud  switch\n"
                                  "component AlignmentByRegistrationComponent\n    layoutHAlignment  number\n")},
              {}};
};

} // namespace

TEST_F(LayoutTest, MeasuresAndPlaces) {
    const std::string source = R"(
container window
    box back
    ui:button  ok  at=100,80
        ButtonComponent  txtLabel="12"  btnClickEvent=Window_ok  anchorWidth=12  isLoud=true
        AlignmentByRegistrationComponent  layoutHAlignment=0.5
container box
    panel  size=150,60
    panel  middle  size=90,60  align=center  at=50,0
    gem    star  at=150,0  rotation=90  scale=2  alpha=0.5  blend=add
)";
    // The box spans its children: the first panel reaches from 0 to 150, and the star, 20 * 2 = 40
    // wide around 150, from 130 to 170 and from -20 to 20. So the width is 170 and the top -20. In
    // the window, the button reaches down to 80 + 20 = 100, which makes 120 from the top. The
    // panel is stretched by 150 / 30 = 5, and "middle" begins at 50 - 90 / 2 = 5. Turned by 90
    // degrees, the scale of 2 moves from a and d to b and c.
    const std::pair<const char*, const char*> expected[]{
        {"//container[@name='box']/@width", "170"},
        {"//container[@name='box']/@top", "-20"},
        {"//container[@name='window']/@height", "120"},
        {"//child[@reference='panel']/transform/@a", "5"},
        {"//child[@name='middle']/transform/@x", "5"},
        {"//child[@name='star']/transform/@a", "0"},
        {"//child[@name='star']/transform/@b", "2"},
        {"//child[@name='star']/transform/@c", "-2"},
        {"//child[@name='star']/color/@alpha", "0.5"},
        {"//child[@name='star']/params[@mutex='blendMode']/param/@value", "add"},
        {"//child[@name='ok']/@library", "ui"},
        {"//params[@type='ButtonComponent']/@mutex", "class"},
        {"//params[@type='AlignmentByRegistrationComponent']/@mutex", "alignment"},
        {"//param[@name='txtLabel']/@type", "string"},
        {"//param[@name='anchorWidth']/@type", "number"},
        {"//param[@name='isLoud']/@type", "boolean"},
        {"//image[@name='panel']/nineSlice/@left", "10"},
    };
    for (const auto& [path, value] : expected)
        EXPECT_EQ(find(source, path), value) << path;
}

TEST_F(LayoutTest, PlacesTextsByTheMiddleOfTheirFirstLine) {
    const std::string source = R"(
container card
    text title  "card_title"  at=50,20  width=80  font=title,20  align=center
    state intro
        title  0 x=50  0.5 x=60
)";
    // Centred at 50 with a width of 80, the text begins at 50 - 40 = 10.
    EXPECT_EQ(find(source, "//child[@name='title']/transform/@x"), "10");
    // The y of 20 is for the middle of the first line, which lies 13 below the top of the text at
    // this font size: 20 - 13 = 7.
    EXPECT_EQ(find(source, "//child[@name='title']/transform/@y"), "7");
    EXPECT_EQ(find(source, "//textField/@textString"), "card_title");
    EXPECT_EQ(find(source, "//font[@name=//textField/@font]/@size"), "20");
    // Keyframes hold the value they lead to, shifted like the place itself: 60 - 40 = 20. The
    // start at 50 isn't among them.
    EXPECT_EQ(find(source, "//property[@type='x']/keyframe/@value"), "20");
}

TEST_F(LayoutTest, TurnsStepsIntoKeyframes) {
    const std::string source = R"(
container win
    gem star  at=5,5
    gem late
    particles burst  sparks  coin
    state intro
        star   0 scale=0 alpha=0   0.25 scale=1.2 alpha=1   0.4 scale=1
        late   0.5 y=-40  1 y=0
        burst  0.25 1
)";
    // Times in the source are moments, but keyframes have durations: 0.4 - 0.25 = 0.15 for the
    // second step of the star, and 1 - 0.25 = 0.75 for the particles. What the first moment sets
    // goes to the static part. The star begins at 0 and is visible, while "late" is hidden until
    // 0.5. The particles take "coin" as both of its frames.
    const std::pair<const char*, const char*> expected[]{
        {"//static[@target='star']/@a", "0"},
        {"//static[@target='star']/@x", "5"},
        {"//static[@target='star']/@visible", "true"},
        {"//static[@target='late']/@visible", "false"},
        {"//static[@target='late']/@startFrame", "0.5"},
        {"//tween[@name='win_intro_star']/property[@type='scaleX']/keyframe[2]/@duration", "0.15"},
        {"//tween[@name='win_intro_star']/property[@type='alpha']/keyframe[1]/@duration", "0.25"},
        {"//state/tween[@target='star']/@reference", "win_intro_star"},
        {"//state/tween[@target='late']/@startFrame", "0.5"},
        {"//state/particle/@startFrame", "0.25"},
        {"//state/particle/@duration", "0.75"},
        {"//particle[@name='win_burst']/texture[2]/@name", "coin.2"},
    };
    for (const auto& [path, value] : expected)
        EXPECT_EQ(find(source, path), value) << path;
}

TEST_F(LayoutTest, MovesEvenlyInManySmallSteps) {
    const std::string source = "container reel\n"
                               "    gem strip  y=-20\n"
                               "    state spin\n"
                               "        strip  1 y=-20  evenly 2 y=60\n";
    EXPECT_EQ(find(source, "//property[@type='y']/keyframe[1]/@value"), "-10");
    EXPECT_EQ(find(source, "//property[@type='y']/keyframe[1]/@duration"), "0.125");
    EXPECT_EQ(find(source, "//property[@type='y']/keyframe[last()]/@value"), "60");
    EXPECT_EQ(find(source, "//state/tween/@duration"), "1");
}

TEST_F(LayoutTest, StaysAsItIsUntilATimeWithoutSettings) {
    const std::string source = "container win\n"
                               "    gem star\n"
                               "    state intro\n"
                               "        star  0 alpha=0  0.5 alpha=1\n"
                               "              2  3 alpha=0\n";
    // The 2 has no settings, so the alpha of 1 is held from 0.5 to 2, which takes 1.5, and fades
    // within the last second. Without it, the fading would begin at 0.5. The further indented line
    // goes on with the times of the star.
    EXPECT_EQ(find(source, "//keyframe[2]/@value"), "1");
    EXPECT_EQ(find(source, "//keyframe[2]/@duration"), "1.5");
    EXPECT_EQ(find(source, "//keyframe[3]/@duration"), "1");
}

TEST_F(LayoutTest, TextsGrowAroundThePointThatPlacesThem) {
    const std::string source = "container card\n"
                               "    text title  at=50,20  width=80  font=title,20  align=center\n"
                               "    state intro\n"
                               "        title  0 scale=0.5  1 scale=1  2 x=60\n";
    // At half the scale, half of the width lies 40 * 0.5 = 20 to the left of the point: 50 - 20 =
    // 30.
    EXPECT_EQ(find(source, "//static/@x"), "30");
    // The source gives no x at 1, so the point is halfway from 50 to 60 then. At full scale that
    // is 55 - 40 = 15, and at the end 60 - 40 = 20.
    EXPECT_EQ(find(source, "//property[@type='x']/keyframe[1]/@value"), "15");
    EXPECT_EQ(find(source, "//property[@type='x']/keyframe[2]/@value"), "20");
    EXPECT_EQ(find(source, "//property[@type='y']/keyframe[1]/@value"), "7");
}

TEST_F(LayoutTest, TemplatesMakeSymbolsInOtherPacks) {
    // This pack has no pictures. The art that a template is given must therefore be found in the
    // pack that uses the template, and the containers are made there too.
    Layout machine{"machine",
                   {},
                   {write("machine.layout", "template symbol $id $art\n"
                                            "    container reel_$id\n"
                                            "        $art\n"
                                            "    container $id\n"
                                            "        reel_$id  still\n")},
                   {}};
    Layout layout("demo", pictures, {write("demo.layout", "machine:symbol s01 gem\nmachine:symbol s02 panel")},
                  {.library = [&](const std::string&) { return &machine; }});
    pugi::xml_document document;
    document.load_string(layout.xml().c_str());
    const auto widthOf = [&](const char* symbol) {
        return document.root().first_child().find_child_by_attribute("name", symbol).attribute("width").as_int();
    };
    // The width comes up through two containers: s01 holds reel_s01, which holds the gem of 20.
    // For s02 it is the panel of 30.
    EXPECT_EQ(widthOf("s01"), 20);
    EXPECT_EQ(widthOf("s02"), 30);
}

TEST_F(LayoutTest, ListsTheFramesOfAnimatedPictures) {
    const std::string source = "flipbook spin fps=12\n"
                               "    idle  gem\n"
                               "    anim  coin  gem*3\n";
    // "coin" stands for its two frames, so the gem is the third frame, and *3 is how long it is
    // shown.
    EXPECT_EQ(find(source, "//sequence[@label='anim']/frame[2]/@reference"), "coin.2");
    EXPECT_EQ(find(source, "//sequence[@label='anim']/frame[3]/@duration"), "3");
    // The flipbook has room for its pictures together, and the gem reaches furthest to the left.
    EXPECT_EQ(find(source, "//flipbook/@left"), "-10");
}

TEST_F(LayoutTest, ASmearIsDrawnSmallAndShownWhereItsPictureIs) {
    const std::string source = "smear rush gem\n";
    // Tells which picture has to be drawn smeared under the new name.
    EXPECT_EQ(layoutOf(source).smears().at("rushPicture"), "gem");
    const auto sizeOf = [&](const char* attribute) {
        return std::stod(find(source, std::string("//container[@name='rush']/@") + attribute));
    };
    // The smear is about as wide as the gem, but more than three times as high, and reaches as far
    // up as down. Its picture has less than a quarter of that height and is stretched when shown.
    EXPECT_NEAR(sizeOf("width"), 20, 5);
    EXPECT_GT(sizeOf("height"), 60);
    EXPECT_DOUBLE_EQ(sizeOf("top"), -sizeOf("height") / 2);
    EXPECT_LT(std::stod(find(source, "//image[@name='rushPicture']/@height")), sizeOf("height") / 4);
}

TEST_F(LayoutTest, AJoinedPictureIsAsLargeAsItsParts) {
    const std::string source = "joined shownGem panel gem\n";
    // The parts keep the order in which they were written.
    EXPECT_EQ(layoutOf(source).joined().at("shownGem"), (std::vector<std::string>{"panel", "gem"}));
    EXPECT_EQ(find(source, "//image[@name='shownGem']/@left"), "-10");
    // The panel reaches from 0 to 30 and the gem from -10 to 10, so together they take -10 to 30,
    // which is 40.
    EXPECT_EQ(find(source, "//image[@name='shownGem']/@width"), "40");
}

TEST_F(LayoutTest, SaysWhatIsWrongAndWhere) {
    // The line in a complaint is part of what is checked, and it isn't always that of the wrong
    // word. A missing mask is told at the container, a circle at the reference that closes it, and
    // a mistake inside a template at the line that uses the template, not at the one within it. A
    // second thing of the same name is told where the second one stands.
    const std::pair<const char*, const char*> mistakes[]{
        {"container a\n    gme", "demo.layout:2: error: there is no picture or symbol \"gme\" in \"demo\""},
        {"container a\n    ui:knob", "demo.layout:2: error: there is no picture or symbol \"knob\" in \"ui\""},
        {"container a\n    hud:knob", "demo.layout:2: error: there is no pack \"hud\""},
        {"container a\n    gem at=5,x", "demo.layout:2: error: \"x\" is not a number"},
        {"container a\n    gem colour=red", "demo.layout:2: error: unknown setting \"colour\""},
        {"container a\n    b\ncontainer b\n    a", "demo.layout:4: error: \"a\" contains itself"},
        {"container a\ncontainer a", "demo.layout:2: error: there is another picture or symbol \"a\" in this pack"},
        {"container a\n    gem x\n    gem x", "demo.layout:3: error: \"a\" has another child \"x\""},
        {"container a\n    gem mask=x", "demo.layout:1: error: \"a\" has no child \"x\" to mask with"},
        {"container a\n    gem blend=Add", "demo.layout:2: error: \"Add\" is no blending such as add"},
        {"container a\n    text t width=5", "demo.layout:2: error: a text needs a font=NAME,SIZE"},
        {"container a\n    text t \"lost\" width=5 font=f,9", "demo.layout:2: error: there is no text \"lost\""},
        {"container a\n    particles p  rain  gem", "demo.layout:2: error: there are no particles \"rain\""},
        {"container a\n    gem\n        ButonComponent",
         "demo.layout:3: error: there is no component \"ButonComponent\""},
        {"container a\n    gem\n        ButtonComponent txtLabl=x",
         "demo.layout:3: error: ButtonComponent has no setting \"txtLabl\""},
        {"container a\n    gem\n        ButtonComponent txtLabel=lost",
         "demo.layout:3: error: there is no text \"lost\""},
        {"container a\n    gem\n        ButtonComponent anchorWidth=x", "demo.layout:3: error: \"x\" is not a number"},
        {"container a\n    gem\n        ButtonComponent isLoud=no",
         "demo.layout:3: error: isLoud is true or false, not \"no\""},
        {"container a\n    gem\n        ButtonComponent btnClickData='{a}'",
         "demo.layout:3: error: btnClickData is no JSON: {a}"},
        {"component A\n    x  colour",
         "demo.layout:2: error: a setting is a text, an event, a number, a switch or json, not a \"colour\""},
        {"container a\n    state s\n        x 0 x=1", "demo.layout:3: error: there is no child \"x\""},
        {"container a\n    gem x\n    state s\n        x 1 x=1 0.5 x=2",
         "demo.layout:4: error: the times of a motion have to grow"},
        {"container a\n    state s\n    state s", "demo.layout:3: error: \"a\" has another state \"s\""},
        {"flipbook f\n    up  gm", "demo.layout:2: error: there is no picture \"gm\" in \"demo\""},
        {"flipbook f\n    up  gem\n    up  panel", "demo.layout:3: error: \"f\" has another sequence \"up\""},
        {"smear s gm", "demo.layout:1: error: there is no picture \"gm\" in \"demo\""},
        {"button b",
         "demo.layout:1: error: a symbol is a container, a flipbook or made by a template, not a \"button\""},
        {"template t $a\n    container $a\nt", "demo.layout:3: error: expected a word for $a"},
        {"template t $a\n    container $a\n        gme\nt b",
         "demo.layout:4: error: there is no picture or symbol \"gme\" in \"demo\""},
        {"container a\n        gem\n    gem", "demo.layout:3: error: stands as far in as no line above it"},
        {"container a\n    gem \"x", "demo.layout:2: error: a quote is not closed"},
    };
    // Both steps are inside the lambda, so it doesn't matter whether a mistake is found when the
    // source is read or when the XML is written. The source gets a name of its own in the capture
    // because some compilers can't capture a structured binding directly.
    for (const auto& [source, complaint] : mistakes)
        EXPECT_EQ(complaintOf(folder, [&, &text = source] { layoutOf(text).xml(); }), complaint);
}
