#include "proto/Tournament.h"

#include "proto/runtime/Describe.h"
