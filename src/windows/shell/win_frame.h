#pragma once
// What the title bar and its shortcuts do to the window. Its other states stay, so that it comes back maximised if it was.
#include <QQuickWindow>
#include <QtQml/qqmlregistration.h>

class WinFrame : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
public:
    Q_INVOKABLE void minimise(QQuickWindow *window) const { window->setWindowStates(window->windowStates() | Qt::WindowMinimized); }
    Q_INVOKABLE void toggleMaximised(QQuickWindow *window) const { window->setWindowStates(window->windowStates() ^ Qt::WindowMaximized); }
    Q_INVOKABLE void toggleFullScreen(QQuickWindow *window) const { window->setWindowStates(window->windowStates() ^ Qt::WindowFullScreen); }
};
