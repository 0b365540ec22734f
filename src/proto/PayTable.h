#pragma once

#include "proto/runtime/Message.h"

// What the pay table of a machine shows. The numbers are those of its math model.

namespace proto {

struct PayTablePaysPageConfig : Message<PayTablePaysPageConfig> {
    REPEATED(string, symbolComboIds, 1);
};

/// A description with some symbols of the machine.
struct PayTableSpecialItemConfig : Message<PayTableSpecialItemConfig> {
    OPTIONAL(string, textId, 1);
    REPEATED(string, symbolIds, 2);
};

/// A place without an item stays empty.
struct PayTableSpecialPageConfig : Message<PayTableSpecialPageConfig> {
    OPTIONAL(PayTableSpecialItemConfig, topLeft, 1);
    OPTIONAL(PayTableSpecialItemConfig, topRight, 2);
    OPTIONAL(PayTableSpecialItemConfig, bottomLeft, 3);
    OPTIONAL(PayTableSpecialItemConfig, bottomCenter, 4);
    OPTIONAL(PayTableSpecialItemConfig, bottomRight, 5);
};

struct PayTableConfig : Message<PayTableConfig> {
    REQUIRED(PayTablePaysPageConfig, paysPage, 1);
    REQUIRED(PayTableSpecialPageConfig, specialPage, 2);
};

} // namespace proto
