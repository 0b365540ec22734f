#pragma once

#include "packer/Source.h"
#include "proto/runtime/Text.h"

namespace packer {

/// The values that a JSON document is made of, with the names that lead to them after the file's own, as in
/// "quests.reward.iconName". The names that the document itself gives are values, too: those of "products{}". A
/// number in quotes is none for who reads it, so they say what they stand for, as in "price (number)". What an object
/// says behind its type goes by that, as in "quests.reward.conditions.slot.value". Throws for what is no JSON.
std::vector<proto::SourceValue> jsonValues(const std::filesystem::path& source, const std::string& text);

} // namespace packer
