#include "proto/Ride.h"

#include "proto/runtime/Describe.h"
