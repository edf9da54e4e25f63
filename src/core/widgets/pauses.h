#pragma once
class QJSEngine;
class QQuickWindow;

// Screens leave memory behind that takes longer to collect than a frame has time. It is collected while nobody waits for one: in the
// pause after the frame that answers a key or click.
void collectGarbageInPauses(QQuickWindow &window, QJSEngine &engine);
