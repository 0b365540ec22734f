/*
 * Turns the field declarations of a message into a table, by which untyped code can read, write,
 * parse and print it. typeOf() builds the table once, fieldOf() gives a field its offset and its
 * accessTo entry, and that entry hands values to the Codec of the field's type. The Codec for
 * messages goes back to typeOf(), so nested messages take the same path. Bytes are written back to
 * front: contents, then length, then tag.
 */
#pragma once

// Makes the tables of the messages that are declared above. The build compiles it once for each file of messages.

#include "proto/runtime/Message.h"
#include "proto/runtime/Names.h"
#include "proto/runtime/Text.h"
#include "proto/runtime/Wire.h"

namespace proto {

/// How a value gets into and out of bytes and text: this one is for messages.
template <class T>
struct Codec {
    static constexpr WireType wireType = WireType::delimited;

    static void read(Input& in, T& value) {
        Input nested = in.nested();
        typeOf<T>().read(value, nested);
    }
    static void write(Output& out, const T& value) {
        // The contents go out before their length, so the length is simply what has been added
        // since and needs no second pass.
        const std::size_t former = out.written().size();
        typeOf<T>().write(value, out);
        out.varint(out.written().size() - former);
    }
    static void parse(TextInput& in, T& value) {
        in.expect("{");
        typeOf<T>().parse(value, in, "}");
    }
    static void print(TextOutput& out, std::string_view name, const T& value) {
        out.open(name);
        typeOf<T>().print(value, out);
        out.close();
    }
};

template <std::integral T>
struct Codec<T> {
    static constexpr WireType wireType = WireType::varint;

    static void read(Input& in, T& value) { value = static_cast<T>(in.varint()); }
    // The detour through int64 extends the sign, as protobuf wants it: an int32 of -1 becomes 64
    // one bits, ten bytes long, which read() cuts back to -1.
    static void write(Output& out, T value) {
        out.varint(static_cast<std::uint64_t>(static_cast<std::int64_t>(value)));
    }
    static void parse(TextInput& in, T& value) { in.takeNumber(value); }
    static void print(TextOutput& out, std::string_view name, T value) { out.number(name, value); }
};

// Only the bytes differ from int32: zigzag sends -1 as 1, 1 as 2 and -2 as 3, one byte each. The
// text form stays a plain number.
template <>
struct Codec<sint32> : Codec<int32> {
    static void read(Input& in, int32& value) {
        value = protozero::decode_zigzag32(static_cast<std::uint32_t>(in.varint()));
    }
    static void write(Output& out, int32 value) { out.varint(protozero::encode_zigzag32(value)); }
};

/// Numbers that the enumeration has no name for are kept; so its underlying type is int32.
template <class T>
    requires std::is_enum_v<T>
struct Codec<T> {
    static_assert(std::same_as<std::underlying_type_t<T>, int32>);
    static constexpr WireType wireType = WireType::varint;

    static void read(Input& in, T& value) { value = static_cast<T>(in.varint()); }
    static void write(Output& out, T value) { Codec<int32>::write(out, value); }
    static void parse(TextInput& in, T& value) { value = static_cast<T>(in.takeName(valueNames<T>)); }
    static void print(TextOutput& out, std::string_view name, T value) { out.name(name, value, valueNames<T>); }
};

template <std::floating_point T>
struct Codec<T> {
    static constexpr WireType wireType = sizeof(T) == 4 ? WireType::fixed32 : WireType::fixed64;

    static void read(Input& in, T& value) { value = in.fixed<T>(); }
    static void write(Output& out, T value) { out.fixed(value); }
    static void parse(TextInput& in, T& value) { in.takeNumber(value); }
    static void print(TextOutput& out, std::string_view name, T value) { out.number(name, value); }
};

template <>
struct Codec<string> {
    static constexpr WireType wireType = WireType::delimited;

    static void read(Input& in, string& value) { value = in.delimited(); }
    static void write(Output& out, const string& value) {
        out.bytes(value);
        out.varint(value.size());
    }
    static void parse(TextInput& in, string& value) { value = in.takeQuoted(); }
    static void print(TextOutput& out, std::string_view name, const string& value) { out.quoted(name, value); }
};

// Functions that take the member without its type and cast it back. Reading and parsing get their
// place from Kind::next: a required member is overwritten, an optional one made present, a
// repeated one grown by an element.
template <class Kind>
constexpr Access accessTo = [] {
    using Member = typename Kind::Member;
    using Value = Codec<typename Kind::Type>;
    return Access{
        .wireType = Value::wireType,
        .label = Kind::label,
        .read = [](void* member, Input& in) { Value::read(in, Kind::next(*static_cast<Member*>(member))); },
        .write =
            [](const void* member, std::uint32_t number, Output& out) {
                const auto values = Kind::values(*static_cast<const Member*>(member));
                // Backwards, so that the elements end up in their order, and each tag after its
                // value, so that it ends up before it. An absent optional field has no values here
                // and leaves no bytes.
                for (auto value = values.rbegin(); value != values.rend(); ++value) {
                    Value::write(out, *value);
                    out.tag(number, Value::wireType);
                }
            },
        .parse = [](void* member, TextInput& in) { Value::parse(in, Kind::next(*static_cast<Member*>(member))); },
        .print =
            [](const void* member, std::string_view name, TextOutput& out) {
                for (const auto& value : Kind::values(*static_cast<const Member*>(member)))
                    Value::print(out, name, value);
            },
    };
}();

template <class Kind, class T>
Field fieldOf(const T& message, const Declaration<Kind, T>& declaration) {
    const void* const member = &(message.*declaration.member);
    const void* const start = static_cast<const MessageBase*>(&message);
    return {declaration.name, declaration.number, static_cast<const char*>(member) - static_cast<const char*>(start),
            &accessTo<Kind>};
}

// nextPlace() for the last place gives the number of fields, say 3, and the sequence 0, 1, 2 then
// picks each declaration. The codecs call typeOf() only when a value is handled, not while the
// table is made, so a message may contain its own class.
template <class T>
const Type& typeOf() {
    static const Type type = []<int... place>(std::integer_sequence<int, place...>) {
        const T empty;
        return Type(typeName<T>(), [] { return std::shared_ptr<MessageBase>(std::make_shared<T>()); },
                    {fieldOf(empty, T::declaration(Place<place>()))...});
    }(std::make_integer_sequence<int, decltype(T::nextPlace(LastPlace()))::value>());
    return type;
}

} // namespace proto
