#include "proto/MachineLobby.h"

#include "proto/runtime/Describe.h"
