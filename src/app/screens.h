#pragma once
#include <QUrl>

class QQmlApplicationEngine;
class QQuickWindow;

// Makes the program's screens, fonts and pictures known to an engine.
void prepareScreens(QQmlApplicationEngine &engine);
// A screen that is a window of its own. It shows when it says so.
QQuickWindow &openWindow(QQmlApplicationEngine &engine, const QUrl &screen);
// Shows a window only once it has something to show.
void showWithFirstFrame(QQuickWindow &window);
