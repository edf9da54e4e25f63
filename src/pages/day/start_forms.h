#pragma once
// The questions before the first bill: how much cash is in the drawer, and who is billing.
#include "features/day/shifts.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// Answers whether the day was started.
class StartDayForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString message READ message NOTIFY changed FINAL)
    Q_PROPERTY(QString symbol READ symbol CONSTANT FINAL)
    Q_PROPERTY(QString hint MEMBER m_hint NOTIFY changed FINAL)
    Q_PROPERTY(QString cash MEMBER m_cash NOTIFY changed FINAL)      // as typed
    Q_PROPERTY(QString note MEMBER m_note NOTIFY changed FINAL)
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY changed FINAL)
public:
    explicit StartDayForm(QString restaurantId) : m_restaurantId(std::move(restaurantId)) {}
    QString message() const;
    QString symbol() const;
    Q_INVOKABLE void begin();

signals:
    void changed();

protected:
    void start() override;

private:
    void followDay();
    void offer(qint64 counted, qint64 later);
    static Task<> readYesterday(QPointer<StartDayForm> form);
    static Task<> store(QPointer<StartDayForm> form);

    const QString m_restaurantId;
    int m_day = 0;
    QString m_hint, m_cash, m_offered, m_note;
    bool m_busy = false;
};

// Answers with the shift that was started.
class StartShiftForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QVariant billers READ billers NOTIFY changed FINAL)           // {value, text, detail}
    Q_PROPERTY(QString biller MEMBER m_biller NOTIFY changed FINAL)          // the chosen one's key
    Q_PROPERTY(QString symbol READ symbol CONSTANT FINAL)
    Q_PROPERTY(QString cash MEMBER m_cash NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY changed FINAL)
public:
    StartShiftForm(QString restaurantId, QString exceptKey, std::optional<qint64> drawer)
        : m_restaurantId(std::move(restaurantId)), m_exceptKey(std::move(exceptKey)), m_drawer(drawer) {}
    QVariantList billers() const;
    QString symbol() const;
    Q_INVOKABLE void choose(const QString &key);
    Q_INVOKABLE void typing();               // what was wrong no longer shows
    Q_INVOKABLE void begin(const QString &pin);

signals:
    void changed();
    void refused();                          // the PIN's field empties

protected:
    void start() override;

private:
    void offer(qint64 paise);
    static Task<> readDrawer(QPointer<StartShiftForm> form);
    static Task<> store(QPointer<StartShiftForm> form, Biller biller);

    const QString m_restaurantId, m_exceptKey;
    const std::optional<qint64> m_drawer;    // nothing: what this till knows of it
    QString m_biller, m_cash, m_offered, m_error;
    bool m_busy = false;
};
