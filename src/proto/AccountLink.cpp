#include "proto/AccountLink.h"

#include "proto/runtime/Describe.h"
