#include "proto/SaveChange.h"

#include "proto/runtime/Describe.h"
