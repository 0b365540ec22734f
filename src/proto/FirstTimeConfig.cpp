#include "proto/FirstTimeConfig.h"

#include "proto/runtime/Describe.h"
