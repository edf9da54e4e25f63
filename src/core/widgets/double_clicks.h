#pragma once
class QQuickWindow;

// People in a hurry press twice. What has just come up where somebody has pressed takes no press there yet, be it a page, a dialog or
// the next row of a list; a button that is still there counts each press. Enter is alike: after another one, or where a page or dialog
// has just come, it waits until somebody can have read what it answers. Who stops a moving list by a finger presses nothing on it.
void takeDoubleClicksAsOne(QQuickWindow &window);
