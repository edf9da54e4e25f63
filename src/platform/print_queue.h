#pragma once
// A printer that this computer has a queue for (CUPS), such as one on a USB cable. Its calls wait for the printer: they
// belong on a thread of their own.
#include <QByteArray>
#include <QStringList>
#include <stop_token>

class PrintQueue {
public:
    enum class Outcome { Printed, NotFound, Refused, NotConnected, Unfinished };

    static QStringList all();                    // their names

    explicit PrintQueue(QString name, int patience = 15000) : m_name(std::move(name)), m_patience(patience) {}   // milliseconds

    // Sends the bytes as they are. A job that doesn't print is taken back, so that it won't print later on its own. Once the
    // program is `ending` it gets only a moment.
    Outcome print(const QByteArray &bytes, std::stop_token ending = {}) const;
    bool isConnected() const;                    // as far as the queue knows

private:
    const QString m_name;
    const int m_patience;
};
