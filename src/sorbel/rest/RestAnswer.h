#pragma once

#include "proto/runtime/Message.h"

#include <nlohmann/json_fwd.hpp>

#include <memory>
#include <optional>
#include <string>

namespace sorbel {

/// What came of a call to a server.
struct RestAnswer {
    /// 0 when the server didn't answer.
    int status = 0;
    /// Why there is nothing to read in the answer; empty when there is. It tells nothing of what was sent or received.
    std::string failure;
    /// As it came, also with a status that means an error.
    std::string body;
    /// The body as the endpoint's parser understood it.
    std::shared_ptr<const nlohmann::json> json;
    std::optional<proto::AnyMessage> message;

    bool isSuccess() const { return failure.empty(); }
    /// The answer as a message of that class; none when it is of another.
    template <class T>
    std::shared_ptr<const T> as() const {
        return message ? message->as<T>() : nullptr;
    }
};

/// A text in a JSON object; empty when there is none of that name.
std::string textIn(const nlohmann::json& object, const char* name);

/// How the answers of an endpoint are read.
class ResponseParser {
public:
    /// By the name of a parser, or none for JSON, and for the protocol's messages the name of the class. Throws when
    /// there is no such thing.
    ResponseParser(const std::string& parserName, const std::string& messageName);

    /// Reads the answer's body. Throws when it is not what the endpoint answers.
    void parse(RestAnswer& answer) const;

private:
    enum class Kind { json, raw, message };
    static Kind kindNamed(const std::string& name);

    Kind _kind;
    const proto::Type* _messageType = nullptr;
};

} // namespace sorbel
