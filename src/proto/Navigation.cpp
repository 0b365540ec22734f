#include "proto/Navigation.h"

#include "proto/runtime/Describe.h"
