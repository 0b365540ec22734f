#include "proto/Picker.h"

#include "proto/runtime/Describe.h"
