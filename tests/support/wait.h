#pragma once
// Waiting in tests: runs the event loop until something has happened, never for a fixed time.
#include <functional>

// False after `milliseconds` in vain.
bool spinUntil(const std::function<bool()> &done, int milliseconds = 30000);
void spinOnce();   // lets everything that is due happen
