#include "proto/Bootstrap.h"

#include "proto/runtime/Describe.h"
