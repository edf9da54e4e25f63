#pragma once
// One whole running till: its services, its screens and its window. Several can live in one process.
#include "core/clock.h"
#include "core/providers.h"
#include "features/desktop/window_bounds.h"
#include <QQmlApplicationEngine>
#include <QQuickWindow>

class Till {
public:
    explicit Till(const QString &databaseFile, const Clock &clock = {});
    ~Till();

    void open();                     // as its person left it; throws when the data file can't be read
    void openTouch(QSize size);      // the screens of phones and tablets, in a window of this size; without one it fills the screen
    void open(const QUrl &screen);   // any other window, as it is
    void explain(const QString &whyNot);

    QQuickWindow &window() { return *m_window; }
    // A singleton of one of our modules, such as the palette "Theme".
    QObject &singleton(const char *module, const char *name);

    Providers providers;
    QQmlApplicationEngine engine;

private:
    std::optional<WindowBounds> openMain(const QString &screen);
    void followDesktop();
    void startDevices();
    void followUpdates();

    QQuickWindow *m_window = nullptr;
};
