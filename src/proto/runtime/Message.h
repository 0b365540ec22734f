#pragma once

#include "proto/runtime/Error.h"
#include "proto/runtime/Type.h"

namespace proto {

/// A message is a struct that declares its fields as a .proto file does:
///
///     struct SymbolDescription : Message<SymbolDescription> {
///         REQUIRED(string, id, 1);
///         REPEATED(string, substitutions, 2);
///         OPTIONAL(bool, visible, 3, true);
///     };
///
/// A required field is a plain member, a repeated one a vector, an optional one an Optional, whose default may follow
/// the number. These declarations are all that reading, writing, the text form and the errors go by. Messages are
/// values: they can be copied, compared, and made with Award{.name = "coins", .value = "250"}.
template <class T>
struct Message : MessageBase {
    using Self = T;
    static Place<0> nextPlace(Place<0>);

private:
    // Named as an argument, so that each message whose header is in the program registers itself.
    static inline const Registration registration{&typeOf<T>};
    using Registered = std::integral_constant<const Registration*, &registration>;
};

#define REQUIRED(Type, name, number) PROTO_FIELD(name, number, ::proto::RequiredField<Type>)
#define OPTIONAL(Type, name, number, ...)                                                                              \
    PROTO_FIELD(name, number, ::proto::OptionalField<Type __VA_OPT__(, ) __VA_ARGS__>)
#define REPEATED(Type, name, number) PROTO_FIELD(name, number, ::proto::RepeatedField<Type>)

// The member, and its declaration at the place after the field before it.
#define PROTO_FIELD(name, number, ...)                                                                                 \
    __VA_ARGS__::Member name = __VA_ARGS__::initial();                                                                 \
    static constexpr auto declaration(PROTO_PLACE) {                                                                   \
        return ::proto::Declaration<__VA_ARGS__, Self>{#name, number, &Self::name};                                    \
    }                                                                                                                  \
    static ::proto::Place<PROTO_PLACE::value + 1> nextPlace(PROTO_PLACE)
#define PROTO_PLACE decltype(Self::nextPlace(::proto::LastPlace()))

/// A message from its bytes. Throws an Error when they are none of that class.
template <class T>
T read(std::string_view bytes) {
    T message;
    typeOf<T>().read(message, bytes);
    return message;
}

template <std::derived_from<MessageBase> T>
string write(const T& message) {
    return typeOf<T>().write(message);
}

/// A message from its text form. What is wrong there is an Error that names the file and the line.
template <class T>
T parse(std::string_view text, std::string_view file) {
    T message;
    typeOf<T>().parse(message, text, file);
    return message;
}

template <std::derived_from<MessageBase> T>
string print(const T& message) {
    return typeOf<T>().print(message);
}

template <std::derived_from<MessageBase> T>
bool operator==(const T& one, const T& other) {
    return write(one) == write(other);
}

/// Calls with the name of each field and its member in the message, and in others of the same class.
template <class Function, std::derived_from<MessageBase> T, class... Others>
void forEachField(const Function& function, T& message, Others&... others) {
    [&]<int... place>(std::integer_sequence<int, place...>) {
        const auto visit = [&](const auto& declaration) {
            function(declaration.name, message.*declaration.member, others.*declaration.member...);
        };
        (visit(T::declaration(Place<place>())), ...);
    }(std::make_integer_sequence<int, decltype(T::nextPlace(LastPlace()))::value>());
}

/// The bytes of a message source: the text form, whose first line names the class, as "# proto-message: RideConfig".
string encodeSource(std::string_view text, std::string_view file);

/// A message whose class is known only at run time, by Type::find.
class AnyMessage {
public:
    explicit AnyMessage(const Type& type) : _type(&type), _message(type.make()) {}

    const Type& type() const { return *_type; }
    void read(std::string_view bytes) { _type->read(*_message, bytes); }
    void parse(std::string_view text, std::string_view file) { _type->parse(*_message, text, file); }
    string write() const { return _type->write(*_message); }
    string print() const { return _type->print(*_message); }

    /// The message as that class; none when it is of another.
    template <class T>
    std::shared_ptr<T> as() const {
        return _type == &typeOf<T>() ? std::static_pointer_cast<T>(_message) : nullptr;
    }

private:
    const Type* _type;
    std::shared_ptr<MessageBase> _message;
};

} // namespace proto
