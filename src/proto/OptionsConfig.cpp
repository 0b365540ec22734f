#include "proto/OptionsConfig.h"

#include "proto/runtime/Describe.h"
