/*
 * Keeps classes by name without owning them, so each must outlive its entry; mapping a taken name
 * throws and leaves the first class in place until unmap() frees the name.
 */
#include "sorbel/core/ClassMap.h"

#include "platform/runtime/Error.h"

#include <fmt/format.h>

namespace sorbel {

void ClassMap::map(const Class& mapped, std::string_view uniqueName) {
    if (!_classes.emplace(uniqueName, &mapped).second)
        throw Error(fmt::format("Tried to map class [class {}] to already existing {}", mapped.name(), uniqueName));
}

void ClassMap::unmap(std::string_view name) {
    if (const auto entry = _classes.find(name); entry != _classes.end())
        _classes.erase(entry);
}

} // namespace sorbel
