#pragma once

#include "platform/core/Class.h"

namespace sorbel {

/// The classes that configurations and messages call by name.
class ClassMap : public platform::Described<ClassMap, platform::Object> {
public:
    /// Maps classes under their own names. Throws at the first name that is taken.
    template <class... T>
    void map() {
        (map(platform::classOf<T>()), ...);
    }
    void map(const platform::Class& mapped) { map(mapped, mapped.name()); }
    void map(const platform::Class& mapped, std::string_view uniqueName);
    void unmap(std::string_view name);

    /// None when no class has that name.
    const platform::Class* getClassByName(std::string_view name) const;

private:
    std::map<std::string, const platform::Class*, std::less<>> _classes;
};

} // namespace sorbel
