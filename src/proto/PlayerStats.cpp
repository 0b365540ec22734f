#include "proto/PlayerStats.h"

#include "proto/runtime/Describe.h"
