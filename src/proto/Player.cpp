#include "proto/Player.h"

#include "proto/runtime/Describe.h"
