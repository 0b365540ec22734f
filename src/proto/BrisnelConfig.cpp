#include "proto/BrisnelConfig.h"

#include "proto/runtime/Describe.h"
