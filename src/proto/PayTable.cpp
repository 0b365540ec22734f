#include "proto/PayTable.h"

#include "proto/runtime/Describe.h"
