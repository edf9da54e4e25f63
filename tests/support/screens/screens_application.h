#pragma once
// The application object for tests of screens: no display needed, and every control can be found by its name.
#include <QGuiApplication>

class ScreensApplication : public QGuiApplication {
public:
    ScreensApplication(int &argc, char **argv);
    ~ScreensApplication() override;

private:
    static int &prepared(int &argc);
};
