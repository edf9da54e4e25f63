#pragma once
// Asks for a day or for a period. Days are written as in bills: 20261231.
//
//     const auto day = co_await askForDay(page, {.title = "Show bills of", .selected = m_day, .today = today});
#include "pages/dialogs/dialog_form.h"
#include <QDate>
#include <QtQml/qqmlregistration.h>

struct DayQuestion {
    QString title;
    QDate selected, today;                   // the latest that can be chosen
    QDate first = {};                        // the earliest; else the month three years ago
    std::function<QString(QDate)> caption = {};                                    // below "Today" and the like, such as "12 bills"
};
Task<std::optional<QDate>> askForDay(const QObject *page, DayQuestion question);

using Period = std::pair<QDate, QDate>;      // both belong to it
Task<std::optional<Period>> askForPeriod(const QObject *page, QDate today, std::optional<Period> before = {});

// The months that a question offers, each in whole weeks from Monday on.
class CalendarForm : public DialogForm {
    Q_OBJECT
    Q_PROPERTY(int months READ months CONSTANT FINAL)
public:
    int months() const { return monthOf(m_today) + 1; }
    Q_INVOKABLE int monthOf(int day) const;                  // the nearest that is offered
    Q_INVOKABLE QString titleOf(int month) const;            // "March 2026"
    Q_INVOKABLE QVariantList daysOf(int month) const;        // six weeks of {day, number, allowed, today}; the number is 0 outside the month

protected:
    CalendarForm(QDate first, QDate today) : m_first(first), m_today(today) {}
    bool allows(QDate day) const { return day >= m_first && day <= m_today; }

    const QDate m_first, m_today;

private:
    int monthOf(QDate day) const;
};

class DayForm : public CalendarForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by askForDay().")
    Q_PROPERTY(QString title READ title CONSTANT FINAL)
    Q_PROPERTY(int selected READ selected CONSTANT FINAL)
    Q_PROPERTY(QVariantList quick READ quick CONSTANT FINAL)                       // {text, caption, day, allowed}
public:
    explicit DayForm(DayQuestion question);
    QString title() const { return m_question.title; }
    int selected() const;
    QVariantList quick() const;
    Q_INVOKABLE void pick(int day);

private:
    const DayQuestion m_question;
};

class PeriodForm : public CalendarForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by askForPeriod().")
    Q_PROPERTY(int from READ from NOTIFY changed FINAL)
    Q_PROPERTY(int to READ to NOTIFY changed FINAL)
    Q_PROPERTY(QString fromText READ fromText NOTIFY changed FINAL)                // "Fri, 25 Dec"
    Q_PROPERTY(QString toText READ toText NOTIFY changed FINAL)
public:
    PeriodForm(QDate today, std::optional<Period> before);
    int from() const;
    int to() const;
    QString fromText() const;
    QString toText() const;
    Q_INVOKABLE void setFrom(int day);       // the other end follows where it has to
    Q_INVOKABLE void setTo(int day);
    Q_INVOKABLE void show() { emit answered(QVariant::fromValue(m_period)); }

signals:
    void changed();

private:
    void set(QDate from, QDate to);

    Period m_period;
};
