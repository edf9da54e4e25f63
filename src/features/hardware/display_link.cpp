/*
 * Runs the display as a child process and talks to it over a TCP connection on the local host.
 * startProcess() listens, makes a token and starts the program; the child connects back, and
 * hear() accepts it once its first line carries that token. From then on each state goes out as
 * one line of JSON, and the last one is kept for whichever process connects next. An unexpected
 * end leads to a delayed restart, while stop() closes everything and waits for the children.
 */
#include "features/hardware/display_link.h"
#include "core/async/async.h"
#include "features/hardware/display_start.h"
#include <QRandomGenerator>
#include <QTcpSocket>

static constexpr int mostRestarts = 3, longestProof = 1000;   // times, bytes

QString DisplayStatus::label() const
{
    switch (code) {
    case Off: return QStringLiteral("Off");
    case Starting: return QStringLiteral("Starting…");
    case On: return QStringLiteral("Showing");
    case Closed: return QStringLiteral("Closed");
    case Failed: return message;
    }
    return {};
}

static QString newToken()
{
    // Four 32-bit numbers from the system's generator make 16 bytes, or 32 hex digits.
    std::array<quint32, 4> random;
    QRandomGenerator::system()->fillRange(random.data(), random.size());
    return QString::fromLatin1(QByteArray(reinterpret_cast<const char *>(random.data()), sizeof random).toHex());
}

static QByteArray lineOf(const JsonObject &json)
{
    return QByteArray::fromStdString(writeJson(json)) + '\n';
}

DisplayLink::DisplayLink(DisplayProgram program) : m_program(std::move(program)), m_shown(lineOf(DisplayState().toJson()))
{
    m_restart.setSingleShot(true);
    connect(&m_restart, &QTimer::timeout, this, &DisplayLink::startProcess);
    connect(&m_listener, &QTcpServer::newConnection, this, &DisplayLink::accept);
}

DisplayLink::~DisplayLink()
{
    if (!m_process)
        return;
    // Comes before the kill, so that the end of the process no longer reaches an object that is
    // being destroyed.
    m_process->disconnect(this);
    m_process->kill();
    m_process->waitForFinished();
}

void DisplayLink::setStatus(const DisplayStatus &status)
{
    if (status == m_status)
        return;
    m_status = status;
    emit changed();
}

void DisplayLink::start()
{
    // A start from outside gets the full number of restarts again, also after Failed.
    m_restarts = 0;
    startProcess();
}

void DisplayLink::startProcess()
{
    if (m_process)
        return;
    m_restart.stop();
    // The listener stays open across restarts and is closed only by stop(). Without a port given,
    // the system picks a free one.
    if (!m_listener.isListening() && !m_listener.listen(QHostAddress::LocalHost))
        return setStatus({DisplayStatus::Failed, "Could not open the display link (" + m_listener.errorString() + ")."});
    m_token = newToken();
    m_process = std::make_unique<QProcess>();
    m_process->setProgram(m_program.file);
    DisplayStart{m_listener.serverPort(), m_token}.prepare(*m_process);
    m_process->setStandardOutputFile(QProcess::nullDevice());
    m_process->setStandardErrorFile(QProcess::nullDevice());
    // Queued signals can arrive after stop() has moved the process away and another was started.
    // The old pointer is only compared, not followed.
    const auto isCurrent = [this, process = m_process.get()] { return process == m_process.get(); };     // not one that was stopped since
    connect(m_process.get(), &QProcess::finished, this, [=, this](int code, QProcess::ExitStatus how) {
        // A crash counts as at least 1, because ended() takes 0 for a window that was closed on
        // purpose.
        if (isCurrent())
            ended(how == QProcess::CrashExit ? std::max(code, 1) : code);
    }, Qt::QueuedConnection);                // the process goes away then
    connect(m_process.get(), &QProcess::errorOccurred, this, [=, this](QProcess::ProcessError error) {
        // A process that failed to start sends no finished(), so it is cleared away here, and it
        // isn't tried again by itself. Other errors are left to finished().
        if (error != QProcess::FailedToStart || !isCurrent())
            return;
        setStatus({DisplayStatus::Failed, "The display did not start (" + m_process->errorString() + ")."});
        m_process.reset();
    }, Qt::QueuedConnection);
    setStatus({DisplayStatus::Starting});
    m_process->start();
}

void DisplayLink::ended(int code)
{
    m_process.reset();
    if (m_connection)
        m_connection->abort();
    if (code == 0)
        return setStatus({DisplayStatus::Closed});
    // With toRestart at 2000 the waits are 2, 4 and 6 seconds, and the fourth failure in a row
    // gives up. A proved connection sets the count back to 0.
    if (++m_restarts > mostRestarts)
        return setStatus({DisplayStatus::Failed, QStringLiteral("The customer display keeps closing (code %1).").arg(code)});
    setStatus({DisplayStatus::Starting});
    m_restart.start(m_restarts * m_program.toRestart);
}

Task<> DisplayLink::stop()
{
    // Keeps the link alive while the coroutine waits, which is why it has to be owned by a
    // shared_ptr.
    const auto self = shared_from_this();
    // The timer and the listener go first, so that neither a restart nor a new connection comes in
    // between.
    m_restart.stop();
    m_listener.close();
    if (m_connection) {
        m_connection->write(lineOf({{"k", "quit"}}));
        m_connection->disconnectFromHost();  // once that is sent
    }
    m_connection.clear();
    // Moving the process out leaves m_process empty, so start() can begin a new one while the old
    // one is still ending.
    if (m_process)
        launch("Ending the customer display", seeOff(std::move(m_process)));
    setStatus({DisplayStatus::Off});
    // Counts the processes of earlier stops as well.
    while (m_leaving > 0)
        co_await pause(20);
}

Task<> DisplayLink::seeOff(std::shared_ptr<QProcess> process)
{
    const auto self = shared_from_this();
    ++m_leaving;
    process->disconnect(this);
    // Looks every 20 ms. After toEnd, about 100 rounds at 2000 ms, it kills the process, and then
    // goes on waiting until it has really ended.
    for (int waited = 0; process->state() != QProcess::NotRunning; waited += 20) {
        if (waited >= m_program.toEnd)
            process->kill();
        co_await pause(20);
    }
    --m_leaving;
}

void DisplayLink::accept()
{
    while (QTcpSocket *connection = m_listener.nextPendingConnection()) {
        connection->setParent(this);
        connection->setSocketOption(QAbstractSocket::LowDelayOption, 1);
        connect(connection, &QTcpSocket::disconnected, connection, &QObject::deleteLater);
        connect(connection, &QTcpSocket::readyRead, this, [this, connection] { hear(*connection); });
        // The connection is the timer's context, so the check lapses if the socket is deleted
        // before. One that hasn't become m_connection by then is dropped.
        QTimer::singleShot(m_program.toProveItself, connection, [this, connection] {
            if (connection != m_connection)
                connection->abort();
        });
    }
}

void DisplayLink::hear(QTcpSocket &connection)
{
    if (&connection == m_connection) {
        connection.readAll();                // it has nothing more to say
        return;
    }
    // Waits for a whole line, but for no more than longestProof bytes, so a peer that never ends
    // its line can't fill the memory.
    if (!connection.canReadLine() && connection.bytesAvailable() < longestProof)
        return;
    const QByteArray line = connection.readLine(longestProof);
    // A token counts only while a process runs: after stop() the last one is still in m_token.
    if (textAt(parseJsonObject({line.data(), size_t(line.size())}), "token") != m_token || !m_process)
        return connection.abort();
    if (m_connection)
        m_connection->abort();
    m_connection = &connection;
    m_restarts = 0;
    // A new process draws the current state at once and needn't wait for the next change.
    connection.write(m_shown);
    setStatus({DisplayStatus::On});
}

void DisplayLink::show(const DisplayState &state)
{
    m_shown = lineOf(state.toJson());
    if (m_connection)
        m_connection->write(m_shown);
}

#include "moc_display_link.cpp"
