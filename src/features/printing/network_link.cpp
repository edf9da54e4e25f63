/*
 * Sends a slip to a network printer over TCP and returns once the other end has acknowledged all
 * of its bytes, or throws PrintFailure. NetworkLink connects a QTcpSocket and lends its descriptor
 * to a Delivery, whose send, waitUntilTaken and end have to run in that order. All of this blocks
 * the calling thread. A failure during the delivery also makes the socket discard what is still
 * queued.
 */
#include "features/printing/printer_address.h"
#include "features/printing/printer_link.h"
#include <QDeadlineTimer>
#include <QTcpSocket>
#include <QThread>
#include <algorithm>
#include <linux/sockios.h>
#include <poll.h>
#include <sys/ioctl.h>
#include <sys/socket.h>

namespace {

// A slip on its way to a printer in the network. Qt makes the connection; from there on only the system knows how much of
// the slip the printer has really taken.
class Delivery {
public:
    Delivery(int connection, NetworkLimits limits, QString where, std::stop_token ending)
        : m_connection(connection), m_limits(limits), m_where(std::move(where)), m_ending(std::move(ending))
    {
    }

    void send(QByteArrayView slip) const
    {
        // The wait starts anew for each piece, so toTake limits a pause and not the whole slip.
        // MSG_DONTWAIT keeps send from blocking beyond that limit; on EAGAIN nothing is sliced off
        // and the loop waits again.
        while (!slip.isEmpty()) {
            if (!isReady(POLLOUT, m_limits.toTake))
                failStuck();
            const ssize_t sent = ::send(m_connection, slip.data(), size_t(slip.size()), MSG_NOSIGNAL | MSG_DONTWAIT);
            if (sent < 0 && errno != EAGAIN)
                failDropped();
            slip = slip.sliced(std::max<ssize_t>(sent, 0));
        }
    }

    // A slow printer takes its time; one that takes nothing more needs somebody.
    void waitUntilTaken() const
    {
        QDeadlineTimer patience(m_limits.toTake);
        for (int left = underWay(); left > 0; QThread::msleep(2)) {
            const int now = underWay();
            if (std::exchange(left, now) != now)
                patience.setRemainingTime(m_limits.toTake);
            // An error no longer matters once nothing is under way, as the slip has arrived by
            // then.
            if (now > 0 && isBroken())
                failDropped();
            // Patience restarts whenever the count changes. A requested stop shortens it: with
            // toTake 10000 and atEnd 2000, it ends at 8000 left, so 2 seconds after the last
            // progress instead of 10.
            if (patience.remainingTime() <= (m_ending.stop_requested() ? m_limits.toTake - m_limits.atEnd : 0))
                failStuck();
        }
    }

    // Printers may drop what they have not printed yet when they are left before they say goodbye, or with words unheard.
    void end() const
    {
        // Closing only the sending side tells the printer that the slip is complete, while its
        // answers can still be read. The loop ends when the printer closes too, on an error, or
        // after toEnd at the latest.
        shutdown(m_connection, SHUT_WR);
        char words[256];
        for (const QDeadlineTimer limit(m_limits.toEnd); isReady(POLLIN, int(limit.remainingTime()));) {
            if (read(m_connection, words, sizeof words) <= 0)
                break;
        }
    }

private:
    bool isReady(short what, int limit) const
    {
        pollfd connection{m_connection, what, 0};
        return poll(&connection, 1, limit) > 0;
    }

    // Counts what the other end has not acknowledged yet, including bytes that are still waiting
    // to be sent.
    int underWay() const
    {
        int bytes = 0;
        ioctl(m_connection, SIOCOUTQ, &bytes);
        return bytes;
    }

    // Reading SO_ERROR also clears it, so the first true has to be acted on.
    bool isBroken() const
    {
        int error = 0;
        socklen_t size = sizeof error;
        getsockopt(m_connection, SOL_SOCKET, SO_ERROR, &error, &size);
        return error != 0;
    }

    [[noreturn]] void failStuck() const { fail("The printer at " + m_where + " stopped taking data. Check its paper and cover."); }
    [[noreturn]] void failDropped() const { fail("The connection to the printer at " + m_where + " dropped. Try again."); }
    [[noreturn]] void fail(const QString &why) const
    {
        const linger dropTheRest{.l_onoff = 1, .l_linger = 0};   // or it would print after all, and again at the next try
        // This takes effect when the socket closes, so it must be set before the throw unwinds the
        // QTcpSocket in NetworkLink::send.
        setsockopt(m_connection, SOL_SOCKET, SO_LINGER, &dropTheRest, sizeof dropTheRest);
        throw PrintFailure(why);
    }

    // Borrowed from the QTcpSocket, which has to outlive the Delivery and closes it.
    const int m_connection;
    const NetworkLimits m_limits;
    const QString m_where;
    const std::stop_token m_ending;
};

class NetworkLink : public PrinterLink {
public:
    explicit NetworkLink(NetworkLimits limits) : m_limits(limits) {}

    void send(const QString &address, const QByteArray &slip, std::stop_token ending) override
    {
        const auto [host, port] = networkAddress(address);
        const QString where = host + ':' + QString::number(port);
        QTcpSocket socket;
        if (!connect(socket, host, port, m_limits.toConnect))
            throw PrintFailure("Could not reach the printer at " + where + ". Check it is on and on the same Wi-Fi.");
        socket.setSocketOption(QAbstractSocket::LowDelayOption, 1);
        const Delivery delivery(int(socket.socketDescriptor()), m_limits, where, std::move(ending));
        delivery.send(slip);
        delivery.waitUntilTaken();
        delivery.end();
    }

    std::optional<bool> reaches(const QString &address) override
    {
        constexpr int limit = 3000;
        const auto [host, port] = networkAddress(address);
        QTcpSocket socket;
        return connect(socket, host, port, limit);
    }

private:
    static bool connect(QTcpSocket &socket, const QString &host, int port, int limit)
    {
        socket.connectToHost(host, quint16(port));
        return socket.waitForConnected(limit);
    }

    const NetworkLimits m_limits;
};

}

std::unique_ptr<PrinterLink> networkLink(NetworkLimits limits)
{
    return std::make_unique<NetworkLink>(limits);
}
