#include "proto/SupportConfig.h"

#include "proto/runtime/Describe.h"
