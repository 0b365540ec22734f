#include "proto/Store.h"

#include "proto/runtime/Describe.h"
