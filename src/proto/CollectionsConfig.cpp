#include "proto/CollectionsConfig.h"

#include "proto/runtime/Describe.h"
