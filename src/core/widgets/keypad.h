#pragma once
class QQuickWindow;

// The keypad types what stands on its keys, also while Num Lock is off. Its arrows would choose something else than was typed.
void readKeypadAsDigits(QQuickWindow &window);
