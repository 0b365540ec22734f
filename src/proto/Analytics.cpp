#include "proto/Analytics.h"

#include "proto/runtime/Describe.h"
