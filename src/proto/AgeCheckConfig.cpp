#include "proto/AgeCheckConfig.h"

#include "proto/runtime/Describe.h"
