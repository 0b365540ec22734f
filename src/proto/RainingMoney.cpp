#include "proto/RainingMoney.h"

#include "proto/runtime/Describe.h"
