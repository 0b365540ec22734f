#include "proto/Gamble.h"

#include "proto/runtime/Describe.h"
