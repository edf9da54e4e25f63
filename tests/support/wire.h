#pragma once
// The network between one device and a server, which a test breaks and mends.
#include <QTcpServer>
#include <QUrl>

class Wire : public QObject {
    Q_OBJECT
public:
    enum State { Whole, Cut, LosesReplies };   // LosesReplies: what is sent arrives, and then the connection breaks

    explicit Wire(const QUrl &server);
    QUrl url() const;                          // for the device, in place of the server's
    void set(State state);                     // Cut breaks whatever is under way

private:
    void connectNext();

    QUrl m_target;
    QTcpServer m_server;
    State m_state = Whole;
};
