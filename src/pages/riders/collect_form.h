/*
 * Lets a QML form read and edit one DoorCollection, which holds the answer so far. What is settled
 * at construction is CONSTANT, and everything that can alter shares the signal changed, so one
 * write refreshes the sum, the link, the help and the problem together. save() closes the exchange
 * by emitting answered with a DoorPayment.
 */
#pragma once
// Money at the door: in cash, by scanning a code, or both.
#include "features/account/account.h"
#include "features/delivery/door_collection.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// save() sends a DoorPayment inside a QVariant, which needs the type to be known to Qt.
Q_DECLARE_METATYPE(DoorPayment)

class CollectForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString title READ title CONSTANT FINAL)
    Q_PROPERTY(QString detail READ detail CONSTANT FINAL)
    Q_PROPERTY(QString symbol READ symbol CONSTANT FINAL)
    Q_PROPERTY(QVariant modes READ modes CONSTANT FINAL)                     // {value, text}
    Q_PROPERTY(int mode READ mode WRITE setMode NOTIFY changed FINAL)
    Q_PROPERTY(QString typed READ typed WRITE setTyped NOTIFY changed FINAL) // cash: all that was given, or the part of it that is no UPI
    Q_PROPERTY(QString restLabel READ restLabel NOTIFY changed FINAL)        // "Give back"
    Q_PROPERTY(QString rest READ rest NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList scanned READ scanned CONSTANT FINAL)             // the accounts to pay into: {value, text}
    Q_PROPERTY(QString scannedTo READ scannedTo WRITE setScannedTo NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList others READ others CONSTANT FINAL)
    Q_PROPERTY(QString otherTo READ otherTo WRITE setOtherTo NOTIFY changed FINAL)
    Q_PROPERTY(QString upiLink READ upiLink NOTIFY changed FINAL)            // empty: nothing to scan
    Q_PROPERTY(QString upiHelp READ upiHelp NOTIFY changed FINAL)
    Q_PROPERTY(QString problem READ problem NOTIFY changed FINAL)
    Q_PROPERTY(QString action READ action NOTIFY changed FINAL)
public:
    // Mirrors CollectMode for QML. The values are cast from it, so mode() and setMode() can
    // convert by a plain cast.
    enum Mode { Cash = int(CollectMode::Cash), Upi = int(CollectMode::Upi), Split = int(CollectMode::Split), Other = int(CollectMode::Other) };
    Q_ENUM(Mode)

    CollectForm(const Restaurant &restaurant, Delivery delivery, const ById<MoneyAccount> &accounts, const QString &cashAccount);
    // The amount due is set in the constructor and not written again, so the title can be
    // CONSTANT.
    QString title() const { return "Collect " + money(m_chosen.due); }
    QString detail() const;
    // Trimmed only for showing alone; money() formats with the symbol as it came.
    QString symbol() const { return m_symbol.trimmed(); }
    QVariantList modes() const;
    int mode() const { return int(m_chosen.mode); }
    void setMode(int mode);
    QString typed() const { return m_chosen.mode == CollectMode::Split ? m_cashPart : m_received; }
    void setTyped(const QString &text);
    QString restLabel() const;
    // Follows the same split as restLabel(): the part left for UPI, or else the change to hand
    // back.
    QString rest() const { return money(m_chosen.mode == CollectMode::Split ? m_chosen.upiPart() : m_chosen.change()); }
    QVariantList scanned() const;
    QString scannedTo() const { return m_chosen.upiAccount; }
    void setScannedTo(const QString &id) { set(m_chosen.upiAccount, id); }
    QVariantList others() const;
    QString otherTo() const { return m_chosen.otherAccount; }
    void setOtherTo(const QString &id) { set(m_chosen.otherAccount, id); }
    QString upiLink() const;
    QString upiHelp() const;
    QString problem() const { return m_chosen.problem(); }
    QString action() const;
    Q_INVOKABLE void save();

signals:
    void changed();

private:
    // Emits changed even when the same value is set again.
    void set(QString &value, const QString &next);
    QString money(qint64 paise) const;
    QString upiId() const;

    // The order of these members matters, as they are initialised in it: m_scanned and m_others
    // come before m_chosen, which takes its first accounts from them, and m_received is written
    // from m_chosen.due.
    const QString m_restaurant, m_symbol;
    const Delivery m_delivery;
    const QList<MoneyAccount> m_scanned, m_others;
    DoorCollection m_chosen;
    // The texts exactly as typed; the parsed amounts live in m_chosen. The cash part starts out
    // empty.
    QString m_received, m_cashPart;
};
