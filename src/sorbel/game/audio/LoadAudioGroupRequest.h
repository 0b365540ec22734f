#pragma once

#include "sorbel/core/DataRequest.h"

namespace sorbel {

/// Asks the GameAudioManager to load a group of sounds. The answer's data is the AudioGroup.
class LoadAudioGroupRequest : public Described<LoadAudioGroupRequest, DataRequest> {
public:
    explicit LoadAudioGroupRequest(const std::string& groupName) : Described(record({{"groupName", groupName}})) {}

    const std::string& groupName() const { return parameters().get("groupName").text(); }
};

} // namespace sorbel
