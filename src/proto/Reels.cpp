#include "proto/Reels.h"

#include "proto/runtime/Describe.h"
