/*
 * Keeps a map of texts as one JSON file per name: the constructor fills the map, and changes reach
 * the disk only through `flush`.
 */
#include "platform/files/SharedObject.h"

#include "platform/files/OwnFiles.h"

#include <nlohmann/json.hpp>

namespace platform {

using Json = nlohmann::json;

SharedObject::SharedObject(const std::string& name)
    : _file(files::storageDirectory() / "shared-objects" / (name + ".json")) {
    values =
        files::readUndamaged(_file, [](const std::string& text) { return Json::parse(text).get<decltype(values)>(); });
}

void SharedObject::flush() const {
    // Bytes that aren't valid UTF-8 are replaced, since `dump` would otherwise throw on them.
    files::write(_file, Json(values).dump(1, '\t', false, Json::error_handler_t::replace), files::Durable::soon);
}

} // namespace platform
