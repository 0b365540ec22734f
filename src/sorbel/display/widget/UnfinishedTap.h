#pragma once

#include "platform/core/Layers.h"

#include <memory>
#include <utility>

namespace sorbel {

/// A tap on a button that opens something which still has to load. The button is off for as long as somebody holds
/// this, so that a second tap doesn't open the same again.
///
/// Whoever can only go on when something has come holds the current one until then, and goes on with it.
class UnfinishedTap {
public:
    /// None while no tap is being answered.
    static inline std::shared_ptr<UnfinishedTap> current;

    /// What is begun meanwhile belongs to that tap.
    class Answer {
    public:
        explicit Answer(std::shared_ptr<UnfinishedTap> tap) : _former(std::exchange(current, std::move(tap))) {}
        ~Answer() { current = std::move(_former); }
        Answer(const Answer&) = delete;
        Answer& operator=(const Answer&) = delete;

    private:
        std::shared_ptr<UnfinishedTap> _former;
    };
};

} // namespace sorbel
