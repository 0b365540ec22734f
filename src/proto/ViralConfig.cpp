#include "proto/ViralConfig.h"

#include "proto/runtime/Describe.h"
