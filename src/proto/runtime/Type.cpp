#include "proto/runtime/Type.h"

#include "proto/runtime/Text.h"
#include "proto/runtime/Wire.h"

#include <fmt/format.h>

#include <algorithm>

namespace proto {
namespace {

using TypeOf = const Type& (*)();

std::vector<TypeOf>& registered() {
    static std::vector<TypeOf> all;
    return all;
}

void* memberOf(MessageBase& message, const Field& field) {
    return reinterpret_cast<char*>(&message) + field.offset;
}

const void* memberOf(const MessageBase& message, const Field& field) {
    return reinterpret_cast<const char*>(&message) + field.offset;
}

} // namespace

/// The fields that a message has been given so far.
class Type::Seen {
public:
    explicit Seen(const Type& type) : _type(type) {}

    bool has(const Field& field) const { return _bits >> place(field) & 1; }
    /// False when the field may be given only once, and was.
    bool add(const Field& field) {
        const bool isNew = field.access->label == Label::repeated || !has(field);
        _bits |= std::uint64_t(1) << place(field);
        return isNew;
    }

private:
    std::ptrdiff_t place(const Field& field) const { return &field - _type._fields.data(); }

    const Type& _type;
    std::uint64_t _bits = 0;
};

Registration::Registration(TypeOf type) {
    registered().push_back(type);
}

const Type* Type::find(std::string_view name) {
    const auto found = std::ranges::find_if(registered(), [&](TypeOf type) { return type().name() == name; });
    return found == registered().end() ? nullptr : &(*found)();
}

Type::Type(std::string_view name, std::shared_ptr<MessageBase> (*make)(), std::vector<Field> fields)
    : _name(name), _make(make), _fields(std::move(fields)) {
    for (const Field& field : _fields) {
        _places.resize(std::max<std::size_t>(_places.size(), field.number + 1));
        _places[field.number] = &field - _fields.data() + 1;
    }
}

void Type::read(MessageBase& message, std::string_view bytes) const {
    Input in(bytes);
    try {
        read(message, in);
    } catch (const protozero::exception&) {
        throw Error(fmt::format("Bad data format: {} is cut short or damaged.", _name));
    }
}

void Type::read(MessageBase& message, Input& in) const {
    Seen seen(*this);
    while (!in.atEnd()) {
        const char* const start = in.at();
        const std::uint64_t tag = in.varint();
        const std::uint64_t number = tag >> 3;
        const auto wireType = static_cast<WireType>(tag & 7);
        const std::size_t place = number < _places.size() ? _places[number] : 0;
        const Field* const field = place ? &_fields[place - 1] : nullptr;

        if (field && wireType == field->access->wireType) {
            if (!seen.add(*field))
                throw Error(fmt::format("Bad data format: {}.{} cannot be set twice.", _name, field->name));
            if (field->access->label == Label::repeated)
                in.countElement();
            field->access->read(memberOf(message, *field), in);
        } else if (field && field->access->label == Label::repeated && wireType == WireType::delimited) {
            for (Input packed(in.delimited()); !packed.atEnd();) {
                in.countElement();
                field->access->read(memberOf(message, *field), packed);
            }
        } else {
            in.skip(wireType);
            if (!message.unknownFields)
                message.unknownFields.emplace();
            (*message.unknownFields).append(start, in.at());
        }
    }
}

string Type::write(const MessageBase& message) const {
    Output out;
    write(message, out);
    return string(out.written());
}

void Type::write(const MessageBase& message, Output& out) const {
    if (message.unknownFields)
        out.bytes(*message.unknownFields);
    for (auto field = _fields.rbegin(); field != _fields.rend(); ++field)
        field->access->write(memberOf(message, *field), field->number, out);
}

void Type::parse(MessageBase& message, std::string_view text, std::string_view file) const {
    TextInput in(text, file);
    parse(message, in, "");
}

void Type::parse(MessageBase& message, TextInput& in, std::string_view closing) const {
    Seen seen(*this);
    const int number = in.countMessage();
    while (in.next() != closing) {
        if (in.takeDefinition() || in.takeInclude() || in.takeEach() || in.expand())
            continue;
        const auto field = std::ranges::find(_fields, in.next(), &Field::name);
        if (in.next().empty())
            in.expect(closing);
        if (field == _fields.end())
            in.fail(fmt::format("{} has no field '{}'", _name, in.next()));
        if (!seen.add(*field))
            in.fail(fmt::format("{}.{} cannot be set twice", _name, field->name));
        in.take();
        in.take(":");
        in.enterField(field->name, number);
        const bool isList = field->access->label == Label::repeated && in.take("[");
        do
            field->access->parse(memberOf(message, *field), in);
        while (isList && in.take(","));
        if (isList)
            in.expect("]");
        in.leaveField();
    }
    for (const Field& field : _fields)
        if (field.access->label == Label::required && !seen.has(field))
            in.fail(fmt::format("the {} that ends here has no '{}'", _name, field.name));
    in.take();
}

string Type::print(const MessageBase& message) const {
    TextOutput out;
    print(message, out);
    return out.text;
}

void Type::print(const MessageBase& message, TextOutput& out) const {
    for (const Field& field : _fields)
        field.access->print(memberOf(message, field), field.name, out);
}

} // namespace proto
