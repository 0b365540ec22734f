/*
 * Finds the settings of the game whose id is the screen's key, from which the pack names are read.
 */
#include "brisnel/slots/atw/ATWPickerLoader.h"

#include "platform/runtime/Error.h"

namespace brisnel {

const proto::ATWPickerConfig& ATWPickerLoader::config() const {
    const proto::ATWPickerConfig* const config = _catalogue->getATWPickerConfigById(screenKey());
    // Throws here with the key in the message, as the pack lists dereference the result without a
    // check.
    if (!config)
        throw Error("The catalogue has no pick-a-prize game " + screenKey());
    return *config;
}

} // namespace brisnel
