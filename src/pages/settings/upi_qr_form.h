#pragma once
// Where the UPI QR code on bills pays into, as somebody chooses it.
#include "features/setup/upi_qr.h"
#include <QObject>
#include <QtQml/qqmlregistration.h>
#include <QVariant>

class UpiQrForm : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Belongs to the billing settings.")
    Q_PROPERTY(bool on READ on WRITE setOn NOTIFY changed FINAL)
    Q_PROPERTY(QVariant accounts READ accounts NOTIFY changed FINAL)         // value, text; the last one stands for a new one
    Q_PROPERTY(QString picked READ picked WRITE pick NOTIFY changed FINAL)   // one of these; empty for a new one
    Q_PROPERTY(QString typed READ typed WRITE setTyped NOTIFY changed FINAL) // UPI id of a new one
    Q_PROPERTY(QString problem MEMBER m_problem NOTIFY changed FINAL)
    Q_PROPERTY(QString hint READ hint NOTIFY changed FINAL)                  // where the money goes
public:
    using QObject::QObject;

    void open(const std::optional<QString> &stored);     // account
    Q_INVOKABLE void begin();                            // on, with an account if there is one
    bool isEdited(const std::optional<QString> &stored) const;
    void beginSaving() { m_saving = m_choice; }
    void markSaved() { m_opened = m_saving; }            // what was chosen meanwhile is still unsaved
    void setAccounts(const ById<MoneyAccount> &accounts);
    std::optional<UpiTarget> payInto() const { return upiQrTarget(m_accounts, m_choice); }
    bool isIncomplete() const { return on() && !payInto(); }
    QString complain();                                  // about what is missing

    bool on() const { return m_choice.isOn; }
    void setOn(bool on);
    QVariantList accounts() const;
    QString picked() const;
    void pick(const QString &account);
    QString typed() const { return m_choice.typed; }
    void setTyped(const QString &text);
    QString hint() const;

signals:
    void changed();
    void missing();                                      // a UPI id, before anything can be saved

private:
    void takeFirst();
    void change(const std::function<void(UpiChoice &)> &change);

    UpiChoice m_choice, m_opened, m_saving;
    QList<MoneyAccount> m_accounts;
    QString m_problem;
    bool m_takesFirst = false;                           // account, as soon as there is one
};
