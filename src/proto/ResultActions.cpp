#include "proto/ResultActions.h"

#include "proto/runtime/Describe.h"
