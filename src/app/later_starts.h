#pragma once
// Hears of later starts of the program. Each brings the window forward, hands over its link and ends.
#include <QLocalServer>

class Providers;

class LaterStarts {
public:
    explicit LaterStarts(Providers &till);

private:
    void hear(QLocalSocket &start);

    Providers &m_till;
    QLocalServer m_server;
};
