#include "platform/files/SharedObject.h"

#include "platform/core/Log.h"

#include <nlohmann/json.hpp>

namespace platform {

using Json = nlohmann::json;

SharedObject::SharedObject(const std::string& name)
    : _file(files::storageDirectory() / "shared-objects" / (name + ".json")) {
    if (!exists(_file))
        return;
    try {
        values = Json::parse(files::read(_file)).get<decltype(values)>();
    } catch (const std::exception& error) {
        logWarn("The shared object {0} starts anew: {1}", name, error.what());
    }
}

void SharedObject::flush() const {
    files::write(_file, Json(values).dump(1, '\t', false, Json::error_handler_t::replace), files::Durable::soon);
}

} // namespace platform
