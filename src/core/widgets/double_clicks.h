#pragma once
class QQuickWindow;

// People double-click what takes one click. Where the first half has opened or closed a dialog or a page, the second isn't for
// what lies there now.
void takeDoubleClicksAsOne(QQuickWindow &window);
