#include "proto/MachineMode.h"

#include "proto/runtime/Describe.h"
