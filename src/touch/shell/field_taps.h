#pragma once
class QQuickWindow;

// A tap beside the text field that has the focus takes it away, and the on-screen keyboard closes. Scrolling doesn't.
void leaveFieldsByTaps(QQuickWindow &window);
