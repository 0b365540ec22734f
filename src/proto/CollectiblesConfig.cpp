#include "proto/CollectiblesConfig.h"

#include "proto/runtime/Describe.h"
