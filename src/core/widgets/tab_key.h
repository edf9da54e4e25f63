#pragma once
class QQuickWindow;

// A page or dialog that opens has the keyboard as a whole. The Tab key then leads to its first control; Qt would begin at the top
// of the window.
void leadTabKeyIntoPages(QQuickWindow &window);
