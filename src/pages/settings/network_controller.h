#pragma once
// How this device stands in the restaurant's local network: it hosts the others, has joined a host, or looks for one.
#include "features/lan/lan_controller.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

class Firewall;

class NetworkController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool ready MEMBER m_isReady NOTIFY changed FINAL)
    Q_PROPERTY(QString role READ role NOTIFY changed FINAL)                  // "host", "joined", "off"; empty when it can't host
    Q_PROPERTY(QVariantMap status READ status NOTIFY changed FINAL)          // {tone, title, text}
    Q_PROPERTY(QString waiting READ waiting NOTIFY changed FINAL)            // for the cloud, from others; or empty
    Q_PROPERTY(bool mayHost READ mayHost NOTIFY changed FINAL)
    Q_PROPERTY(bool hosts READ hosts NOTIFY changed FINAL)                   // as the switch shows it
    Q_PROPERTY(QString switching READ switching NOTIFY changed FINAL)        // "Starting host…"; empty when it isn't
    Q_PROPERTY(QVariant joins READ joins NOTIFY changed FINAL)               // {requestId, title, text}
    Q_PROPERTY(QVariant peers READ peers NOTIFY changed FINAL)               // {name, address, own}
    Q_PROPERTY(QString place READ place NOTIFY changed FINAL)                // of this host: "192.168.1.20 · port 8790"
    Q_PROPERTY(QString code READ code NOTIFY changed FINAL)                  // of this host; empty without a network
    Q_PROPERTY(QString host READ host NOTIFY changed FINAL)                  // that was joined: its address
    Q_PROPERTY(QVariant found READ found NOTIFY changed FINAL)               // {name, address}: that this device could join now
    Q_PROPERTY(bool joining READ isJoining NOTIFY changed FINAL)
    Q_PROPERTY(QVariantMap firewall READ firewall NOTIFY changed FINAL)      // {title, isFine, problem, action, busy}; empty where there is none
    Q_PROPERTY(QStringList tips READ tips CONSTANT FINAL)
public:
    using RestaurantPage::RestaurantPage;
    ~NetworkController() override;

    QString role() const;
    QVariantMap status() const;
    QString waiting() const;
    bool mayHost() const { return can("bill"); }
    bool hosts() const;
    QString switching() const;
    QVariantList joins() const;
    QVariantList peers() const;
    QString place() const;
    QString code() const { return m_lan ? m_lan->state().hostCode() : QString(); }
    QString host() const;
    QVariantList found() const;
    bool isJoining() const { return m_lan && m_lan->state().joining; }
    QVariantMap firewall() const;
    QStringList tips() const;

    Q_INVOKABLE void setHosting(bool hosts);
    Q_INVOKABLE void answer(const QString &requestId, bool isAllowed);
    Q_INVOKABLE void renewCode();
    Q_INVOKABLE void askToJoin(int host);                // its place among those found
    Q_INVOKABLE void typeCode();
    Q_INVOKABLE void scanCode();
    Q_INVOKABLE void disconnectFromHost();
    Q_INVOKABLE void openFirewall();
    Q_INVOKABLE void refresh();

protected:
    void start() override;

private:
    QList<LanAdvert> hostsToJoin() const;
    void tellOfPairing();
    static Task<> open(QPointer<NetworkController> self);
    static Task<> switchTo(QPointer<NetworkController> self, bool hosts);
    static Task<> renew(QPointer<NetworkController> self);
    static Task<> ask(QPointer<NetworkController> self, LanAdvert host);
    static Task<> askForCode(QPointer<NetworkController> self, QString dialog);
    static Task<> leave(QPointer<NetworkController> self);

    std::shared_ptr<LanController> m_lan;
    std::shared_ptr<Firewall> m_firewall;
    Shown<qint64> m_waiting;
    std::optional<bool> m_switchingTo;
    QString m_pairsWith;                                 // the host whose answer to a code is awaited
    bool m_isReady = false, m_looks = false;
};
