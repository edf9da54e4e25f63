#pragma once
// The second screen at the counter, on which guests follow their bill: what is on it, what to pay and how, thanks and their
// change. Whoever sells tells it what happens. Switched off it does nothing.
#include "features/hardware/display_link.h"
#include "features/hardware/hardware_settings.h"

class SessionController;

struct DisplayPayment {                      // as far as it is chosen and typed
    qint64 total = 0;                        // without the tip
    qint64 tip = 0;
    std::optional<qint64> received = {};     // in cash
    QString upiId = {}, upiLink = {};        // empty where it isn't paid by UPI
    bool operator==(const DisplayPayment &) const = default;
};

class CustomerDisplay : public QObject, public std::enable_shared_from_this<CustomerDisplay> {
    Q_OBJECT
public:
    static std::shared_ptr<CustomerDisplay> build(Providers &providers);
    CustomerDisplay(std::shared_ptr<Live<HardwareSettings>> settings, std::shared_ptr<SessionController> session, DisplayProgram program);

    bool isOn() const { return m_isOn; }
    const DisplayStatus &status() const { return m_link->status(); }
    const DisplayState &shown() const { return m_shown; }
    void reopen();
    Task<> shutdown();                       // for good


    // An open bill: each change of its cart, its payment, and its end. Another bill may be paid meanwhile.
    void cart(const DisplayState &bill);
    void paysOther(const DisplayState &bill);
    void payment(const DisplayPayment &payment, const QString &symbol);
    void paymentCancelled();
    void paid(const QString &number, std::optional<qint64> received, const QString &symbol, qint64 total);   // the tip included
    void leave(const DisplayState &bill);

signals:
    void changed();                          // status()

private:
    void configure();
    void follow();
    void idle();
    void goBack();                           // to the open bill, if there is one
    void show(DisplayState state);

    std::shared_ptr<Live<HardwareSettings>> m_liveSettings;
    std::shared_ptr<SessionController> m_session;
    std::shared_ptr<DisplayLink> m_link;
    HardwareSettings m_settings;
    bool m_isOn = false, m_isOver = false;
    QString m_name;                          // of the restaurant
    DisplayState m_shown;
    std::optional<DisplayState> m_open, m_other;     // the bill at the counter; the one that is paid instead
    QTimer m_thanks;                         // for as long as they show
};
