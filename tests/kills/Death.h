#pragma once

// Has this process killed at the worst moments.

/// Right before it changes a file for the nth time from now, or in the middle of that.
void dieAtFileOperation(int nth);
/// Right before it asks or answers another process for the nth time from now.
void dieAtMessage(int nth);
