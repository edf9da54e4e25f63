#pragma once
// A weighing scale at a serial port: a pseudo-terminal, which a program opens like any other port.
#include <QByteArray>
#include <QString>

class VirtualScale {
public:
    VirtualScale();
    ~VirtualScale();
    Q_DISABLE_COPY_MOVE(VirtualScale)

    QString port() const { return m_port; }  // as hardware settings name it
    void say(const QByteArray &bytes);
    QByteArray heard();                      // what it was sent since the last call
    void unplug();

private:
    int m_scale;
    QString m_port;
};
