#include "sorbel/core/DataEvent.h"

namespace sorbel {

using platform::create;

const platform::Value& IDataEvent::get(std::string_view name) const {
    static const platform::Value none;
    const auto* record = dynamic_cast<const platform::Record*>(_data.get());
    return record ? record->get(name) : none;
}

std::shared_ptr<IDataEvent> TarnelDataEvent::cloneAsDataEvent() const {
    return create<TarnelDataEvent>(type(), data(), bubbles());
}

std::shared_ptr<IDataEvent> VitrelDataEvent::cloneAsDataEvent() const {
    return create<VitrelDataEvent>(type(), data(), bubbles());
}

} // namespace sorbel
