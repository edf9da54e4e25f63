#pragma once
// The only part of the local network with a socket. It lives as long as that.
#include "features/lan/lan_host.h"
#include "features/lan/lan_messages.h"
#include <QSslSocket>
#include <QTcpServer>

class LanServer : public QTcpServer {
    void incomingConnection(qintptr number) override
    {
        auto *socket = new QSslSocket(this);
        socket->setSocketDescriptor(number);
        addPendingConnection(socket);
    }
};

class TcpLine : public QObject, public LanLine {
    Q_OBJECT
public:
    struct Ends {                                // what whoever has it wants to know
        std::function<void(LanLine &, const JsonObject &)> heard;
        std::function<void(LanLine &)> lost;     // once; also when it never was connected
        std::function<void(LanLine &)> connected = [](LanLine &) {};
    };
    TcpLine(QSslSocket *socket, Ends ends);      // of somebody who called: only short messages until it is trusted
    static TcpLine *call(const QString &address, int port, QObject *parent, Ends ends);

    void write(const QByteArray &line) override { m_socket.write(line); }
    void end() override;
    void leave();                                // the same, and nobody hears of it any more
    QString address() const override;
    bool canEncrypt() const override { return m_socket.mode() == QSslSocket::UnencryptedMode; }
    bool isEncrypted() const override { return m_socket.isEncrypted(); }
    void encrypt(const QString &key, bool isHost) override;
    void trust() override { m_reader.longestLine = LanReader().longestLine; }

private:
    void read();
    void lose();

    QSslSocket &m_socket;
    const Ends m_ends;
    LanReader m_reader{4096};
    bool m_isOver = false, m_isLost = false;
};
