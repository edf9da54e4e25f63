#pragma once
// The second copy of this program that draws the guests' display, and the line on which it is told what to show. It proves by a
// secret that it is the one that was started here.
#include "core/async/task.h"
#include "features/hardware/display_state.h"
#include <QCoreApplication>
#include <QPointer>
#include <QProcess>
#include <QTcpServer>
#include <QTimer>

class QTcpSocket;

struct DisplayStatus {
    enum Code { Off, Starting, On, Closed, Failed };
    Code code = Off;
    QString message = {};                    // why it failed

    QString label() const;
    bool operator==(const DisplayStatus &) const = default;
};

struct DisplayProgram {                      // what is started, and how long it is waited for, in milliseconds
    QString file = QCoreApplication::applicationFilePath();
    int toProveItself = 5000, toEnd = 2000;
    int toRestart = 2000;                    // each time longer by that much
};

class DisplayLink : public QObject, public std::enable_shared_from_this<DisplayLink> {
    Q_OBJECT
public:
    explicit DisplayLink(DisplayProgram program);
    ~DisplayLink() override;

    const DisplayStatus &status() const { return m_status; }
    void start();                            // unless it runs
    Task<> stop();                           // done when every process has ended
    void show(const DisplayState &state);    // now, and on whichever process comes next

signals:
    void changed();                          // status()

private:
    void startProcess();
    void setStatus(const DisplayStatus &status);
    void accept();
    void hear(QTcpSocket &connection);
    void ended(int code);
    Task<> seeOff(std::shared_ptr<QProcess> process);

    const DisplayProgram m_program;
    DisplayStatus m_status;
    QTcpServer m_listener;
    QPointer<QTcpSocket> m_connection;       // of the process, once it has proved itself
    std::unique_ptr<QProcess> m_process;
    int m_leaving = 0;                       // processes that were told to end
    QString m_token;
    QTimer m_restart;
    int m_restarts = 0;                      // since the last good connection
    QByteArray m_shown;                      // as it is sent
};
