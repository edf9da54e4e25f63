/*
 * Connects to the till on this computer, sends the token as one line of JSON, and passes on the
 * lines that come back. A failed connection, a refusal and a hang-up all leave the socket
 * unconnected, and from there retry() opens it again after a pause. It ends when the tries run out
 * or the till says quit.
 */
#include "features/hardware/till_link.h"
#include "core/json/json.h"
#include <QHostAddress>

using namespace std::chrono_literals;

static constexpr int mostTries = 10;

TillLink::TillLink(DisplayStart start) : m_start(std::move(start))
{
    m_patience.setSingleShot(true);
    m_pause.setSingleShot(true);
    connect(&m_pause, &QTimer::timeout, this, &TillLink::open);
    // Aborting makes the socket unconnected, so a timeout takes the same way to retry().
    connect(&m_patience, &QTimer::timeout, &m_till, &QTcpSocket::abort);
    connect(&m_till, &QTcpSocket::connected, this, [this] {
        m_patience.stop();
        m_till.write(QByteArray::fromStdString(writeJson(JsonObject{{"token", jsonText(m_start.token)}})) + '\n');
    });
    connect(&m_till, &QTcpSocket::readyRead, this, &TillLink::hear);
    connect(&m_till, &QTcpSocket::stateChanged, this, [this](QAbstractSocket::SocketState state) {
        if (state == QAbstractSocket::UnconnectedState)
            retry();
    });
}

void TillLink::open()
{
    m_patience.start(2s);
    m_till.connectToHost(QHostAddress::LocalHost, m_start.port);
}

// A till that refuses this display closes the line, as one that ended does.
void TillLink::retry()
{
    m_patience.stop();
    // Nine failures in a row lead to a pause, the tenth to ended().
    if (++m_tries < mostTries)
        m_pause.start(500ms);
    else
        emit ended();
}

void TillLink::hear()
{
    while (m_till.canReadLine()) {
        const QByteArray line = m_till.readLine();
        // Being connected is not enough: a till that accepts and then closes without a line still
        // uses up the tries.
        m_tries = 0;
        if (textAt(parseJsonObject({line.data(), size_t(line.size())}), "k") == u"quit")
            return emit ended();
        emit told(line);
    }
}

#include "moc_till_link.cpp"
