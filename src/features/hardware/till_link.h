#pragma once
// The display's end of its line to the till: proves itself, and hands on what it is told to show. A till that went away is looked
// for a while longer.
#include "features/hardware/display_start.h"
#include <QTcpSocket>
#include <QTimer>

class TillLink : public QObject {
    Q_OBJECT
public:
    explicit TillLink(DisplayStart start);
    ~TillLink() override { m_till.disconnect(this); }
    void open();

signals:
    void told(const QByteArray &message);    // a DisplayState
    void ended();                            // the till closes the display, or is gone

private:
    void hear();
    void retry();

    const DisplayStart m_start;
    QTcpSocket m_till;
    QTimer m_patience, m_pause;
    int m_tries = 0;                         // since the till last spoke
};
