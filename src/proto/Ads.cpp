#include "proto/Ads.h"

#include "proto/runtime/Describe.h"
