#pragma once
class QQuickWindow;

// The mouse wheel scrolls what lies under the pointer, also in dialogs. Qt gives it to the front one only while no other is open
// behind it and nothing lies over its window, such as the frame.
void leadWheelIntoDialogs(QQuickWindow &window);
