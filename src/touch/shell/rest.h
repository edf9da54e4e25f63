#pragma once
#include <chrono>

class QObject;
class QWindow;

// Sets `resting` of the motion when nobody has touched the window for a while: a tablet shows its home all day.
void restWhenUntouched(QWindow &window, QObject &motion, std::chrono::milliseconds after = std::chrono::seconds(30));
