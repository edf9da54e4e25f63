#pragma once
// Asks for a birthday or an anniversary: a day and a month, and the year where it is known.
//
//     const auto code = co_await askDayOfYear(page, "Birthday", draft.birthday);   // 0: there is none any more
#include "features/data/day_of_year.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

Task<std::optional<int>> askDayOfYear(const QObject *page, QString title, int code);

class DayOfYearForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by askDayOfYear().")
    Q_PROPERTY(QString title MEMBER m_title CONSTANT FINAL)
    Q_PROPERTY(bool removable MEMBER m_isRemovable CONSTANT FINAL)   // there was one
    Q_PROPERTY(QString heading READ heading NOTIFY changed FINAL)    // "12 March 1990"
    Q_PROPERTY(int day MEMBER m_day WRITE setDay NOTIFY changed FINAL)       // 0: none yet
    Q_PROPERTY(int month MEMBER m_month WRITE setMonth NOTIFY changed FINAL)
    Q_PROPERTY(int year MEMBER m_year WRITE setYear NOTIFY changed FINAL)    // 0: not known
    Q_PROPERTY(int days READ days NOTIFY changed FINAL)              // of the month
    Q_PROPERTY(int before READ before NOTIFY changed FINAL)          // weekdays from Monday to the first; without a year there are none
    Q_PROPERTY(int today READ today NOTIFY changed FINAL)            // where the month shows it; else 0
    Q_PROPERTY(int thisMonth READ thisMonth CONSTANT FINAL)
    Q_PROPERTY(QVariantList months READ months CONSTANT FINAL)       // these: {value, text}
    Q_PROPERTY(QVariantList years READ years CONSTANT FINAL)         // "No year", then back to 1900
public:
    DayOfYearForm(QString title, int code) : m_title(std::move(title)), m_isRemovable(code != 0), m_code(code) {}
    QString heading() const;
    void setDay(int day);
    void setMonth(int month);
    void setYear(int year);
    int days() const;
    int before() const;
    int today() const;
    int thisMonth() const { return m_today.month(); }
    QVariantList months() const;
    QVariantList years() const;
    Q_INVOKABLE void step(int months);                               // past December comes January of the same year
    Q_INVOKABLE void confirm();
    Q_INVOKABLE void remove() { emit answered(0); }

signals:
    void changed();

protected:
    void start() override;

private:
    void fit();

    const QString m_title;
    const bool m_isRemovable;
    const int m_code;
    QDate m_today{2000, 1, 1};
    int m_day = 0, m_month = 1, m_year = 0;
};
