#pragma once

#include "platform/core/Class.h"
#include "platform/core/Find.h"

namespace sorbel {

/// The classes that configurations and messages call by name.
class ClassMap : public Described<ClassMap, Object> {
public:
    /// Maps classes under their own names. Throws at the first name that is taken.
    template <class... T>
    void map() {
        (map(classOf<T>()), ...);
    }
    void map(const Class& mapped) { map(mapped, mapped.name()); }
    void map(const Class& mapped, std::string_view uniqueName);
    void unmap(std::string_view name);

    /// None when no class has that name.
    const Class* getClassByName(std::string_view name) const { return valueIn(_classes, name); }

private:
    std::map<std::string, const Class*, std::less<>> _classes;
};

} // namespace sorbel
