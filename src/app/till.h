#pragma once
// One whole running till: its services, its screens and its window. Several can live in one process.
#include "core/providers.h"
#include <QQmlApplicationEngine>
#include <QQuickWindow>

class Till {
public:
    explicit Till(const QString &databaseFile);
    ~Till();

    void open(const QUrl &main = QUrl(QStringLiteral("qrc:/Tillora/Windows/windows/shell/MainWindow.qml")));
    QQuickWindow &window() { return *m_window; }
    // A singleton of one of our modules, such as the palette "Theme".
    QObject &singleton(const char *module, const char *name);

    Providers providers;
    QQmlApplicationEngine engine;

private:
    QQuickWindow *m_window = nullptr;
};
