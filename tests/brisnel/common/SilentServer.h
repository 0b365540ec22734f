#pragma once

#include "brisnel/common/rest/Server.h"

/// Hears what the game asks, and never answers.
class SilentServer : public platform::Described<SilentServer, brisnel::Server> {
protected:
    void pose(const QuestionPointer&) override {}
};
