#include "proto/BonusModeState.h"

#include "proto/runtime/Describe.h"
