#pragma once
// The network between one device and a server, which a test breaks and mends.
#include <QTcpServer>
#include <QUrl>

class Wire : public QObject {
    Q_OBJECT
public:
    enum State { Whole, Cut, LosesReplies, Stalled };    // LosesReplies: what is sent arrives, and then the connection breaks

    explicit Wire(const QUrl &server);
    QUrl url() const;                          // for the device, in place of the server's
    bool isHolding() const;                    // something that was sent while it is Stalled
    void set(State state);                     // Cut breaks whatever is under way; what was sent while it was Stalled arrives when that ends

private:
    void connectNext();

    QUrl m_target;
    QTcpServer m_server;
    State m_state = Whole;
};
