#include "proto/Achievement.h"

#include "proto/runtime/Describe.h"
