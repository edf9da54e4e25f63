#pragma once
// Hands tips to somebody of the staff. It is kept among the expenses, though tips were never sales.
#include "pages/forms/record_form.h"
#include "pages/reports/tips_controller.h"
#include <QtQml/qqmlregistration.h>

struct TipPayoutDraft {
    Q_GADGET
    Q_PROPERTY(QString staffId MEMBER staffId FINAL)
    Q_PROPERTY(QString amount MEMBER amount FINAL)
    Q_PROPERTY(QString accountId MEMBER accountId FINAL)
    Q_PROPERTY(bool forDates MEMBER forDates FINAL)      // it counts against the tips of the report's days; else of today
    Q_PROPERTY(QString note MEMBER note FINAL)
public:
    QString staffId, amount, accountId = QStringLiteral("cash");
    bool forDates = true;
    QString note;
    bool operator==(const TipPayoutDraft &) const = default;
};

class TipPayoutForm : public FormOf<TipPayoutDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(TipsController *tips MEMBER m_tips FINAL)
    Q_PROPERTY(QString staffId MEMBER m_staffId FINAL)                         // who is paid, if that is clear
    Q_PROPERTY(QVariant staff READ staff NOTIFY changed FINAL)                 // {value, text, trailing}
    Q_PROPERTY(QVariant accounts READ accounts NOTIFY changed FINAL)
    Q_PROPERTY(QVariant spans READ spans NOTIFY changed FINAL)
    Q_PROPERTY(QString owed READ owed NOTIFY changed FINAL)
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)
    Q_PROPERTY(QString payLabel READ payLabel NOTIFY changed FINAL)
public:
    using FormOf::FormOf;
    QVariantList staff() const;
    QVariantList accounts() const;
    QVariantList spans() const;
    QString owed() const;
    QString symbol() const;
    QString payLabel() const;

protected:
    void start() override;
    bool write(const QString &field, const QVariant &value) override;
    bool maySave() override;
    Errors check() const override;
    Task<QVariant> store(TipPayoutDraft draft) override;
    void stored(const QVariant &result) override;

private:
    struct Person {
        QString id, name;
        qint64 owed = 0;
    };
    QList<Person> people() const;            // with tips first, then all other staff
    QString dates() const;
    Person personWith(const QString &id) const;
    QString fillIn(const QString &id);       // what they are owed, as it is typed
    static Task<bool> isStillOwed(QPointer<TipPayoutForm> form, QString staffId);

    TipsController *m_tips = nullptr;
    QString m_staffId;
    Shown<ById<MoneyAccount>> m_accounts;
    qint64 m_owed = 0;                       // to the chosen one, when the amount was filled in
};
