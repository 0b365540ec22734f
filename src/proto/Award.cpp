#include "proto/Award.h"

#include "proto/runtime/Describe.h"
