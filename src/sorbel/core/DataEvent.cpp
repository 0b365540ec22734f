/*
 * Reads fields out of the data of an event, and copies events with their type, bubbling and the
 * same data object.
 */
#include "sorbel/core/DataEvent.h"

namespace sorbel {

const Value& IDataEvent::get(std::string_view name) const {
    // Static because a reference to it is returned, which has to outlive the call.
    static const Value none;
    const auto* record = dynamic_cast<const Record*>(_data.get());
    return record ? record->get(name) : none;
}

std::shared_ptr<IDataEvent> TarnelDataEvent::cloneAsDataEvent() const {
    return create<TarnelDataEvent>(type(), data(), bubbles());
}

std::shared_ptr<IDataEvent> VitrelDataEvent::cloneAsDataEvent() const {
    return create<VitrelDataEvent>(type(), data(), bubbles());
}

} // namespace sorbel
