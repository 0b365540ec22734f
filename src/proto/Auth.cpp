#include "proto/Auth.h"

#include "proto/runtime/Describe.h"
