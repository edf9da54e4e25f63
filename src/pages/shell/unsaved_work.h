#pragma once
#include "core/async/task.h"

class QWindow;

// Whether all that is open may go: the program ends, or another restaurant opens. The person is asked when something isn't saved.
Task<bool> mayLoseUnsavedWork(QWindow &window);
