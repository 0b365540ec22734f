/*
 * Chooses how an endpoint's answers are read, and reads them. A ResponseParser settles its kind,
 * and for messages their type, when it is made, so a wrong name shows before there is an answer.
 * parse then fills the field that fits the kind; a raw answer stays as its body.
 */
#include "sorbel/rest/RestAnswer.h"

#include "platform/core/Find.h"
#include "platform/runtime/Error.h"

#include <nlohmann/json.hpp>

#include <map>

namespace sorbel {

std::string textIn(const nlohmann::json& object, const char* name) {
    const auto value = object.is_object() ? object.find(name) : object.end();
    // A value of another type counts as none: for "code" in {"code": 5} this gives an empty text,
    // where get would throw.
    return value != object.end() && value->is_string() ? value->get<std::string>() : "";
}

ResponseParser::Kind ResponseParser::kindNamed(const std::string& name) {
    static const std::map<std::string, Kind> kinds{{"", Kind::json},
                                                   {"JSONResponseParser", Kind::json},
                                                   {"PassthroughTextResponseParser", Kind::raw},
                                                   {"BinaryResponseParser", Kind::raw},
                                                   {"ProtobufResponseParser", Kind::message}};
    if (const Kind* kind = findIn(kinds, name))
        return *kind;
    throw Error("There is no response parser " + name);
}

ResponseParser::ResponseParser(const std::string& parserName, const std::string& messageName)
    : _kind(kindNamed(parserName)) {
    // For the other kinds messageName isn't looked at and the type stays null; parse uses it only
    // for messages.
    if (_kind != Kind::message)
        return;
    _messageType = proto::Type::find(messageName);
    if (!_messageType)
        throw Error("There is no message class " + messageName);
}

void ResponseParser::parse(RestAnswer& answer) const {
    if (_kind == Kind::json) {
        // With false, bad JSON gives a discarded value instead of the library's own exception, and
        // the check below makes an Error of it.
        answer.json = std::make_shared<const nlohmann::json>(nlohmann::json::parse(answer.body, nullptr, false));
        if (answer.json->is_discarded())
            throw Error("The answer is no JSON");
    } else if (_kind == Kind::message) {
        answer.message.emplace(*_messageType).read(answer.body);
    }
}

} // namespace sorbel
