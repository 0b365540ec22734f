#pragma once

#include "proto/runtime/Fields.h"

#include <memory>

namespace proto {

class Input;
class Output;
class TextInput;
class TextOutput;
enum class WireType : std::uint8_t;

/// What a message has besides its fields: those that came with the bytes and that this version doesn't know. They are
/// written back as they came, after the known ones.
struct MessageBase {
    Box<string> unknownFields;
};

/// How the values of one kind of field get into and out of a member.
struct Access {
    WireType wireType;
    Label label;
    /// Read and parse take one value, which a repeated field appends. Write and print give all that the member has.
    void (*read)(void* member, Input& in);
    void (*write)(const void* member, std::uint32_t number, Output& out);
    void (*parse)(void* member, TextInput& in);
    void (*print)(const void* member, std::string_view name, TextOutput& out);
};

struct Field {
    std::string_view name;
    std::uint32_t number;
    std::ptrdiff_t offset;
    const Access* access;
};

/// A message class at run time: its name and its fields, in the order of their declaration. There is one for each
/// class, so they are compared by address.
class Type {
public:
    /// The message class of that name, without a namespace; none when the program has none.
    static const Type* find(std::string_view name);

    Type(std::string_view name, std::shared_ptr<MessageBase> (*make)(), std::vector<Field> fields);

    std::string_view name() const { return _name; }
    std::shared_ptr<MessageBase> make() const { return _make(); }

    /// Adds what the bytes say to the message.
    void read(MessageBase& message, std::string_view bytes) const;
    string write(const MessageBase& message) const;
    void parse(MessageBase& message, std::string_view text, std::string_view file) const;
    string print(const MessageBase& message) const;

    // The same for a message inside another.
    void read(MessageBase& message, Input& in) const;
    void write(const MessageBase& message, Output& out) const;
    void parse(MessageBase& message, TextInput& in, std::string_view closing) const;
    void print(const MessageBase& message, TextOutput& out) const;

private:
    class Seen;

    std::string_view _name;
    std::shared_ptr<MessageBase> (*_make)();
    std::vector<Field> _fields;
    /// By field number: the field's place in the list, counted from 1.
    std::vector<std::uint8_t> _places;
};

/// The description of a message class.
template <class T>
const Type& typeOf();

/// Makes a message class known to Type::find.
struct Registration {
    explicit Registration(const Type& (*type)());
};

} // namespace proto
