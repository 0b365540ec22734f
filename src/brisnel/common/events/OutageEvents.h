#pragma once

namespace brisnel {

/// A request has ended: with an answer, or because the server is broken or can't be reached.
struct ServerAnswered {
    static constexpr const char* TYPE = "ServerEvents_Answered";
    bool isWell = false;
};

} // namespace brisnel
