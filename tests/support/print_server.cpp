/*
 * Runs a CUPS server in a temporary folder for as long as the object lives. The constructor writes
 * the configuration and the queues, points CUPS_SERVER at the server, starts it and returns only
 * once its port takes a connection; the destructor takes this back. The variable counts for the
 * whole process, so two such servers at a time would get in each other's way.
 */
#include "support/print_server.h"
#include <QDir>
#include <QFile>
#include <QTcpServer>
#include <QTcpSocket>
#include <QThread>

static quint16 freePort()
{
    // Without a port number the system picks a free one. The probe gives it up on return, so that
    // cupsd can listen there.
    QTcpServer probe;
    probe.listen(QHostAddress::LocalHost);
    return probe.serverPort();
}

PrintServer::PrintServer(const QMap<QString, QString> &printers)
{
    const quint16 port = freePort();
    const QString dir = m_dir.path();
    QFile::setPermissions(dir, QFile::permissions(dir) | QFile::ExeGroup | QFile::ExeOther);   // parts of CUPS run as somebody else
    for (const char *folder : {"spool", "cache", "state"})
        QDir(dir).mkdir(folder);
    // No operation asks for a login, so commands and jobs run without a password.
    write("cupsd.conf", QStringLiteral("Listen 127.0.0.1:%1\nBrowsing Off\nWebInterface No\nDefaultAuthType None\nLogLevel debug\n"
                                       "<Location />\nAllow all\n</Location>\n<Policy default>\n<Limit All>\nAllow all\n</Limit>\n</Policy>\n").arg(port));
    write("cups-files.conf", QStringLiteral("ServerRoot %1\nRequestRoot %1/spool\nTempDir %1/spool\nCacheDir %1/cache\nStateDir %1/state\n"
                                            "AccessLog %1/access\nErrorLog %1/log\nPageLog %1/pages\n").arg(dir));
    QString queues;
    for (const auto &[name, address] : printers.asKeyValueRange())
        queues += QStringLiteral("<Printer %1>\nDeviceURI %2\nState Idle\nAccepting Yes\n</Printer>\n").arg(name, address);
    write("printers.conf", queues);
    // Programs started from here, such as cupsdisable, inherit this and so reach the same server.
    qputenv("CUPS_SERVER", "127.0.0.1:" + QByteArray::number(port));
    m_server.setProcessChannelMode(QProcess::ForwardedChannels);
    // -f keeps cupsd in the foreground, so m_server is the server itself and terminate() reaches
    // it.
    m_server.start("/usr/sbin/cupsd", {"-f", "-c", m_dir.filePath("cupsd.conf"), "-s", m_dir.filePath("cups-files.conf")});
    QTcpSocket probe;
    // cupsd needs a moment before it listens. 500 tries with 10 ms before each give it at least 5
    // seconds.
    for (int attempt = 0; attempt < 500 && probe.state() != QAbstractSocket::ConnectedState; ++attempt) {
        QThread::msleep(10);
        probe.connectToHost(QHostAddress::LocalHost, port);
        probe.waitForConnected();
    }
    if (probe.state() != QAbstractSocket::ConnectedState)
        qFatal("No print server for this test: %s", qPrintable(m_server.errorString()));
}

PrintServer::~PrintServer()
{
    qunsetenv("CUPS_SERVER");
    m_server.terminate();
    // m_dir is removed after this, when cupsd should no longer be writing into it.
    m_server.waitForFinished();
}

void PrintServer::command(const QString &program, const QStringList &arguments) const
{
    // execute waits for the end, and gives a negative number when the program can't start or
    // crashes, so that stops the test too.
    if (QProcess::execute("/usr/sbin/" + program, arguments) != 0)
        qFatal("%s doesn't work", qPrintable(program));
}

void PrintServer::write(const QString &name, const QString &text) const
{
    QFile file(m_dir.filePath(name));
    file.open(QFile::WriteOnly);
    file.write(text.toUtf8());
}
