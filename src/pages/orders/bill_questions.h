#pragma once
// What is asked before a bill is cancelled, and what its edits were.
#include "features/billing/bill_edits.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

class CancelBillForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made when a bill is to be cancelled.")
    Q_PROPERTY(QString title READ title CONSTANT FINAL)
    Q_PROPERTY(QString message READ message CONSTANT FINAL)
    Q_PROPERTY(QVariantList reasons READ reasons CONSTANT FINAL)     // {value, text}
    Q_PROPERTY(QString reason MEMBER m_reason NOTIFY changed FINAL)
    Q_PROPERTY(QString chosen READ chosen NOTIFY changed FINAL)      // of the reasons
public:
    // `givingBack`: what is to be done with its money, see givingBack()
    CancelBillForm(QString number, QString givingBack) : m_number(std::move(number)), m_givingBack(std::move(givingBack)) {}
    QString title() const { return "Cancel " + m_number + '?'; }
    QString message() const;
    QVariantList reasons() const;
    QString chosen() const { return m_reason.trimmed(); }
    Q_INVOKABLE void confirm() { emit answered(m_reason.trimmed()); }

signals:
    void changed();

private:
    const QString m_number, m_givingBack;
    QString m_reason;
};

class BillEditsForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made for the edits of a bill.")
    Q_PROPERTY(QString title READ title CONSTANT FINAL)
    Q_PROPERTY(QString detail MEMBER m_detail CONSTANT FINAL)
    Q_PROPERTY(QVariantList edits MEMBER m_edits CONSTANT FINAL)     // {title, when, changes: {kind, title, detail}}, the newest first
    Q_PROPERTY(QString rest READ rest CONSTANT FINAL)                // about those that nobody has written down
public:
    BillEditsForm(const Bill &bill, QString detail, const AccountName &accountName, const MoneyText &money);
    QString title() const { return "Changes to " + m_number; }
    QString rest() const;

private:
    const QString m_number, m_detail;
    const qint64 m_unknown;
    QVariantList m_edits;
};
