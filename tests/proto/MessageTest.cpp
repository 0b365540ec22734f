/*
 * Tests a protocol buffer library by three routes: its messages against the bytes and text of the
 * installed protoc, bytes and sources written out by hand against exact results, and damaged input
 * against the errors it raises. Most round trips start from one text, which is parsed into a
 * message, written to bytes, read back and printed again. The sources with definitions, tables and
 * includes are encoded and compared with what protoc makes of the same message spelled out in
 * full. Calls that should fail run through a helper that turns an Error into its message, so the
 * wording of errors is part of what is tested.
 */
#include "proto/MachineMode.h"
#include "proto/runtime/Describe.h"
#include "proto/runtime/Text.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <functional>
#include <sstream>

namespace proto {
namespace {

using namespace std::string_literals;

// Holds itself both in a list and as an optional field, so that the tests can build messages
// nested or repeated to any size.
struct Item : Message<Item> {
    REQUIRED(string, id, 1);
    REPEATED(Item, items, 2);
    OPTIONAL(Item, next, 3);
};

struct Sample : Message<Sample> {
    // The gap between GREEN, which is 1, and BLUE leaves numbers such as 5 that fit the type but
    // have no name.
    enum Colour : int32 { RED, GREEN, BLUE = 100 };

    REQUIRED(string, text, 1);
    OPTIONAL(int32, int32s, 2);
    OPTIONAL(int64, int64s, 3);
    // The last argument is the value that an absent field reads as, here 7; it is not written
    // unless it is set.
    OPTIONAL(uint32, uint32s, 4, 7);
    OPTIONAL(uint64, uint64s, 5);
    OPTIONAL(sint32, sint32s, 6);
    OPTIONAL(bool, flag, 7, true);
    OPTIONAL(float, single, 8);
    OPTIONAL(double, real, 9);
    OPTIONAL(Colour, colour, 10);
    OPTIONAL(Item, item, 11);
    REPEATED(uint32, numbers, 12);
    REPEATED(string, texts, 13);
    REPEATED(Item, items, 14);
    REPEATED(Colour, colours, 15);
    // A number above 15 needs a tag of more than one byte: 1000 with wire type 2 gives 8002, which
    // takes two.
    OPTIONAL(string, late, 1000);
};

// Shares numbers 1 and 4 with Sample and knows none of its other fields, as a reader of an older
// schema would. Its uint32s has no default of 7.
struct OldSample : Message<OldSample> {
    REQUIRED(string, text, 1);
    OPTIONAL(uint32, uint32s, 4);
};

/// Fields in another order than that of their numbers.
struct Shuffled : Message<Shuffled> {
    REQUIRED(uint32, third, 3);
    REQUIRED(uint32, first, 1);
};

// A file that is absent or can't be opened gives an empty string and no error.
string contentOf(const std::filesystem::path& file) {
    std::stringstream content;
    content << std::ifstream(file, std::ios::binary).rdbuf();
    return content.str();
}

/// What `protoc --encode` or `--decode` makes of its input, by a schema of the project.
string protoc(const char* does, const char* message, const string& input,
              const char* schema = "tests/proto/sample.proto") {
    // The process number keeps test processes that run at the same time out of each other's files.
    const std::filesystem::path folder = testing::TempDir() + "/proto_test_" + std::to_string(getpid());
    std::filesystem::create_directory(folder);
    // The stream is a temporary, so it is flushed and closed at the end of this statement, before
    // the command reads the file.
    std::ofstream(folder / "in", std::ios::binary) << input;
    const string command = fmt::format("protoc -I {0} --{1}={2} {0}/{3} < {4}/in > {4}/out", PROJECT_FOLDER, does,
                                       message, schema, folder.string());
    // A failed command is recorded but doesn't stop the function, so the folder is still removed
    // and the caller goes on with whatever output there is.
    EXPECT_EQ(std::system(command.c_str()), 0);
    const string output = contentOf(folder / "out");
    std::filesystem::remove_all(folder);
    return output;
}

// Both the input of tests and their expected output, so it must match protoc's style to the
// letter: two spaces of indent, escaped quotes, fields in the order in which Sample declares them.
// Several values sit at the limits of their types, such as 4294967295 for uint32, and the empty
// text and the 0 in the lists must survive as elements.
constexpr const char* full = R"(text: "it\'s \"quoted\"\n"
int32s: -2147483648
int64s: -1
uint32s: 4294967295
uint64s: 18446744073709551615
sint32s: -3
flag: false
single: 0.7
real: -1.5e-30
colour: BLUE
item {
  id: "1"
  items {
    id: "1.1"
  }
  items {
    id: "1.2"
  }
  next {
    id: "2"
  }
}
numbers: 0
numbers: 300
texts: ""
texts: "two"
items {
  id: ""
}
colours: GREEN
colours: BLUE
late: "last"
)";

// Only an Error is turned into text. Any other exception passes through and fails the test, which
// is what the test of random damage relies on.
string problemOf(const std::function<void()>& action) {
    try {
        action();
    } catch (const Error& error) {
        return error.what();
    }
    return "none";
}

} // namespace

TEST(Message, HasTheBytesAndTheTextThatProtocGives) {
    const auto sample = parse<Sample>(full, "sample");
    const string bytes = protoc("encode", "Sample", print(sample));
    // Each direction is compared with protoc separately, since a mistake made alike in write and
    // read would cancel out in a mere round trip.
    EXPECT_EQ(write(sample), bytes);
    EXPECT_EQ(read<Sample>(bytes), sample);
    EXPECT_EQ(print(sample), protoc("decode", "Sample", bytes));
    EXPECT_EQ(print(sample), full);
}

TEST(Message, ReadsRepeatedNumbersPackedToo) {
    // In packed form the numbers follow each other without tags and differ in length: 1 takes one
    // byte, 300 two and 70000 three. The reader must find each end from the bytes themselves.
    const auto sample =
        read<Sample>(protoc("encode", "PackedSample", "numbers: [1, 300, 70000] colours: [GREEN, BLUE]"));
    EXPECT_EQ(sample.numbers, (std::vector<uint32>{1, 300, 70000}));
    EXPECT_EQ(sample.colours, (std::vector{Sample::GREEN, Sample::BLUE}));
}

TEST(Message, TellsAbsentFieldsFromThoseWithTheirDefault) {
    Sample sample;
    EXPECT_FALSE(sample.uint32s.has());
    EXPECT_EQ(sample.uint32s, 7u);
    EXPECT_TRUE(sample.flag);
    // A float without a default of its own reads as NaN when absent, not as 0.
    EXPECT_TRUE(std::isnan(sample.single));
    // Reading through an absent message gives an empty one and doesn't make the field present;
    // set() below does that.
    EXPECT_EQ(sample.item->id, "");

    // Zero is neither the default nor absence: the field must be written and come back as 0, not
    // as 7.
    sample.uint32s = 0;
    sample.item.set().id = "x";
    const Sample copy = read<Sample>(write(sample));
    EXPECT_TRUE(copy.uint32s.has());
    EXPECT_EQ(copy.uint32s, 0u);
    EXPECT_EQ(copy.item->id, "x");
    EXPECT_FALSE(copy.flag.has());

    sample.uint32s.clear();
    EXPECT_EQ(sample.uint32s, 7u);
    EXPECT_FALSE(sample == copy);
}

TEST(Message, WritesFieldsInTheOrderOfTheirDeclaration) {
    // 0x18 is the tag of field 3 and 0x08 that of field 1, both varints, so field 3 comes first
    // although its number is higher.
    EXPECT_EQ(write(Shuffled{.third = 3, .first = 1}), "\x18\x03\x08\x01");
}

TEST(Message, KeepsFieldsThatItDoesNotKnow) {
    // Passes the full message through a type that knows two of its fields. The rest must be
    // carried along unread and written again for Sample to find it.
    auto old = read<OldSample>(write(parse<Sample>(full, "sample")));
    old.text = "changed";
    auto sample = read<Sample>(write(old));
    EXPECT_EQ(sample.text, "changed");
    sample.text = "it's \"quoted\"\n";
    EXPECT_EQ(print(sample), full);

    // 0x50 is the tag of field 10, the colour, and 5 is none of its names; such a value must come
    // out again unchanged. The suffix s keeps the zero byte, at which a plain literal would end.
    EXPECT_EQ(write(read<Sample>("\x0a\0\x50\x05"s)), "\x0a\0\x50\x05"s);
}

TEST(Message, RefusesDamagedBytes) {
    // In order: a text given twice, the same inside item (0x5a is field 11), a length of 5 with
    // one byte left, a length of 2^64 - 1 that would overflow if added to a position, a tag
    // without its value, and the wire types 3 and 7.
    const std::pair<string, string> cases[] = {
        {{"\x0a\x01\x61\x0a\x01\x62"}, "Bad data format: Sample.text cannot be set twice."},
        {{"\x5a\x06\x0a\x01\x61\x0a\x01\x62"}, "Bad data format: Item.id cannot be set twice."},
        {{"\x0a\x05\x61"}, "Bad data format: Sample is cut short or damaged."},
        {{"\x0a\xff\xff\xff\xff\xff\xff\xff\xff\xff\x01"}, "Bad data format: Sample is cut short or damaged."},
        {{"\x10"}, "Bad data format: Sample is cut short or damaged."},
        {{"\x0b"}, "Invalid wire type: 3"},
        {{"\x0f"}, "Invalid wire type: 7"},
    };
    for (const auto& [bytes, problem] : cases)
        EXPECT_EQ(problemOf([&] { read<Sample>(bytes); }), problem);
}

TEST(Message, RefusesMessagesNestedWithoutEnd) {
    Item item;
    // Every pass wraps the last item in a new one, which ends in 200 levels below the outermost.
    for (int i = 0; i < 200; ++i)
        item = Item{.items = {item}};
    EXPECT_EQ(problemOf([&] { read<Item>(write(item)); }), "Bad data format: messages nested too deep.");
}

TEST(Message, RefusesListsWithoutEnd) {
    // Two bytes each, and many times that in memory.
    Item many{.items = std::vector<Item>(300)};
    // Makes 300 + 300 * 300 = 90300 elements, just under the limit. Two of these make 180602,
    // though no single list has more than 300: the count runs over the whole message.
    many = Item{.items = std::vector<Item>(300, many)};
    EXPECT_EQ(read<Item>(write(many)), many);
    EXPECT_EQ(problemOf([&] { read<Item>(write(Item{.items = {many, many}})); }),
              "Bad data format: more than 100000 elements in lists.");
}

TEST(Message, SurvivesAnyDamage) {
    const string bytes = write(parse<Sample>(full, "sample"));
    for (std::size_t at = 0; at < bytes.size(); ++at) {
        // Cuts the bytes at every length short of the whole. Either outcome, a message or an
        // Error, is accepted here.
        problemOf([&] { read<Sample>(bytes.substr(0, at)); });
        // As changes by exclusive or, these flip the lowest bit, the three bits of a wire type in
        // a tag, the bit that continues a varint, and the whole byte.
        for (const char change : {'\x01', '\x07', '\x80', '\xff'}) {
            string damaged = bytes;
            damaged[at] ^= change;
            // Whatever is still accepted after the damage must also be fit to be written.
            problemOf([&] { write(read<Sample>(damaged)); });
        }
    }
}

// In the table below, row 'd' has no second cell and so keeps 'c' for $leaf. The definition of
// last inside the table holds from row 'f' on, so only that row gains 'e'; the rows before it see
// the empty one. Going by $leaf visits just the rows with a cell there, 'c' and 'g'.
TEST(Message, IsEncodedFromASourceThatNamesIt) {
    const auto encode = [](const string& source) { return encodeSource(source, "a.txt"); };
    EXPECT_EQ(
        encode("# proto-message: Item\nid: 'a' # a comment\nitems: [{id: 'b'}, {id: 'c'}]\nitems { id: '\\t\\007' }"),
        protoc("encode", "Item", "id: 'a' items { id: 'b' } items { id: 'c' } items { id: '\\t\\007' }"));

    // The id is given last in the source but comes first in the bytes, as the order is that of the
    // declaration.
    EXPECT_EQ(encode("# proto-message: Item\ndefine leaf { id: 'b' }\ndefine two { items { leaf } items { leaf } "
                     "}\ntwo id: 'a'"),
              protoc("encode", "Item", "id: 'a' items { id: 'b' } items { id: 'b' }"));

    // A definition is worked out where it is used, with the names as they stand then. The text
    // gets 3 * 2000 = 6000; after bet becomes 7, win is 7 * 1.5 = 10.5, which is rounded to 11.
    EXPECT_EQ(encode("# proto-message: Sample\ndefine bet { 20 * 100 }\ndefine win { bet * 1.5 }\n"
                     "text: 3 * bet\ndefine bet { 7 }\nuint32s: win"),
              protoc("encode", "Sample", "text: '6000' uint32s: 11"));

    // A cell stands until another row has one in its column. Some rows come in again for another column.
    EXPECT_EQ(encode("# proto-message: Item\nid: 'a' define rows {\n  $id $leaf # names\n  'b' 'c'\n  'd'\n"
                     "  define last { items { id: 'e' } }\n  'f' 'g'\n}\ndefine last { }\n"
                     "each $id in rows { items { id: $id items { id: $leaf } last } }\n"
                     "each $leaf in rows { items { id: $leaf } }"),
              protoc("encode", "Item",
                     "id: 'a' items { id: 'b' items { id: 'c' } } items { id: 'd' items { id: 'c' } }"
                     "items { id: 'f' items { id: 'g' } items { id: 'e' } } items { id: 'c' } items { id: 'g' }"));

    const auto folder = std::filesystem::path(testing::TempDir()) / "included";
    std::filesystem::create_directories(folder);
    // What an included file defines stays known after the include: the source below uses leaf
    // itself.
    std::ofstream(folder / "shared.part") << "define leaf { id: 'b' }\nitems { leaf }";
    std::ofstream(folder / "wrong.part") << "\nname: 'b'";
    const auto including = [&](const string& file) {
        // Only the folder of this name matters for finding the included file; a.txt itself is
        // never created.
        return proto::encodeSource("# proto-message: Item\ninclude '" + file + "' items { leaf } id: 'a'",
                                   (folder / "a.txt").string());
    };
    EXPECT_EQ(including("shared.part"), protoc("encode", "Item", "id: 'a' items { id: 'b' } items { id: 'b' }"));
    try {
        including("wrong.part");
        FAIL();
    } catch (const proto::Error& error) {
        // The error names the included file and counts its lines from its own start, where the
        // empty first line makes it 2.
        EXPECT_EQ(error.what(), (folder / "wrong.part").string() + ":2: error: Item has no field 'name'");
    }

    // Lines count from 1, with the naming comment as the first. A wrong cell is reported where it
    // stands in the table, a wrong field in the body of each where the body has it, and a missing
    // id at the closing brace.
    const std::pair<string, string> cases[] = {
        {"# proto-message: Item\ndefine loop { loop }\nloop", "a.txt:2: error: 'loop' stands for itself"},
        {"id: 'a'", "a.txt:1: error: '# proto-message: ' and the name of a message expected"},
        {"# proto-message: Thing\n", "a.txt:1: error: '# proto-message: ' and the name of a message expected"},
        {"# proto-message: Item\nid: 'a'\nname: 'b'", "a.txt:3: error: Item has no field 'name'"},
        {"# proto-message: Item\nid: 'a'\n id: 'b'", "a.txt:3: error: Item.id cannot be set twice"},
        {"# proto-message: Item\nitems {\n}\n id: 'b'", "a.txt:3: error: the Item that ends here has no 'id'"},
        {"# proto-message: Item\n\nid: a", "a.txt:3: error: a text in quotes expected, not 'a'"},
        {"# proto-message: Item\n\nid: 'a", "a.txt:3: error: a text without its closing quote"},
        {"# proto-message: Sample\ntext: '' uint32s: -1", "a.txt:2: error: a number that fits here expected, not '-1'"},
        {"# proto-message: Sample\ntext: '' uint32s: 70000 * 70000", "a.txt:2: error: 4900000000 doesn't fit here"},
        {"# proto-message: Sample\ntext: '' colour: PINK", "a.txt:2: error: 'PINK' is none of RED, GREEN, BLUE"},
        {"# proto-message: Item\nid: 'a' items { id: 'b'", "a.txt:2: error: '}' expected, not the end"},
        {"# proto-message: Item\neach $id in rows { }", "a.txt:2: error: there is no table 'rows'"},
        {"# proto-message: Item\nid: 'a' define rows { $id\n 'b'\n c\n}\neach $id in rows { items { id: $id } }",
         "a.txt:4: error: a text in quotes expected, not 'c'"},
        {"# proto-message: Item\nid: 'a' define rows { $id\n 'b'\n}\neach $id in rows {\n name: $id }",
         "a.txt:6: error: Item has no field 'name'"},
    };
    for (const auto& [source, problem] : cases)
        EXPECT_EQ(problemOf([&] { encode(source); }), problem);
}

TEST(MachineMode, IsReadAlikeByOthers) {
    const std::filesystem::path source = PROJECT_FOLDER "/content/downloads/config/s1g1m1_freespins_math.message";
    const string bytes = encodeSource(contentOf(source), source.string());
    const string decoded =
        protoc("decode", "reference.MachineModeDescription", bytes, "benchmarks/proto/machine.proto");
    // Both sides go through the same print, so protoc's own way of spelling numbers or text can't
    // make them differ; only the values can.
    EXPECT_EQ(print(parse<MachineModeDescription>(decoded, "decoded")), print(read<MachineModeDescription>(bytes)));
}

} // namespace proto
