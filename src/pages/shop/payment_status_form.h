#pragma once
// Tells whether a payment came through, and asks the server until it did or the person leaves. Only the server knows.
#include "features/shop/shop_payments.h"
#include "pages/dialogs/dialog_form.h"
#include <QTimer>
#include <QtQml/qqmlregistration.h>

struct PaymentEnd {                          // of the sheet; it may also end with nothing
    bool tryAgain = false;
    std::optional<ShopOrder> paid = {};
};

class PaymentStatusForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by payForCart().")
    Q_PROPERTY(Phase phase READ phase NOTIFY changed FINAL)
    Q_PROPERTY(QString title READ title NOTIFY changed FINAL)
    Q_PROPERTY(QString text READ text NOTIFY changed FINAL)
    Q_PROPERTY(QString wait READ wait NOTIFY changed FINAL)                  // "Checking again in 0:18"
    Q_PROPERTY(QString clock READ clock NOTIFY changed FINAL)
    Q_PROPERTY(double part READ part NOTIFY changed FINAL)                   // of the wait that is left
    Q_PROPERTY(QString amount READ amount CONSTANT FINAL)
    Q_PROPERTY(QString number READ number NOTIFY changed FINAL)              // of the paid order; may be empty
    Q_PROPERTY(QString action READ action NOTIFY changed FINAL)              // the main button; empty: none
    Q_PROPERTY(QString other READ other NOTIFY changed FINAL)
    Q_PROPERTY(bool checking MEMBER m_checking NOTIFY changed FINAL)
public:
    enum Phase { Confirming, Waiting, Success, Failed, Cancelled };
    Q_ENUM(Phase)
    // `failure`: why the page couldn't even be opened.
    PaymentStatusForm(ShopPayments::Start start, QString failure);
    Phase phase() const { return m_phase; }
    QString title() const;
    QString text() const;
    QString wait() const;
    QString clock() const;
    double part() const { return double(m_remaining) / m_total; }
    QString amount() const;
    QString number() const { return m_start.paid && m_start.paid->no ? *m_start.paid->no : QString(); }
    QString action() const;
    QString other() const;
    Q_INVOKABLE void act();                  // the main button
    Q_INVOKABLE void leave();                // the other one, or Back; not while the first answer is awaited

signals:
    void changed();

protected:
    void start() override;

private:
    void show(Phase phase, int seconds = 0);
    void tick();
    void succeed(const ShopOrder &order);
    static Task<> check(QPointer<PaymentStatusForm> self);

    ShopPayments::Start m_start;
    const QString m_failure;
    Phase m_phase = Confirming;
    int m_remaining = 0, m_total = 1;
    bool m_checking = false;
    QTimer m_second;
};
