#pragma once
class QQuickWindow;

// People in a hurry press twice. What has just come up where somebody has pressed takes no press there yet, be it a page, a dialog or
// the next row of a list; a button that is still there counts each press.
void takeDoubleClicksAsOne(QQuickWindow &window);
