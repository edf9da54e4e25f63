#pragma once
#include "core/async/task.h"

class QWindow;

// Whether the window may close. The person is asked when something typed into one of its forms isn't saved, or added to a printed bill.
Task<bool> mayLoseTypedText(QWindow &window);
