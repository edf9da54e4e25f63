/*
 * Gives QML the page that ends a shift: texts and rows to read, fields to type into, and end() to
 * store it all. What is shown comes from the live record m_now together with the typed cash, and
 * the properties tell of changes through changed(). Once store() is through, finished() follows if
 * the page is still there.
 */
#pragma once
// The end of a biller's shift: what they sold at this till, and whether the drawer is right. The next one may take over at once.
#include "features/data/live_records.h"
#include "features/day/shifts.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

class EndShiftController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString shiftId MEMBER m_shiftId FINAL)
    Q_PROPERTY(bool handsOver MEMBER m_handsOver FINAL)
    Q_PROPERTY(QString heading READ heading NOTIFY changed FINAL)
    Q_PROPERTY(QVariant sales READ sales NOTIFY changed FINAL)                   // these: {label, value}
    Q_PROPERTY(QVariant payments READ payments NOTIFY changed FINAL)
    Q_PROPERTY(QVariant tips READ tips NOTIFY changed FINAL)
    Q_PROPERTY(QVariant drawer READ drawer NOTIFY changed FINAL)
    Q_PROPERTY(QString expected READ expected NOTIFY changed FINAL)
    Q_PROPERTY(QString note READ note NOTIFY changed FINAL)
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)
    Q_PROPERTY(QString counted MEMBER m_counted NOTIFY changed FINAL)            // as typed
    Q_PROPERTY(QString result READ result NOTIFY changed FINAL)
    Q_PROPERTY(int tone READ tone NOTIFY changed FINAL)                          // of the result, a Tint
    Q_PROPERTY(QString remark MEMBER m_remark NOTIFY changed FINAL)
    Q_PROPERTY(bool prints MEMBER m_prints NOTIFY changed FINAL)
    Q_PROPERTY(bool saving MEMBER m_saving NOTIFY changed FINAL)
    Q_PROPERTY(bool unsaved READ isUnsaved NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QString heading() const;
    QVariantList sales() const;
    QVariantList payments() const;
    QVariantList tips() const;
    QVariantList drawer() const;
    QString expected() const { return money(expectedCash()); }
    QString note() const;
    QString symbol() const;
    QString result() const;
    int tone() const;

    Q_INVOKABLE void end();

    // With nothing typed, or once the shift is stored, there is nothing to lose on leaving.
    bool isUnsaved() const { return !m_isStored && (!m_counted.isEmpty() || !m_remark.isEmpty()); }
    QString unsavedWork() const override { return isUnsaved() ? QStringLiteral("The cash that you counted is not saved yet.") : QString(); }

signals:
    void finished();

protected:
    void start() override;

private:
    // Filled together by one query, so the figures belong to the shift beside them.
    struct Now {
        std::optional<Shift> shift;
        ShiftFigures figures;
    };
    qint64 expectedCash() const;
    // In paise, negative when cash is short; empty while the typed text is no amount.
    std::optional<qint64> difference() const;
    // Static with a QPointer, so that the coroutine can notice after a wait that the page has
    // gone.
    static Task<> store(QPointer<EndShiftController> page);
    static Task<> print(QPointer<EndShiftController> page, Shift shift);

    QString m_shiftId, m_counted, m_remark;
    // m_isStored goes to true once and is not set back, so a page serves the end of one shift.
    bool m_handsOver = false, m_prints = true, m_saving = false, m_isStored = false;
    Shown<Now> m_now;
    Shown<ById<MoneyAccount>> m_accounts;
};
