#pragma once
// A CUPS server of a test's own. Programs and threads that start after it use it.
#include <QProcess>
#include <QTemporaryDir>

class PrintServer {
public:
    explicit PrintServer(const QMap<QString, QString> &printers);   // name to address, such as "socket://127.0.0.1:9100"
    ~PrintServer();

    void command(const QString &program, const QStringList &arguments) const;   // such as "cupsdisable"

private:
    void write(const QString &name, const QString &text) const;

    QTemporaryDir m_dir;
    QProcess m_server;
};
